#include "shop/shop_model.h"

#include <algorithm>

#include "net/message_node.h"
#include "player/events.h"
#include "tables/red_ids.h"

void hear_shops(QvMsgNode& world) {
    world.on([](const JexMsgShopGet& list) {
        ShopModel::Shop& shop = shop_model().shops[list.mShopId] = {list.mGoodsList, list.mRreshCount};
        std::ranges::stable_sort(shop.goods, {}, &QvShopGoods::goodsId);
        update_red_dot(RID_SHOP_301041);
    });
    world.on([](const JexMsgShopBuyOK& bought) {
        if (bought.mRet != 0) return;
        for (QvShopGoods& goods : shop_model().shops[bought.mShopId].goods) {
            if (goods.goodsId == bought.mGoodsId) goods.itemState = 1;
        }
        update_red_dot(RID_SHOP_301041);
    });
}
