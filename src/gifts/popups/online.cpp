// Rewards for being online: which have ripened, and how long the next one takes.

#include <cmath>

#include "app/countdown.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/claim_button.h"
#include "common/cells/item_cell.h"
#include "gifts/menu_news.h"
#include "gifts/parts/frame.h"
#include "gifts/windows.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/offers.h"

namespace {

struct OnlineStepCell {
    static constexpr auto kTemplate = "icon";
    ItemNode* cell;
    Label* minutes;
    void bind(Binder& b) { b("reward", cell)("txt_minutes", minutes); }
};

struct OnlineLayout {
    static constexpr auto kLayout = "gifts/ActOnLineUI";
    GiftFrame frame;
    List* list;
    ClaimButton* claim;
    void bind(Binder& b) { b("frame", frame)("ListView_1", list)("Button_get", claim).row<OnlineStepCell>(); }
};

class OnlineGiftView : public BaseTip {
public:
    OnlineGiftView() : ui_(load<OnlineLayout>()) {
        ui_.frame.dress({"libao/top_online.png", "leaf", "在线奖励", "下一份奖励，还要等"});
        for (const GiftCsvOnline& step : cfg_gift_online()) {
            const OnlineStepCell& shown = ui_.list->add_row<OnlineStepCell>();
            cells_.push_back(shown.cell);
            shown.cell->updateView({step.mItemID, step.mItemNum});
            shown.cell->isCanClick(true);
            shown.minutes->set_text(format_text("在线%d分钟", {get_online_step_time(cells_.size()) / 60}));
        }
        ui_.claim->claims_by(JexMsgOnlineGetMsg{});
        listen(EVN_MENU_GIFT, [this](const int32_t& system) {
            if (system == G_ZSJL_SYS_ID) updateView();
        });
        updateView();
        ask_menu_news(G_ZSJL_SYS_ID);
    }

private:
    void updateView() {
        ui_.claim->show(is_online_gift_ready() ? Claim::Ready : Claim::NotYet, "领取");
        if (!menu_news().online) return;
        const double online = get_seconds_online();
        const size_t reached = count_online_steps(online);
        for (size_t step = 0; step < cells_.size(); ++step) {
            const bool taken = checkOnlineGiftGetState(step + 1);
            cells_[step]->showGou(step < reached && taken);
            cells_[step]->showAnimKuang(step < reached && !taken);
        }
        const auto wait = static_cast<int64_t>(std::ceil(get_online_step_time(reached + 1) - online));
        ui_.frame.clock->set_visible(true);
        count_down(*ui_.frame.time, {.end = get_local_time() + wait, .at_zero = [] { ask_menu_news(G_ZSJL_SYS_ID); }});
    }

    OnlineLayout ui_;
    std::vector<ItemNode*> cells_;
};

}  // namespace

void createOnlineGiftView() { open_one<OnlineGiftView>(); }
