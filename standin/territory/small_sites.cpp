// Springs, markets and events, which are others every day; and the inn.

#include <algorithm>

#include "base/random.h"
#include "protocol/item_get_way.h"
#include "protocol/territory_site.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/mini_games/cards.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/territory/land.h"
#include "tables/constant.h"
#include "tables/territory/cities.h"
#include "tables/territory/ids.h"
#include "tables/territory/offers.h"
#include "tables/territory/prerogative.h"
#include "tables/territory/site_events.h"
#include "tables/territory/sites.h"

namespace {

constexpr int32_t kTables = 4, kSpringPrivileges = 3;

struct SiteDice {
    Random dice{29};

    template <class List>
    const auto& one_of(const List& list) {
        return list[static_cast<size_t>(dice.between(0, std::ssize(list) - 1))];
    }
    int32_t place_for(const JXTerritoryCsv& site) {
        return static_cast<int32_t>(dice.between(1, std::ssize(site.mTerriCoord)));
    }
};

int32_t small_now() { return static_cast<int32_t>(now_seconds()); }

int64_t missing_for(const Account& account, const JXInnMakeCsv& recipe) {
    const auto& cards = account.of<CardBox>().cards;
    int64_t missing = 0;
    for (const ItemCount& needed : recipe.mUpSItem) {
        const auto held = cards.find(needed.mCfgID);
        missing += std::max<int64_t>(needed.mCount - (held == cards.end() ? 0 : held->second.mIlluNum), 0);
    }
    return missing;
}

/// Guests can smell what is in the larder, and wish for that, or for what lacks least.
int32_t choose_dish(Account& account) {
    std::map<int64_t, std::vector<int32_t>> dishes;  // by what is missing
    for (const JXInnMakeCsv& recipe : table_of<JXInnMakeCsv>().rows())
        dishes[missing_for(account, recipe)].push_back(recipe.mIlluId);
    return account.of<SiteDice>().one_of(dishes.begin()->second);
}

/// False where every table is taken.
bool seat_guest(Account& account, TerritoryInnObj& inn) {
    const auto table = std::ranges::find(inn.mInnGuestList, 0, &InnGuestStruct::mDishes);
    if (table == inn.mInnGuestList.end() || get_inn_make_count() == 0) return false;
    table->mEntryTime = small_now();
    table->mDishes = choose_dish(account);
    return true;
}

Refusal use_spring(StandIn& servers, int32_t id) {
    auto& springs = servers.account.of<Land>().springs;
    if (!springs.contains(id)) return REFUSED;
    if (springs[id].mState != SPRING_FREE) return NO_TRIES_LEFT;
    dig_until_now(servers.account);  // at the pace that held until now
    springs[id].mState = SPRING_IN_USE;
    springs[id].mCdTime = small_now();
    return GRANTED;
}

void cool_springs(StandIn& servers) {
    for (auto& [id, spring] : servers.account.of<Land>().springs) {
        if (spring.mState != SPRING_IN_USE) continue;
        if (now_seconds() < spring.mCdTime + get_prerogative_data(spring.mBuffID)->mDuration * int64_t{3600}) continue;
        dig_until_now(servers.account);
        spring.mState = SPRING_IDLE;
        tell_site(servers, id);
    }
}

Refusal trade(StandIn& servers, const JxMarketExchangeMsg& ask) {
    auto& markets = servers.account.of<Land>().markets;
    if (!markets.contains(ask.mTerritoryId) || ask.mExchangeList.empty()) return REFUSED;
    std::vector<MarketExchangeObj> had = markets[ask.mTerritoryId].mExchangeList;
    std::map<int32_t, int64_t> costs;
    std::vector<ItemCount> goods, price;
    for (const MarketBuyItem& pick : ask.mExchangeList) {
        const JXMarketCsv* offer =
            get_market_data(get_territory_data(ask.mTerritoryId)->mTerrConfigId, pick.mExchangeId);
        const auto stall = std::ranges::find(had, pick.mExchangeId, &MarketExchangeObj::mExchangeId);
        if (!offer || stall == had.end() || pick.mExchangeNum <= 0) return REFUSED;
        if (pick.mExchangeNum > offer->mExchangeLimit - stall->mHadExchangeNum) return NO_TRIES_LEFT;
        stall->mHadExchangeNum += pick.mExchangeNum;
        costs[offer->mCostID] += int64_t{offer->mCostNum} * pick.mExchangeNum;
        goods.push_back({offer->mCommodityID, int64_t{offer->mCommodityNum} * pick.mExchangeNum});
    }
    for (const auto& [item, count] : costs) price.push_back({item, count});
    if (const Refusal why = take_price(servers, price, GETWAY_TERR_MAKET)) return why;
    markets[ask.mTerritoryId].mExchangeList = had;
    give(servers, goods, GETWAY_TERR_MAKET);
    tell_site(servers, ask.mTerritoryId);
    return GRANTED;
}

/// Only a merchant has more than one reward, and he stays when he is sold out.
Refusal end_event(StandIn& servers, const JxEventRewardMsg& ask) {
    Land& land = servers.account.of<Land>();
    if (!land.events.contains(ask.mTerritoryId) || land.events[ask.mTerritoryId].mState != EVENT_OPEN)
        return NOT_REACHED;
    TerritoryEventObj& event = land.events[ask.mTerritoryId];
    const JXTerritoryCsv& site = *get_territory_data(ask.mTerritoryId);
    const JXEventCsv& row = *get_cfg_event_data(site.mTerrConfigId);
    if (ask.mEventOptType == EVENT_INVITE) {
        if (!row.is_wanderer() || land.inns.empty()) return REFUSED;
        auto& [id, inn] = *land.inns.begin();
        look_into_inn(servers.account, inn);
        if (!seat_guest(servers.account, inn)) return NOT_REACHED;
        tell_site(servers, id);
    } else {
        if (event.mRewardCount >= get_const_value(CIDEnum::businessmanBuyCount)) return NO_TRIES_LEFT;
        if (event.mRewardCount > 0) {
            if (const Refusal why = take_price(servers, {{row.mCostID, row.mCostNum}}, GETWAY_TERR_EVENT)) return why;
        }
        ++event.mRewardCount;
        give(servers, site.mChallengeRew, GETWAY_TERR_EVENT);
    }
    if (row.mEventType != EVENT_TYPE_BUSINESSMAN) event.mState = EVENT_CLOSE;
    tell_site(servers, ask.mTerritoryId);
    return GRANTED;
}

struct InnOrder {
    StandIn& servers;
    TerritoryInnObj& inn;

