// Shops: each sells for its own coin what the item table has, other things after every renewal.

#include "protocol/shop.h"

#include "base/random.h"
#include "standin/bag.h"
#include "standin/resets.h"
#include "tables/item.h"

namespace {

struct Shops {
    std::map<int32_t, std::vector<QvShopGoods>> goods;
    std::map<int32_t, int32_t> renewals;
};

constexpr size_t kGoods = 12;
constexpr int kTries = 200;               // tables of tests are small
constexpr int32_t kFirstThing = 102'000;  // below it are currencies

struct Coin {
    ShopId shop;
    int32_t item;
    int32_t price;  // of a thing of the lowest quality
};

constexpr Coin kCoins[] = {
    {SHOP_POINTS, 103005, 40},    {SHOP_RELICS, 102010, 30}, {SHOP_GUILD, 102013, 50},
    {SHOP_SALVAGE, 102009, 20},   {SHOP_ARENA, 105002, 60},  {SHOP_CRYSTAL, 102016, 10},
    {SHOP_RELIC_RUN, 102010, 15}, {SHOP_MERIT, 103007, 50},  {SHOP_TOWER_DEFENCE, 105004, 40},
};

Coin coin_of(ShopId shop, size_t place) {
    for (const Coin& coin : kCoins) {
        if (coin.shop == shop) return coin;
    }
    return place % 2 == 0 ? Coin{shop, ITM_MY_GOLD, 4'000} : Coin{shop, ITM_MY_GEMS, 20};
}

std::vector<QvShopGoods> new_goods(ShopId shop, int32_t renewals) {
    const auto& items = table_of<JXItemCsv>().rows();
    std::vector<QvShopGoods> goods;
    if (items.empty()) return goods;
    Random random(static_cast<uint64_t>(shop * 1000 + renewals));
    for (int i = 0; i < kTries && goods.size() < kGoods; ++i) {
        const JXItemCsv& item = items[random.next() % items.size()];
        const Coin coin = coin_of(shop, goods.size());
        if (item.mItemID < kFirstThing || item.mItemID == coin.item) continue;
        const auto discount = static_cast<uint16_t>(random.next() % 4 == 0 ? random.between(5, 9) : 0);
        const int32_t full = coin.price * std::max(item.mItemColor, 1);
        goods.push_back({.goodsId = static_cast<int32_t>(goods.size()) + 1,
                         .itemId = item.mItemID,
                         .itemNum = item.is_equip_item() ? 1 : static_cast<int32_t>(random.between(1, 10)),
                         .itemCost = coin.item,
                         .itemPrice = discount > 0 ? full * discount / 10 : full,
                         .itemFlag = discount});
    }
    if (!goods.empty()) goods.front().itemPrice = 0;  // a gift of the house
    return goods;
}

std::vector<QvShopGoods>& goods_of(Account& account, ShopId shop) {
    auto& goods = account.of<Shops>().goods[shop];
    if (goods.empty()) goods = new_goods(shop, account.of<Shops>().renewals[shop]);
    return goods;
}

int32_t buy(StandIn& servers, QvShopGoods& goods) {
    constexpr int32_t kTooPoor = 12, kSoldOut = 18;
    if (goods.itemState != 0) return kSoldOut;
    if (servers.account.items[goods.itemCost] < goods.itemPrice) return kTooPoor;
    goods.itemState = 1;
    change_item(servers, goods.itemCost, -goods.itemPrice, SHOP_OPT);
    give(servers, std::vector<ItemCount>{{goods.itemId, goods.itemNum}}, SHOP_OPT);
    return 0;
}

}  // namespace

void answer_shops(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexMsgShopSend& ask) {
        return JexMsgShopGet{ask.mUid, ask.mShopId, daily_reset_in(), goods_of(account, ask.mShopId),
                             account.of<Shops>().renewals[ask.mShopId]};
    });
    servers.on([&](const YJMsgCSShop& ask) {
        return YJMsgSCShopGet{ask.mUid, ask.mShopId, goods_of(account, ask.mShopId)};
    });
    servers.on([&](const JexMsgShopBuy& ask) {
        JexMsgShopBuyOK done{.mUid = ask.mUid, .mShopId = ask.mShopId, .mGoodsId = ask.mGoodsId, .mRet = 2};
        for (QvShopGoods& goods : goods_of(account, ask.mShopId)) {
            if (goods.goodsId != ask.mGoodsId) continue;
            done.mRet = buy(servers, goods);
            done.mItemId = goods.itemId;
            done.mItemNum = goods.itemNum;
        }
        return done;
    });
    servers.on([&](const JexMsgShopRefresh& ask) {
        account.of<Shops>().goods[ask.mShopId] = new_goods(ask.mShopId, ++account.of<Shops>().renewals[ask.mShopId]);
        return JexMsgShopRefreshOK{ask.mUid, ask.mShopId, 0};
    });
}
