// The territory: which sites the player holds, and taking more of them.

#include "protocol/battle.h"
#include "protocol/item_get_way.h"
#include "standin/bag.h"
#include "standin/battles.h"
#include "standin/deeds.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/territory/land.h"
#include "tables/territory/sites.h"

namespace {

int32_t site_kind(int32_t territory) {
    const JXTerritoryCsv* site = get_territory_data(territory);
    return site ? site->mTerritoryType : 0;
}

template <class Record>
Record record_in(const std::map<int32_t, Record>& records, int32_t territory) {
    const auto found = records.find(territory);
    return found == records.end() ? Record{} : found->second;
}

/// Of one kind, or of all for 0.
JxGetLandAbstractMsgAck summary_of(Account& account, int32_t kind) {
    const Land& land = account.of<Land>();
    std::vector<LandAbstract> sites;
    const auto add = [&](const auto& records) {
        for (const auto& [id, record] : records) sites.push_back({id, record});
    };
    add(land.cities), add(land.springs), add(land.markets), add(land.inns), add(land.events);
    for (const auto& [id, mine] : land.mines)
        sites.push_back({id, mine_details(account, *get_territory_data(id)), static_cast<int32_t>(mine.dug)});
    std::erase_if(sites, [kind](const LandAbstract& site) {
        const auto* event = std::get_if<TerritoryEventObj>(&site.mTerritoryBuild);
        const int32_t its_kind = site_kind(site.mTerritoryId);
        return (kind != 0 && its_kind != kind) || (its_kind == LAND_TYPE_RANDOM_EVENT && event->mState == EVENT_CLOSE);
    });
    JxGetLandAbstractMsgAck summary{.mTerritoryType = kind, .mIsEnd = 1};
    summary.set_sites(std::move(sites), site_kind);
    return summary;
}

/// None for a battle that only tries a copy out; that is allowed, and brings nothing.
const JXTerritoryCsv* site_of_battle(const BatMsgCSStart& battle) {
    const auto* argument = std::get_if<QvBatLordStartMsgArg>(&battle.mStarArg);
    return argument ? get_territory_data(argument->mLordID) : nullptr;
}

bool can_be_taken(const Account& account, const JXTerritoryCsv& site) {
    const Land& land = account.of<Land>();
    const int32_t id = site.mTerritoryId;
    const bool is_there = site.mCopyId > 0 && (!site.is_random_add() || land.events.contains(id));
    const bool is_won =
        land.cities.contains(id) || land.mines.contains(id) || record_in(land.events, id).mState != EVENT_INIT;
    return is_there && !is_won && site.mMainPass < account.main_stage;
}

void capture(StandIn& servers, const JXTerritoryCsv& site) {
    Land& land = servers.account.of<Land>();
    const int32_t id = site.mTerritoryId, kind = site.mTerritoryType;
    if (kind == LAND_TYPE_CITY) {
        if (land.cities.empty()) land.cities_taxed_at = now_seconds();
        land.cities[id] = {.mLv = 1};
    } else if (kind == LAND_TYPE_MINE) {
        land.mines[id] = {.dug_until = now_seconds()};
    } else {
        land.events[id].mState = kind == LAND_TYPE_EVENT ? EVENT_CLOSE : EVENT_OPEN;
        land.events[id].mEventTime = static_cast<int32_t>(now_seconds());
    }
    // A random event keeps its reward until the player comes for it.
    if (kind != LAND_TYPE_RANDOM_EVENT) give(servers, site.mChallengeRew, TERRITORY_OPT);
    did(servers, kind == LAND_TYPE_CITY || kind == LAND_TYPE_MINE ? Deed::SiteTaken : Deed::SiteEventDone);
    servers.push(JxReqUnlockLandMsgAck{servers.account.role_id, id});
}

void hold_the_north(Land& land) {
    const std::map<int32_t, int32_t> levels = {{11301, 7}, {11302, 4}, {11201, 6}, {11101, 3},
                                               {12301, 2}, {12302, 1}, {12201, 2}, {12101, 1}};
    for (const auto& [city, level] : levels) land.cities[city] = {.mLv = level};
    for (const int32_t mine : {21001, 21002}) land.mines[mine] = {.dug_until = now_seconds() - 3 * 3600};
    land.cities_taxed_at = land.mines_taxed_at = now_seconds() - 3 * 3600;
}

}  // namespace

std::vector<CfgCountPair> listed_items(const std::vector<ItemCount>& items) {
    std::vector<CfgCountPair> pairs;
    for (const ItemCount& item : items) pairs.push_back({item.mCfgID, static_cast<int32_t>(item.mCount)});
    return pairs;
}

void tell_site(StandIn& servers, int32_t id) {
    const Land& land = servers.account.of<Land>();
    switch (site_kind(id)) {
        case LAND_TYPE_CITY: return servers.push(JxGetLandInfoMsgAck{id, record_in(land.cities, id)});
        case LAND_TYPE_MINE:
            return servers.push(JxGetLandMineMsgAck{id, mine_details(servers.account, *get_territory_data(id))});
        case LAND_TYPE_SPRING: return servers.push(JxGetSpringMsgAck{id, record_in(land.springs, id)});
        case LAND_TYPE_MARKET: return servers.push(JxGetLandMarketMsgAck{id, record_in(land.markets, id)});
        case LAND_TYPE_INN: return servers.push(JxGetInnMsgAck{id, record_in(land.inns, id)});
        case LAND_TYPE_EVENT:
        case LAND_TYPE_RANDOM_EVENT: return servers.push(JxGetLandEventMsgAck{id, record_in(land.events, id)});
        default: return servers.push(JxGetLandInfoMsgAck{id});
    }
}

void answer_territory(StandIn& servers) {
    Account& account = servers.account;
    servers.for_veteran([&] { hold_the_north(account.of<Land>()), offer_new_sites(account); });
    servers.for_newcomer([&] { offer_new_sites(account); });
    on_new_day(servers, [&] { offer_new_sites(account); });
    servers.on(
        [&](const JxGetLandAbstractMsg& ask) { return summary_of(account, static_cast<int32_t>(ask.mTerritoryType)); });
    servers.on([&](const JxGetLandInfoMsg& ask) {
        auto& inns = account.of<Land>().inns;
        if (inns.contains(ask.mTerritoryId)) look_into_inn(account, inns[ask.mTerritoryId]);
        tell_site(servers, ask.mTerritoryId);
    });
    on_battle(servers, eBATTLE_COPY_TERR,
              {.start =
                   [&](const BatMsgCSStart& battle) {
                       const JXTerritoryCsv* site = site_of_battle(battle);
                       return !site || can_be_taken(account, *site) ? BATTLE_RET_SUCCESS : BATTLE_RET_LIMIT;
                   },
               .over =
                   [&](const BatMsgCSStart& battle, const BatMsgCSOver& end) {
                       const JXTerritoryCsv* site = site_of_battle(battle);
                       if (site && can_be_taken(account, *site) && end.mVictory == BATTLE_RESULT_WIN)
                           capture(servers, *site);
                   }});

    answer_cities(servers);
    answer_peerage(servers);
    answer_bounties(servers);
    answer_mines(servers);
    answer_small_sites(servers);
}