    InnGuestStruct* guest_at(int32_t table) const {
        const auto guest = std::ranges::find(inn.mInnGuestList, table, &InnGuestStruct::mTabelPos);
        return guest != inn.mInnGuestList.end() && guest->mDishes > 0 ? &*guest : nullptr;
    }

    Refusal operator()(std::monostate) const { return REFUSED; }

    Refusal operator()(const InnEntry&) const {
        if (now_seconds() - inn.mLastTime < get_const_value(CONST_INN_5153)) return GRANTED;  // nobody is at the door
        inn.mLastTime = small_now();
        seat_guest(servers.account, inn);
        return GRANTED;
    }

    Refusal operator()(const InnLeave& order) const {
        if (InnGuestStruct* guest = guest_at(order.mTabelPos)) guest->mDishes = 0;
        return GRANTED;
    }

    Refusal operator()(const InnKickOut& order) const {
        InnGuestStruct* guest = guest_at(order.mTabelPos);
        if (!guest) return REFUSED;
        if (inn.mRefuseTime >= get_const_value(CONST_INN_5155)) {
            const ItemCount price = get_const_price(CONST_INN_5156);
            if (const Refusal why = take_price(servers, {price}, GETWAY_TERR_INN)) return why;
        }
        ++inn.mRefuseTime;
        guest->mDishes = 0;
        return GRANTED;
    }

