// The town's mine, and the miners who are sent from there to the territory's.

#include <algorithm>

#include "protocol/item_get_way.h"
#include "protocol/territory_site.h"
#include "standin/activity/membership.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/purchase/vip.h"
#include "standin/red_dots/red_dots.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/territory/land.h"
#include "tables/item_kinds.h"
#include "tables/player_tables.h"
#include "tables/purchase/vip.h"
#include "tables/territory/ids.h"
#include "tables/territory/mines.h"
#include "tables/territory/prerogative.h"
#include "tables/territory/sites.h"

namespace {

constexpr int32_t kRuneSand = 109006;

int32_t miners_at(const TownMine& town, int32_t map) {
    return static_cast<int32_t>(std::ranges::count(town.miners, map, &Miner::mapId));
}

double days_until_now(int64_t& since) {
    return static_cast<double>(now_seconds() - std::exchange(since, now_seconds())) / 86400;
}

/// As many as the mine's level houses.
void hire(TownMine& town) {
    while (std::ssize(town.miners) < get_castle_mine(town.level)->mMinerNum)
        town.miners.push_back({static_cast<int32_t>(town.miners.size()) + 1, MINE_MID, now_seconds()});
}

void found_mine(TownMine& town, int32_t level, int64_t hours_ago) {
    town.level = level;
    town.dug_until = now_seconds() - hours_ago * 3600;
    hire(town);
}

JxDispatchMinerMsgAck move_miners(StandIn& servers, const JxDispatchMinerMsg& ask) {
    TownMine& town = servers.account.of<TownMine>();
    const int32_t site = ask.mTerritoryId;
    JxDispatchMinerMsgAck reply{site, ask.mMinerNum, NOT_REACHED};
    if (!servers.account.of<Land>().mines.contains(site)) return reply;
    const int32_t from = ask.mMinerNum > 0 ? MINE_MID : site, to = ask.mMinerNum > 0 ? site : MINE_MID;
    const int64_t count = std::abs(int64_t{ask.mMinerNum});
    const int32_t room = get_cfg_mine_data(get_territory_data(site)->mTerrConfigId)->mMinerNum - miners_at(town, site);
    if (count == 0 || count > miners_at(town, from) || ask.mMinerNum > room) return reply;
    dig_until_now(servers.account);
    for (Miner& miner : town.miners) {
        if (miner.mapId != from || std::ssize(reply.mMinerIds) == count) continue;
        miner.mapId = to;
        reply.mMinerIds.push_back(miner.minerId);
    }
    reply.mRet = GRANTED;
    tell_site(servers, site);
    return reply;
}

JexMineUpResult raise_mine(StandIn& servers) {
    TownMine& town = servers.account.of<TownMine>();
    if (!table_of<CastleCsvMine>().find(town.level + 1)) return {REFUSED};
    if (const Refusal why = take_price(servers, get_castle_mine(town.level)->getCostItems(), GETWAY_TERR_MINE))
        return {why};
    dig_until_now(servers.account);
    ++town.level;
    hire(town);
    did(servers, Deed::MineRaised, 1, town.level);
    return {GRANTED, town.level, town.miners};
}

}  // namespace

int32_t mine_goods_of(int32_t type) { return type == MINE_TYPE_GOLD ? ITM_MY_GOLD : kRuneSand; }

void dig_until_now(Account& account) {
    TownMine& town = account.of<TownMine>();
    const CastleCsvMine& level = *get_castle_mine(town.level);
    const double at_home = days_until_now(town.dug_until) * level.mYield * miners_at(town, MINE_MID);
    town.coins = std::min<double>(town.coins + at_home, level.mReserves);
    for (Miner& miner : town.miners) miner.mTime = now_seconds();

    for (auto& [id, mine] : account.of<Land>().mines) {
        const JXMineCsv& row = *get_cfg_mine_data(get_territory_data(id)->mTerrConfigId);
        const bool gold = row.mMineType == MINE_TYPE_GOLD;
        const double more = privilege_of(account, gold ? PRIVILEGE_GOLD_MINE : PRIVILEGE_RUNE_MINE) +
                            vip_privilege_of(account, gold ? VIP_CRYSTAL_MINE : VIP_RUNE_MINE) * 0.01 +
                            (is_member(account) ? 0.1 : 0);
        const double dug = days_until_now(mine.dug_until) * row.mYield * miners_at(town, id) * (1 + more);
        mine.dug = std::min<double>(mine.dug + dug, row.mReserveLimit);
    }
}

TerritoryMineObj mine_details(Account& account, const JXTerritoryCsv& site) {
    dig_until_now(account);
    TerritoryMineObj details{miners_at(account.of<TownMine>(), site.mTerritoryId)};
    const auto& mines = account.of<Land>().mines;
    if (const auto mine = mines.find(site.mTerritoryId); mine != mines.end() && mine->second.dug >= 1) {
        details.mGoodsList = {
            {mine_goods_of(get_cfg_mine_data(site.mTerrConfigId)->mMineType), static_cast<int32_t>(mine->second.dug)}};
    }
    return details;
}

void answer_mines(StandIn& servers) {
    TownMine& town = servers.account.of<TownMine>();
    servers.for_newcomer([&] { found_mine(town, 1, 0); });
    servers.for_veteran([&] {
        found_mine(town, 17, 5);
        town.miners[0].mapId = town.miners[1].mapId = 21001;
        servers.account.of<RedNews>().systems.insert(SID_MINE);
    });

    servers.on([&](const JexMineInitSend&) {
        dig_until_now(servers.account);
        return JexMineInitResult{GRANTED, static_cast<int32_t>(town.coins), town.level, town.miners};
    });
    servers.on([&](const JexMineCoinGet&) {
        dig_until_now(servers.account);
        const auto coins = static_cast<int32_t>(town.coins);
        if (coins == 0) return JexMineCoinResult{NOT_REACHED};
        town.coins -= coins;
        give(servers, {{ITM_MY_GOLD, coins}}, GETWAY_TERR_MINE);
        did(servers, Deed::MineCollected);
        return JexMineCoinResult{GRANTED, coins};
    });
    servers.on([&](const JexMinerBackSend&) {
        dig_until_now(servers.account);
        JexMinerBackResult reply;
        for (Miner& miner : town.miners) {
            if (std::exchange(miner.mapId, MINE_MID) != MINE_MID) reply.miners.push_back(miner);
        }
        for (const auto& [id, mine] : servers.account.of<Land>().mines) tell_site(servers, id);
        return reply;
    });
    servers.on([&](const JexMineUpSend&) { return raise_mine(servers); });
    servers.on([&](const JxDispatchMinerMsg& ask) { return move_miners(servers, ask); });
}
