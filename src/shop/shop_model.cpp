#include "shop/shop_model.h"

#include <algorithm>
#include <cstdlib>

#include "app/on_message.h"
#include "base/times.h"
#include "common/hub/named_ends.h"
#include "common/hub/questions.h"
#include "common/kit/toast.h"
#include "common/popups/item_card.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "tables/error_text.h"
#include "tables/shop/refresh.h"

namespace {

/// Seconds after the time at which a shop should have new goods: who has none by then doesn't renew them any more.
constexpr int64_t kLongestRenewal = 15;

bool is_same_offer(const QvShopGoods& one, const QvShopGoods& other) {
    return one.itemId == other.itemId && one.itemNum == other.itemNum && one.itemCost == other.itemCost &&
           one.itemPrice == other.itemPrice && other.itemState == 0;
}

}  // namespace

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
    on_message(world, [this](const JexMsgShopRefreshOK& refreshed) {
        if (refreshed.mRet != 0) return show_tips_pop(1426, "刷新失败");
        if (const auto shop = shops_.find(refreshed.mShopId); shop != shops_.end()) shop->second.refilled = true;
        sendShopId(refreshed.mShopId);
    });
    keep_known(JexMsgShopSend{}, {.at_start = 0.35, .on_new_day = true});  // the general one, for its red dot
    const auto other_shops = [this] {
        std::vector<JexMsgShopSend> asked;
        for (const auto& [shop, shelves] : shops_) {
            if (shop != SHOP_GENERAL) asked.push_back({.mShopId = shop});
        }
        return asked;
    };
    keep_known(other_shops, {.on_new_day = true});
    const auto next_renewal = [this] {
        std::vector<int64_t> ends;
        for (const auto& [id, shop] : shops_) ends.push_back(shop.renews_at);
        return end_to_watch(ends);
    };
    ask_past_end(next_renewal, [this] { ask_for_new_goods(); });
}

bool ShopModel::is_out_of_date(ShopId shop) const {
    const bool due = renews_at(shop) > 0 && renews_at(shop) <= get_local_time();
    return due || of(shop).refilled || get_packet_mgr().is_under_way(JexMsgShopRefresh::kId);
}

bool ShopModel::is_as_asked(const ShopRefresh& offer) const {
    constexpr int64_t kSameRenewal = 60;  // seconds: each list says anew how long it is until then
    return !is_out_of_date(offer.shop) && refresh_cost(offer.shop) == offer.cost &&
           std::abs(renews_at(offer.shop) - offer.renews_at) < kSameRenewal;
}

void ShopModel::open_card(const ItemDT& thing, const QvShopGoods& goods, ShopId shop) {
    card_ = {shop, goods};
    openItemDetailsView(
        {.thing = thing, .view = VTYPE_BUY, .goods = ShopGoods{goods.itemCost, goods.itemPrice, goods.goodsId, shop}});
}

void ShopModel::ask_for_new_goods() const {
    for (const auto& [id, shop] : shops_) {
        if (shop.renews_at != 0 && shop.renews_at <= get_local_time()) sendShopId(id);
    }
}

void ShopModel::take_list(const JexMsgShopGet& list) {
    const int64_t now = get_local_time();
    Shop& shop = shops_[list.mShopId];
    shop.refilled = false;
    shop.goods = list.mGoodsList;
    std::ranges::stable_sort(shop.goods, {}, &QvShopGoods::goodsId);
    shop.goods.erase(std::ranges::unique(shop.goods, {}, &QvShopGoods::goodsId).begin(), shop.goods.end());
    shop.refreshed = shop.goods.empty() ? 0 : list.mRreshCount;
    if (list.mFefreshTime > 0) {
        shop.renews_at = now + list.mFefreshTime;
    } else if (shop.renews_at > now || now > shop.renews_at + kLongestRenewal) {
        shop.renews_at = 0;
    }
    if (card_ && card_->first == list.mShopId) {
        const QvShopGoods* offer = getGoodsData(card_->second.goodsId, list.mShopId);
        if (!offer || !is_same_offer(card_->second, *offer)) setItemDetailsHide();
    }
    events().raise(EVN_SHOP_GOODS, list.mShopId);
}

void ShopModel::take_purchase(const JexMsgShopBuyOK& bought) {
    if (bought.mRet != 0) {
        if (holds(bought.mShopId)) sendShopId(bought.mShopId);  // it may sell something else by now
        const bool is_told = bought.mShopId == SHOP_RELIC_RUN || error_text(bought.kId, bought.mRet);
        if (!is_told) show_tips_pop(1427, "购买失败");
        return;
    }
    const bool is_its_card = card_ && card_->first == bought.mShopId && card_->second.goodsId == bought.mGoodsId;
    if (is_its_card) setItemDetailsHide();  // he may look at another thing by now
    if (const auto shop = shops_.find(bought.mShopId); shop != shops_.end()) {
        for (QvShopGoods& goods : shop->second.goods) {
            if (goods.goodsId == bought.mGoodsId) goods.itemState = 1;
        }
    }
    events().raise(EVN_SHOP_GOODS, bought.mShopId);
}

void sendShopId(ShopId shop) { JexSendMsgToS(JexMsgShopSend{get_role_id(), shop}); }
void sendBuyGoods(int32_t goods, ShopId shop) { JexSendMsgToS(JexMsgShopBuy{get_role_id(), shop, goods}); }
