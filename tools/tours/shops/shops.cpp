#include "shop/shops.h"

#include "gifts/mall/mall.h"
#include "purchase/buy_tips.h"
#include "tables/purchase/ids.h"
#include "tables/shop/ids.h"
#include "tools/tours/tour.h"

namespace {

void open_mall(MallTab tab, int32_t page = 1) {
    createMallUI(tab, page);
    pass(1);
}

const bool shop_visits[] = {
    tour.visit("shop", [] { open_system(SID_SHOP); }),
    tour.visit(
        "shop_bought",
        [] { open_system(SID_SHOP), tap("itemList/#1"), take_picture("shop_card"), tap("btn_buy"), close_rewards(); }),
    tour.visit("shop_crystals", [] { open_system(SID_SHOP_10207); }),
    tour.visit("shop_arena", [] { open_system(SID_SHOP_10206); }),
    tour.visit("shop_guild", [] { open_system(SID_SHOP_10204), take_picture("shop_guild_open"), tap("btn_refresh"); }),
    tour.visit("shop_relics", [] { open_system(SID_SHOP_10203); }),
    tour.visit("shop_refresh_tip", [] { open_system(SID_SHOP), createRefreshTip(); }),

    tour.visit("purchase_vip", [] { open_system(SID_MIN_WANG); }),
    tour.visit("purchase_vip_top",
               [] {
                   open_system(SID_MIN_WANG);
                   while (find("Button_right")) tap("Button_right");
               }),
    tour.visit("purchase_cash_cow", [] { open_system(SID_CASH_COW); }),
    tour.visit(
        "purchase_cash_cow_shaken",
        [] { open_system(SID_CASH_COW), tap("item1"), take_picture("purchase_cash_cow_burst"), close_rewards(); }),

    tour.visit("mall_packs", [] { open_mall(Sub_View_LB), tap("ListView_1/#0/Button_buy"), close_rewards(); }),
    tour.visit("mall_pack_question", [] { open_mall(Sub_View_LB, 2), tap("ListView_1/#2/Button_buy"); }),
    tour.visit("mall_diamonds", [] { open_mall(Sub_View_LB, 4); }),
    tour.visit("mall_cards", [] { open_mall(Sub_View_YK); }),
    tour.visit("mall_privilege", [] { open_mall(Sub_View_YK, 2); }),
    tour.visit("mall_pass", [] { open_mall(Sub_View_TXZ); }),
    tour.visit("mall_pass_preview", [] { open_mall(Sub_View_TXZ), tap("Button_js"); }),
    tour.visit("mall_pass_levels", [] { onBuyPassCardLv(1, 6, [](int32_t) {}), pass(0.5), tap("Slider_1"); }),
};

}  // namespace
