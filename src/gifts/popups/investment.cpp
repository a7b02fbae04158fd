// Two plans that are bought once and pay on every day of a month.

#include "protocol/investment.h"
#include "base/game_text.h"
#include "common/cells/item_cell.h"
#include "common/cells/tab_bar.h"
#include "common/hub/red_dot.h"
#include "common/kit/fill_list.h"
#include "gifts/parts/frame.h"
#include "gifts/records/plans.h"
#include "gifts/windows.h"
#include "player/events.h"
#include "purchase/price.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/plans.h"

namespace {

struct InvestmentDay {
    static constexpr auto kTemplate = "item";
    Image* ground;
    Label* day;
    ItemNode* reward;
    Widget* mask;
    void bind(Binder& b) { b("Image_day", ground)("Label_day", day)("icon", reward)("taken", mask); }

    void show(const GiftCsvTouZi& row, size_t place, RewardState state) const {
        ground->set_picture(state == REWARD_READY ? "libao/goumaiK01.png" : "libao/goumaiK03.png");
        day->set_text(format_text("第%d天", {place + 1}));
        reward->updateView({row.mCfgID, row.mCount});
        reward->isCanClick(true);
        mask->set_visible(state == REWARD_TAKEN);
    }
};

struct InvestmentLayout {
    static constexpr auto kLayout = "gifts/ActTouziUI";
    GiftFrame frame;
    TabBar* tabs;
    Image *chest, *at_once, *returns;
    List* days;
    Button* button;
    void bind(Binder& b) {
        b("frame", frame)("tab_btn_bg", tabs)("Image_31", chest)("Image_32", at_once)("Image_33", returns);
        b("ListView_1", days)("Button_get", button).row<InvestmentDay>();
    }
};

class TouZiGiftView : public BaseTip {
public:
    TouZiGiftView() : ui_(load<InvestmentLayout>()) {
        ui_.tabs->set_tabs({{1, name_of(1)}, {2, name_of(2)}}, tab_tag, [this](int plan) {
            if (std::exchange(tab_tag, plan) != plan) ui_.days->clear();
            onChangeTabView();
        });
        listen(EVN_INVESTMENT, [this](const int32_t& plan) {
            if (plan == tab_tag) onChangeTabView();
        });
        onChangeTabView();
        ui_.frame.show_balance();
        for (const int32_t plan : kInvestmentPlans) {
            update_red_func2(*ui_.tabs->tab(plan), RID_GIFT_604701, plan);
            sendTouZiDataMsg(plan);
        }
    }

    void onClose() override {
        remove();
        events().raise(EVN_CITY_MENU);
    }

private:
    static std::string name_of(int32_t plan) { return plan == 1 ? "稳健投资" : "豪华投资"; }
    std::string picture(std::string_view name) const { return format_text("libao/%s0%d.png", {name, tab_tag}); }

    void onChangeTabView() {
        ui_.frame.dress(
            {picture("KK"), tab_tag == 1 ? "purple" : "wine", name_of(tab_tag), "一次投入，三十天天天有回报"});
        ui_.chest->set_picture(picture("baoX"));
        ui_.at_once->set_picture(picture("gouM"));
        ui_.returns->set_picture(picture("fanL"));
        const Investment* known = getTouZiGiftData(tab_tag);
        const Investment plan = known ? *known : Investment();
        const auto days = get_touzi_days(tab_tag, plan.stage);
        const auto show = [this, days, plan](size_t place) {
            row_at<InvestmentDay>(*ui_.days, place).show(*days[place], place, plan.state_of(place));
        };
        fill_list(*ui_.days, days.size(), show, 0.05, 5);
        ui_.button->set_visible(known && !days.empty());
        const std::string claim = plan.day_waits() ? get_game_text(1902, "领取") : get_game_text(1901, "已领取");
        show_offer_button(*ui_.button, claim, false, !plan.bought || plan.day_waits());
        const Purchase offer{.product = get_touzi_product(tab_tag)};
        if (!plan.bought) show_price(*ui_.button, offer);
        ui_.button->on_click([this, offer] { onClickGetBtn(offer); });
        if (known) see_investment(tab_tag);
    }

    void onClickGetBtn(const Purchase& offer) {
        const Investment& plan = *getTouZiGiftData(tab_tag);
        if (!plan.bought) return buy_mall_gift(offer);
        if (plan.day_waits()) claiming_.send(JexMsgTouZiGetMsg{tab_tag});
    }

    InvestmentLayout ui_;
    int32_t tab_tag = 1;
    RequestButton claiming_{{ui_.button}};
};

}  // namespace

void createTouZiGiftView() { open_one<TouZiGiftView>(); }
