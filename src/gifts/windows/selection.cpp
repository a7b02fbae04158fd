// The limited-time selection: cards that can each be bought a few times, until its day of the server.

#include <algorithm>
#include <array>

#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/item_cell.h"
#include "common/kit/fill_list.h"
#include "common/kit/share_height.h"
#include "common/kit/toast.h"
#include "engine/theme.h"
#include "gifts/gift_rules.h"
#include "gifts/parts/frame.h"
#include "gifts/records/offers.h"
#include "gifts/windows.h"
#include "purchase/price.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/offers.h"

namespace {

struct SelectionCard {
    static constexpr auto kTemplate = "item2";
    Widget* card;
    Image* plate;
    Label *limit, *price;
    std::array<ItemNode*, 4> cells;  // two above, two below
    void bind(Binder& b) {
        b.self(card)("Image_price", plate)("Label_45", limit)("Label_yuan", price)("cell_{n}", cells);
    }

    /// One in the middle, two side by side, one above two, or two above two.
    void show_rewards(const std::vector<ItemCount>& rewards) const {
        const size_t count = std::min(rewards.size(), cells.size());
        for (ItemNode* cell : cells) cell->clear();
        for (size_t place = 0; place < count; ++place) {
            ItemNode& cell = *cells[count == 3 && place > 0 ? place + 1 : place];
            cell.updateView({rewards[place].mCfgID, rewards[place].mCount});
            cell.isCanClick(true);
            cell.setSwallow(true);
        }
        cells.back()->parent()->set_visible(count > 2);
    }

    void show(const GiftCsvXSJX& pack, int32_t bought) const {
        const int32_t left = std::max(pack.mTimes - bought, 0);
        show_rewards(pack.mReward);
        limit->set_text(format_game_text(1606, "限购%d次", {left}));
        plate->set_picture(left > 0 ? "kit/button_orange.png" : "kit/button_grey.png");
        const Purchase offer{.product = pack.mID};
        show_price(*price, offer, format_game_text(2102, "¥%d", {offer.yuan()}));
        if (left == 0) price->set_text(get_game_text(2090, "已购买"));
        price->set_color(theme_color(left > 0 ? "white" : "#ff6a55"));
        card->on_click([left, offer] {
            if (left == 0) return;
            if (get_local_time() >= getGiftCloseTime(G_XSJX_SYS_ID)) return show_pop_tips("活动已结束");
            buy_mall_gift(offer);
        });
    }
};

struct SelectionLayout : GiftShelfLayout {
    void bind(Binder& b) {
        GiftShelfLayout::bind(b);
        b.row<SelectionCard>();
    }
};

class XSJXGiftView : public QVBaseUI {
public:
    XSJXGiftView() : ui_(load<SelectionLayout>()) {
        ui_.frame.dress({"libao/head_selection.png", "ember", get_game_text(2105, "限时精选"), "开服头七天才有的价钱"});
        ui_.frame.show_balance();
        ui_.frame.keep_stock_below(*ui_.list);
        ui_.list->set_columns(3);
        listen(EVN_SELECTION, [this] { updateView(); });
        updateView();
        if (!getXSJXGiftData()) sendXSJXDataMsg();
    }

private:
    void updateView() {
        ui_.frame.count_to_end(getGiftCloseTime(G_XSJX_SYS_ID));
        if (!getXSJXGiftData()) return;
        const auto show = [this](size_t place) {
            const GiftCsvXSJX& pack = cfg_gift_xsjx()[place];
            const auto bought = getXSJXGiftData()->find(pack.mID);
            row_at<SelectionCard>(*ui_.list, place).show(pack, bought == getXSJXGiftData()->end() ? 0 : bought->second);
        };
        fill_list(*ui_.list, cfg_gift_xsjx().size(), show, 0, cfg_gift_xsjx().size());
        share_height(*ui_.list, 440, 560, 14, 3);
    }

    SelectionLayout ui_;
};

}  // namespace

void createXSJXGiftView() { open_one<XSJXGiftView>(); }
