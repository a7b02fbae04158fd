#include "shop/shop_model.h"

#include <algorithm>

#include "app/on_message.h"
#include "base/times.h"
#include "common/hub/new_day.h"
#include "common/kit/toast.h"
#include "common/popups/item_card.h"
#include "net/login_inf.h"
#include "tables/shop/refresh.h"

const ShopModel::Shop& ShopModel::of(ShopId shop) const {
    static const Shop kUnknown;
    const auto found = shops_.find(shop);
    return found == shops_.end() ? kUnknown : found->second;
}

const QvShopGoods* ShopModel::getGoodsData(int32_t goods, ShopId shop) const {
    const auto& all = getShopList(shop);
    const auto found = std::ranges::find(all, goods, &QvShopGoods::goodsId);
    return found == all.end() ? nullptr : &*found;
}

int64_t ShopModel::refresh_cost(ShopId shop) const { return get_shop_refresh_cost(shop, getRefreshNum(shop)); }

void ShopModel::hear(Node& world) {
    on_message(world, [this](const JexMsgShopGet& list) { take_list(list); });
    on_message(world, [this](const JexMsgShopBuyOK& bought) { take_purchase(bought); });
    on_message(world, [](const JexMsgShopRefreshOK& refreshed) {
        if (refreshed.mRet == 0) return sendShopId(refreshed.mShopId);
        show_tips_pop(1426, "刷新失败");
    });
    world.listen(EVN_NEW_DAY, [this] {
        if (!holds(SHOP_GENERAL)) sendShopId(SHOP_GENERAL);  // for its red dot
        for (const auto& [shop, shelves] : shops_) sendShopId(shop);
    });
}

void ShopModel::take_list(const JexMsgShopGet& list) {
    Shop& shop = shops_[list.mShopId] = {.goods = list.mGoodsList};
    std::ranges::stable_sort(shop.goods, {}, &QvShopGoods::goodsId);
    shop.goods.erase(std::ranges::unique(shop.goods, {}, &QvShopGoods::goodsId).begin(), shop.goods.end());
    if (!shop.goods.empty()) shop.refreshed = list.mRreshCount;
    if (list.mFefreshTime > 0) shop.renews_at = get_local_time() + list.mFefreshTime;
    events().raise(EVN_SHOP_GOODS, list.mShopId);
}

void ShopModel::take_purchase(const JexMsgShopBuyOK& bought) {
    if (bought.mRet != 0) return;
    setItemDetailsHide();
    if (const auto shop = shops_.find(bought.mShopId); shop != shops_.end()) {
        for (QvShopGoods& goods : shop->second.goods) {
            if (goods.goodsId == bought.mGoodsId) goods.itemState = 1;
        }
    }
    events().raise(EVN_SHOP_GOODS, bought.mShopId);
}

void sendShopId(ShopId shop) { JexSendMsgToS(JexMsgShopSend{get_role_id(), shop}); }
void sendBuyGoods(int32_t goods, ShopId shop) { JexSendMsgToS(JexMsgShopBuy{get_role_id(), shop, goods}); }
