#pragma once

#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "player/things.h"
#include "protocol/shop.h"

class Node;

/// That a shop is filled anew, for so many diamonds, before it does so by itself.
struct ShopRefresh {
    ShopId shop = SHOP_GENERAL;
    int64_t cost = 0, renews_at = 0;
};

/// What the currency shops have on their shelves, as far as their lists have come.
class ShopModel {
public:
    bool holds(ShopId shop) const { return shops_.contains(shop); }
    /// By their numbers; empty for a shop whose list hasn't come.
    const std::vector<QvShopGoods>& getShopList(ShopId shop) const { return of(shop).goods; }
    const QvShopGoods* getGoodsData(int32_t goods, ShopId shop) const;
    /// How often the player has had it filled anew, and what the next time costs in diamonds.
    int32_t getRefreshNum(ShopId shop) const { return of(shop).refreshed; }
    int64_t refresh_cost(ShopId shop) const;
    ShopRefresh refresh_offer(ShopId shop) const { return {shop, refresh_cost(shop), renews_at(shop)}; }
    /// Else he would pay another price, or throw away goods that he hasn't seen.
    bool is_as_asked(const ShopRefresh& offer) const;
    /// When it is filled anew by itself, by `get_local_time`; 0: it isn't.
    int64_t renews_at(ShopId shop) const { return of(shop).renews_at; }

    /// That time has come, or he has paid for new goods, and they haven't: nobody knows what he would buy.
    bool is_out_of_date(ShopId shop) const;

    /// A thing's card, where it is bought. It closes when that isn't on the shelf any more, or has another price.
    void open_card(const ItemDT& thing, const QvShopGoods& goods, ShopId shop);

    void clearAllShop() { shops_.clear(), card_.reset(); }
    void hear(Node& world);

private:
    struct Shop {
        std::vector<QvShopGoods> goods;
        int32_t refreshed = 0;
        int64_t renews_at = 0;
        bool refilled = false;  // and the list of it is on its way
    };

    const Shop& of(ShopId shop) const;
    void ask_for_new_goods() const;
    void take_list(const JexMsgShopGet& list);
    void take_purchase(const JexMsgShopBuyOK& bought);

    std::map<ShopId, Shop> shops_;
    std::optional<std::pair<ShopId, QvShopGoods>> card_;  // the last that was opened
};
inline ShopModel& shop_model() { return session().get<ShopModel>(); }

/// This shop's list has come, or something of it was bought.
inline constexpr EventKey<ShopId> EVN_SHOP_GOODS{"ShopGoods"};

void sendShopId(ShopId shop);  // asks for its list
void sendBuyGoods(int32_t goods, ShopId shop);
