#include "shop/shops.h"

#include <algorithm>

#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/red_rule.h"
#include "common/kit/toast.h"
#include "common/popups/item_card.h"
#include "shop/shop_config.h"
#include "shop/shop_model.h"
#include "tables/shop/ids.h"

namespace {

/// By the system, since the last page's number in the table of systems isn't its tag.
void open_shop(const OpenRequest& request) {
    const auto shops = ShopInfos();
    const auto shop = std::ranges::find(shops, request.system, &ShopInfo::system);
    createShopUI(shop == shops.end() ? request.page : shop->page);
}

bool has_free_goods() {
    return std::ranges::any_of(shop_model().getShopList(SHOP_GENERAL),
                               [](const QvShopGoods& goods) { return goods.itemState == 0 && goods.itemPrice == 0; });
}

}  // namespace

void add_shop() {
    on_game_world([](BaseNode& world) { shop_model().hear(world); });
    get_main_ctrl().add(SID_SHOP, open_shop);
    CARD_BUY.answer([](const ItemCardRequest& card) {
        const ShopId shop{card.goods->shop};
        const bool stocked = !shop_model().is_out_of_date(shop);
        if (stocked) {
            sendBuyGoods(card.goods->goodsId, shop);
        } else {
            show_pop_tips("店主正在换货，请稍候");
        }
        return stocked;
    });

    add_red_rule({.id = RID_SHOP_301041, .lit = has_free_goods});
    // The closed window has forgotten all shelves, so another shop's news mustn't have the gift looked for there.
    hold_for_reds(events().on(EVN_SHOP_GOODS, [](const ShopId& shop) {
        if (shop == SHOP_GENERAL) add_dirty_red(RID_SHOP_301041);
    }));
}
