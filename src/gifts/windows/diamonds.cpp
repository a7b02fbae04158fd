// Diamonds for money, below the player's way to his next VIP level.

#include <algorithm>

#include "app/base_config.h"
#include "app/bubble.h"
#include "base/game_text.h"
#include "base/numbers.h"
#include "common/hub/red_dot.h"
#include "common/kit/fill_list.h"
#include "common/kit/names.h"
#include "common/kit/share_height.h"
#include "engine/progress.h"
#include "gifts/gift_pages.h"
#include "gifts/parts/frame.h"
#include "gifts/windows.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "purchase/price.h"
#include "purchase/vip.h"
#include "tables/gifts/ids.h"
#include "tables/purchase/mall.h"
#include "tables/special_items.h"

namespace {

std::string gems_text(int64_t gems) { return format_game_text(2124, "%d钻", {gems}); }

struct DiamondPackCell {
    static constexpr auto kTemplate = "item";
    Widget *cell, *first, *again;
    Image* picture;
    Label *price, *gems, *first_bonus, *again_bonus;
    void bind(Binder& b) {
        b.self(cell)("Image_zuan", picture)("Label_yuan", price)("Label_zuan", gems);
        b("Image_log", first)("Label_45_0", first_bonus)("Image_buy", again)("valtxt", again_bonus);
    }

    void show(const MallCsvGiftMall& pack, size_t place) const {
        const bool known = getGiftMallData(GIFT_PAGE_DIAMOND), bought = getMallGiftBuyNum(pack.mID) > 0;
        picture->set_picture(format_text("mall/ZS0%d.png", {place + 1}));
        const Purchase offer{.product = pack.mID, .may_use_points = true};
        show_price(*price, offer);
        gems->set_text(gems_text(pack.diamonds()));
        first->set_visible(known && !bought);  // nobody is promised what he has had
        first_bonus->set_text("+" + gems_text(pack.diamonds()));
        again->set_visible(bought && is_base_cfg_on("ZunShiG"));
        again_bonus->set_text("+" + gems_text(pack.diamonds() / 2));
        cell->on_click([offer] { buy_mall_gift(offer); });
    }
};

struct DiamondsLayout {
    static constexpr auto kLayout = "gifts/ZuanShiGiftUI";
    GiftFrame frame;
    Label *gems, *vouchers, *level, *need, *next, *points;
    Image *badge, *point_icon;
    Widget *way, *voucher_counter;
    Progress* bar;
    Button* privileges;
    List* list;
    void bind(Binder& b) {
        b("frame", frame)("txtGems/txt_count", gems)("vouchers", voucher_counter)("vouchers/txt_count", vouchers);
        b("Image_lv", badge)("Label_lv", level)("way", way);
        b("Image_mw", point_icon)("Label_need", need)("Label_next", next)("bar", bar)("Label_exp", points);
        b("Button_tq", privileges)("ListView", list).row<DiamondPackCell>();
    }
};

class ZuanShiGiftView : public QVBaseUI {
public:
    ZuanShiGiftView() : ui_(load<DiamondsLayout>()) {
        ui_.frame.dress({"libao/head_diamonds.png", "royal", "钻石商店", ""});
        ui_.frame.show_balance();
        ui_.frame.keep_stock_below(*ui_.list);
        ui_.point_icon->set_picture(getItemIconByCfgID(ITEM_VIP_EXP));
        add_base_tip2(ui_.point_icon, ITEM_VIP_EXP);
        ui_.privileges->on_click(addVipUI);
        update_red_func2(*ui_.privileges, RID_MALL_601011);
        listen(EVN_VIP_DATA, [this] { updateVipView(); });
        listen(EVN_GIFT_PAGE, [this](const GiftPage&) { updateListView(); });
        listen(BAG_UPDATE, [this] { updateMoneyView(); });
        updateListView();
        updateMoneyView();
        updateVipView();
        sendGiftMallDataMsg(GIFT_PAGE_DIAMOND);
        vip().sendVipDataMsg();
    }

private:
    void updateListView() {
        const auto show = [this](size_t place) {
            row_at<DiamondPackCell>(*ui_.list, place).show(get_mall_gift_tbl()[place], place);
        };
        fill_list(*ui_.list, get_mall_gift_tbl().size(), show, 0, get_mall_gift_tbl().size());
        share_height(*ui_.list, 440, 600, 14, 3);
    }

    void updateMoneyView() {
        ui_.gems->set_text(get_num_show_by_type(static_cast<double>(get_battle_bag().get_my_gems()), NUM_SHOW_TYPE1));
        const int64_t vouchers = get_battle_bag().get_bag_voucher();
        ui_.voucher_counter->set_visible(vouchers > 0);
        ui_.vouchers->set_text(get_num_show_by_type(static_cast<double>(vouchers), NUM_SHOW_TYPE1));
    }

    void updateVipView() {
        const int32_t level = getVipLevel(), points = vip().getVipExp();
        const bool top = level >= max_vip_lv();
        const MallCsvVip* row = get_vip_data(top ? max_vip_lv() - 1 : level);
        if (!row) return;
        const int32_t goal = row->mNextExp;
        ui_.level->set_text(std::to_string(level));
        ui_.badge->set_picture(getVipIconRes(level));
        ui_.way->set_visible(!top);
        ui_.need->set_text(std::to_string(goal - points));
        ui_.next->set_text(format_game_text(1102, "达到名望%d级", {level + 1}));
        ui_.points->set_text(format_text("%d/%d", {points, goal}));
        ui_.bar->set_percent(top || goal <= 0 ? 100 : 100.f * static_cast<float>(points) / static_cast<float>(goal));
    }

    DiamondsLayout ui_;
};

}  // namespace

void createZuanShiGiftView() { open_one<ZuanShiGiftView>(); }
