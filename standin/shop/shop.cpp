// Shops: each sells a choice of its own stock for its own coin, and another choice after every renewal.

#include "protocol/shop.h"

#include <algorithm>
#include <span>

#include "base/random.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/resets.h"
#include "tables/gem.h"
#include "tables/item.h"
#include "tables/shop/refresh.h"

namespace {

constexpr size_t kGoods = 16, kMerchantsGoods = 12;

struct Shelf {
    std::vector<QvShopGoods> goods;
    int32_t edition = 0;    // in the goods' numbers, so that yesterday's can't be mistaken for today's
    int32_t refreshed = 0;  // by the player, today
};

struct Shops {
    std::map<ShopId, Shelf> shelves;
};

/// So many of an item, and what they are worth in diamonds.
struct Stock {
    int32_t item, count, worth;
};

constexpr Stock kMaterials[] = {
    {ITM_MY_TRAVEL, 5'000, 40}, {ITM_MY_STAR, 20, 60}, {102003, 10, 50}, {102005, 10, 50}, {EQUIP_COIN_1, 20, 30},
    {EQUIP_COIN_2, 5, 60},      {104009, 20, 30},      {104010, 20, 30}, {104011, 10, 60}, {109006, 30, 40},
    {LOW_R_ITEM, 1, 120},       {ITEM_JJCOIN1, 2, 50}, {121003, 2, 50},  {107000, 10, 60}};
constexpr Stock kTreasures[] = {
    {HIGH_R_ITEM, 1, 300}, {SUMMON_ITEM, 1, 400}, {ARTIFACT_SP, 20, 240}, {EQUIP_COIN_3, 1, 120},    {109007, 5, 200},
    {242001, 5, 350},      {263105, 1, 280},      {263207, 1, 680},       {ITM_MY_CRYSTAL, 20, 160}, {106002, 30, 180},
    {242002, 5, 200},      {242004, 5, 200},      {112001, 20, 160},      {112002, 30, 150}};
constexpr Stock kGuardStonePlan = {104008, 1, 200};  // for the building whose guards stand on the roads

/// What a shop takes, and how many of it a diamond is worth.
struct Coin {
    int32_t item, rate;
};

Coin coin_of(ShopId shop, size_t place) {
    switch (shop) {
        case SHOP_POINTS: return {RECRUIT_POINT, 1};
        case SHOP_RELICS: return {ITEM_BATCOIN, 4};
        case SHOP_RELIC_RUN: return {ITEM_BATCOIN, 2};
        case SHOP_GUILD: return {ITEM_UNIONCOIN, 5};
        case SHOP_SALVAGE: return {ITEM_DECOMCOIN, 2};
        case SHOP_ARENA: return {ITEM_JJCOIN, 3};
        case SHOP_CRYSTAL: return {ITEM_JSCOIN1 + static_cast<int32_t>(place % 4), 1};
        case SHOP_MERIT: return {ITEM_GXCOIN, 2};
        case SHOP_TOWER_DEFENCE: return {ITEM_TDCOIN, 3};
        default: return place % 2 == 1 ? Coin{ITM_MY_GOLD, 200} : Coin{ITM_MY_GEMS, 1};
    }
}

/// So many of these, each once.
void draw_stock(std::vector<Stock>& drawn, std::span<const Stock> all, size_t count, Random& random) {
    std::vector<Stock> left(all.begin(), all.end());
    for (size_t i = 0; i < count; ++i) {
        const auto chosen = left.begin() + random.between(0, std::ssize(left) - 1);
        drawn.push_back(*chosen);
        left.erase(chosen);
    }
}

/// Every gem, and the raw ones that help them on.
std::vector<Stock> gem_stock() {
    std::vector<Stock> gems;
    for (const GemCsv& gem : table_of<GemCsv>().rows()) {
        gems.push_back({gem.mDmdID, 1, gem.is_real_dmd() ? 300 : 100});
    }
    return gems;
}

void fill_shelf(Shelf& shelf, ShopId shop) {
    Random random(static_cast<uint64_t>(int64_t{shop} * 1000 + ++shelf.edition));
    const size_t treasures = shop == SHOP_GENERAL ? 2 : 7;
    std::vector<Stock> drawn;
    if (shop == SHOP_CRYSTAL || shop == SHOP_SALVAGE) {
        const std::vector<Stock> gems = gem_stock();
        draw_stock(drawn, gems, std::min<size_t>(2, gems.size()), random);
    }
    const size_t goods = shop == SHOP_RELIC_RUN ? kMerchantsGoods : kGoods;
    draw_stock(drawn, kMaterials, goods - treasures - drawn.size(), random);
    draw_stock(drawn, kTreasures, treasures, random);
    if (shop == SHOP_TOWER_DEFENCE) drawn.back() = kGuardStonePlan;

    shelf.goods.clear();
    for (const auto& [item, count, worth] : drawn) {
        const size_t place = shelf.goods.size();
        const Coin coin = coin_of(shop, place);
        const bool free = shop == SHOP_GENERAL && place == 0 && shelf.refreshed == 0;  // the day's gift of the house
        const auto tenths = static_cast<int32_t>(!free && random.between(1, 4) == 1 ? random.between(5, 9) : 10);
        shelf.goods.push_back({.goodsId = shelf.edition * 100 + static_cast<int32_t>(place),
                               .itemId = item,
                               .itemNum = count,
                               .itemCost = coin.item,
                               .itemPrice = free ? 0 : worth * coin.rate * tenths / 10,
                               .itemFlag = static_cast<uint16_t>(tenths % 10)});
    }
}

Shelf& shelf_of(Account& account, ShopId shop) {
    Shelf& shelf = account.of<Shops>().shelves[shop];
    if (shelf.goods.empty()) fill_shelf(shelf, shop);
    return shelf;
}

JexMsgShopBuyOK buy_goods(StandIn& servers, const JexMsgShopBuy& ask) {
    JexMsgShopBuyOK reply{.mUid = ask.mUid, .mShopId = ask.mShopId, .mGoodsId = ask.mGoodsId, .mRet = REFUSED};
    auto& all = shelf_of(servers.account, ask.mShopId).goods;
    const auto goods = std::ranges::find(all, ask.mGoodsId, &QvShopGoods::goodsId);
    if (goods == all.end()) return reply;
    reply.mRet =
        goods->itemState ? ALREADY_TAKEN : take_price(servers, {{goods->itemCost, goods->itemPrice}}, SHOP_OPT);
    if (reply.mRet != GRANTED) return reply;
    goods->itemState = 1;
    reply.mItemId = goods->itemId;
    reply.mItemNum = goods->itemNum;
    give(servers, std::vector<ItemCount>{{goods->itemId, goods->itemNum}}, SHOP_OPT);
    did(servers, Deed::GoodsBought, 1, ask.mShopId);
    return reply;
}

Refusal refresh_shop(StandIn& servers, ShopId shop) {
    Shelf& shelf = shelf_of(servers.account, shop);
    const int64_t cost = get_shop_refresh_cost(shop, shelf.refreshed);
    if (const Refusal why = take_price(servers, {{ITM_MY_GEMS, cost}}, SHOP_OPT)) return why;
    ++shelf.refreshed;
    fill_shelf(shelf, shop);
    did(servers, Deed::ShopRefreshed, 1, shop);
    return GRANTED;
}

}  // namespace

void answer_shop(StandIn& servers) {
    Account& account = servers.account;

    on_new_day(servers, [&] {
        for (auto& [shop, shelf] : account.of<Shops>().shelves) shelf = {.edition = shelf.edition};
    });
    on_deed(servers, [&](const Done& done) {  // further up the relic run stands another merchant
        if (done.deed == Deed::RelicRoomPassed) account.of<Shops>().shelves[SHOP_RELIC_RUN].goods.clear();
    });
    servers.on([&](const JexMsgShopSend& ask) {
        const Shelf& shelf = shelf_of(account, ask.mShopId);
        return JexMsgShopGet{ask.mUid, ask.mShopId, daily_reset_in(), shelf.goods, shelf.refreshed};
    });
    servers.on([&](const YJMsgCSShop& ask) {
        return YJMsgSCShopGet{ask.mUid, ask.mShopId, shelf_of(account, ask.mShopId).goods};
    });
    servers.on([&](const JexMsgShopBuy& ask) { return buy_goods(servers, ask); });
    servers.on([&](const JexMsgShopRefresh& ask) {
        return JexMsgShopRefreshOK{ask.mUid, ask.mShopId, refresh_shop(servers, ask.mShopId)};
    });
}