    /// A plain dish brings half of what a perfect one does, a burnt one nothing. What was eaten joins the album.
    Refusal operator()(const InnServe& order) const {
        InnGuestStruct* guest = guest_at(order.mTabelPos);
        if (!guest || guest->mDishes != order.mDishes) return REFUSED;
        const JXInnMakeCsv& recipe = *get_cfg_inn_make_data(order.mDishes);
        if (missing_for(servers.account, recipe) > 0) return TOO_FEW_ITEMS;
        std::vector<ItemCount> changed, tips;
        for (const ItemCount& needed : recipe.mUpSItem) changed.push_back({needed.mCfgID, -needed.mCount});
        if (order.mState != DISH_FAILED) changed.push_back({order.mDishes, 1});
        change_cards(servers, changed);
        for (const ItemCount& tip : recipe.mPerfectRew)
            tips.push_back({tip.mCfgID, order.mState == DISH_PERFECT ? tip.mCount : (tip.mCount + 1) / 2});
        if (order.mState != DISH_FAILED) give(servers, tips, GETWAY_TERR_INN);
        guest->mDishes = 0;
        return GRANTED;
    }
};

}  // namespace

void look_into_inn(Account& account, TerritoryInnObj& inn) {
    if (now_seconds() - inn.mLastTime <= get_const_value(CONST_INN_5153) + get_const_value(CONST_INN_5154)) return;
    inn.mInnGuestList.clear();
    for (int32_t table = 1; table <= kTables; ++table) inn.mInnGuestList.push_back({table});
    seat_guest(account, inn), seat_guest(account, inn);
    inn.mLastTime = small_now();
}

void offer_new_sites(Account& account) {
    Land& land = account.of<Land>();
    SiteDice& dice = account.of<SiteDice>();
    for (const JXTerritoryCsv* site : get_all_territory_data()) {
        const int32_t id = site->mTerritoryId, kind = site->mTerritoryType;
        if (kind == LAND_TYPE_SPRING && land.springs[id].mState != SPRING_IN_USE) {
            const JXPrerogativeCsv* buff = dice.one_of(table_of<JXPrerogativeCsv>().group(kSpringPrivileges));
            land.springs[id] = {.mBuffID = buff->mPrivilegeId, .mCoord = dice.place_for(*site)};
        } else if (kind == LAND_TYPE_MARKET) {
            land.markets[id] = {.mState = 1, .mCoord = dice.place_for(*site)};
            for (const JXMarketCsv* offer : get_cfg_market_data(site->mTerrConfigId))
                land.markets[id].mExchangeList.push_back({offer->mExchangeID});
        } else if (kind == LAND_TYPE_RANDOM_EVENT) {
            land.events[id] = {.mEventTime = small_now(),
                               .mCoord = dice.place_for(*site),
                               .mRewardList = listed_items(site->mChallengeRew)};
        } else if (kind == LAND_TYPE_INN) {
            land.inns[id].mState = 1, land.inns[id].mRefuseTime = 0;
        }
    }
}

void answer_small_sites(StandIn& servers) {
    Account& account = servers.account;
    servers.for_veteran([&] {
        for (const JXInnMakeCsv& recipe : table_of<JXInnMakeCsv>().rows()) {
            for (const ItemCount& needed : recipe.mUpSItem) {
                IlluInfo& card = account.of<CardBox>().cards[needed.mCfgID];
                card.mIlluId = needed.mCfgID, card.mIlluNum = std::max(card.mIlluNum, 12);
            }
        }
    });
    on_tick(servers, [&] { cool_springs(servers); });
    servers.on([&](const JxReqUnlockLandMsg& ask) {
        return JxReqUnlockLandMsgAck{ask.mUid, ask.mTerritoryId, use_spring(servers, ask.mTerritoryId)};
    });
    servers.on([&](const JxMarketExchangeMsg& ask) {
        return JxMarketExchangeMsgAck{ask.mTerritoryId, trade(servers, ask)};
    });
    servers.on([&](const JxEventRewardMsg& ask) {
        return JxEventRewardMsgAck{ask.mTerritoryId, ask.mEventOptType, end_event(servers, ask)};
    });
    servers.on([&](const JxOpInnMsg& ask) {
        auto& inns = account.of<Land>().inns;
        if (!inns.contains(ask.mTerritoryId)) return JxOpInnMsgAck{ask.mTerritoryId, ask.mOptType, REFUSED};
        const Refusal why = std::visit(InnOrder{servers, inns[ask.mTerritoryId]}, ask.mOptPara);
        tell_site(servers, ask.mTerritoryId);
        return JxOpInnMsgAck{ask.mTerritoryId, ask.mOptType, why};
    });
}
