#include <algorithm>

#include "protocol/tower.h"
#include "standin/bag.h"
#include "standin/battles.h"
#include "standin/commands.h"
#include "standin/deeds.h"
#include "standin/instances/instances.h"
#include "standin/ranking/ranking.h"
#include "standin/resets.h"
#include "tables/constant.h"
#include "tables/instances/daily.h"
#include "tables/instances/ids.h"
#include "tables/instances/sky.h"

namespace {

Instances::Tower& tower_of(StandIn& servers, int32_t kind) { return servers.account.of<Instances>().towers[kind]; }

/// The next floor, or the next fifth one. A closed tower lets developers in: the client keeps everybody else out.
BattleCode may_climb(StandIn& servers, const BatMsgCSStart& ask) {
    const auto* wanted = std::get_if<QvBatTowerStartMsgArg>(&ask.mStarArg);
    const Instances::Tower& tower = tower_of(servers, ask.mIdOfSys);
    if (!wanted || !get_copy_sky_data(ask.mIdOfSys, wanted->mTowerLv)) return BATTLE_RET_CFGERR;
    if (wanted->mTowerLv != tower.floor + 1 && wanted->mTowerLv != (tower.floor / 5 + 1) * 5) return BATTLE_RET_SYSDATA;
    const bool too_many = tower.today + wanted->mTowerLv - tower.floor > get_const_value(CBATTLE_SKY);
    return ask.mIdOfSys != ENDLESS && too_many ? BATTLE_RET_LIMIT : BATTLE_RET_SUCCESS;
}

void climb(StandIn& servers, int32_t kind, int32_t to) {
    Instances::Tower& tower = tower_of(servers, kind);
    const int32_t from = std::exchange(tower.floor, to);
    std::map<int32_t, int64_t> skipped;
    for (int32_t floor = from + 1; floor < to; ++floor) {
        for (const auto& [item, count] : get_copy_sky_data(kind, floor)->mPassReward) skipped[item] += count;
    }
    tower.today += to - from;
    give(servers, get_copy_sky_data(kind, to)->mPassReward, BATTLE_ADD);
    std::vector<ItemCount> on_the_way;
    for (const auto& [item, count] : skipped) on_the_way.push_back({item, count});
    if (!on_the_way.empty()) give(servers, on_the_way, GETWAY_BATTLE_JUMP);
    did(servers, Deed::TowerFloorWon, to - from, to);
    servers.push(JexTowerChallengeMsgAck{kind, to});
}

Refusal claim_of_tower(StandIn& servers, const JexGetTowerRewardMsg& ask) {
    Instances::Tower& tower = tower_of(servers, ask.mTowerID);
    if (!get_copy_sky_data(ask.mTowerID, 1)) return REFUSED;
    if (ask.mRewardType == TOWER_DAILY) {
        if (ask.mTowerID != ENDLESS || std::exchange(tower.daily_taken, true)) return ALREADY_TAKEN;
        give(servers, get_copy_sky_data(ENDLESS, tower.yesterday)->mDailyReward, TOWER_OPT);
        return GRANTED;
    }
    std::vector<ItemCount> rewards;
    for (const int32_t floor : ask.mLayerList) {
        if (floor < 1 || floor > tower.floor) continue;
        const std::vector<ItemCount>& extra = get_copy_sky_data(ask.mTowerID, floor)->mAddReward;
        if (!extra.empty() && tower.claimed.insert(floor).second) std::ranges::copy(extra, std::back_inserter(rewards));
    }
    if (rewards.empty()) return ALREADY_TAKEN;
    give(servers, rewards, TOWER_OPT);
    return GRANTED;
}

}  // namespace

void answer_towers(StandIn& servers) {
    servers.for_veteran([&] {
        tower_of(servers, ENDLESS) = {.floor = 11, .yesterday = 11, .claimed = {5}};
        tower_of(servers, LIGHT).floor = 3, tower_of(servers, GLORY).floor = 6;
    });
    on_new_day(servers, [&] {
        for (auto& [kind, tower] : servers.account.of<Instances>().towers)
            tower.today = 0, tower.yesterday = tower.floor, tower.daily_taken = false;
    });
    for (const TowerKind kind : kTowers) {
        rank_by(servers, kind,
                {.own = [&servers, kind] { return tower_of(servers, kind).floor; },
                 .best = kind == ENDLESS ? 76 : 38,
                 .least = 5});
    }

    servers.on([&](const JexGetSkyListMsg& ask) {
        JexGetSkyListMsgAck list{ask.mUid};
        for (const TowerKind kind : kTowers) {
            list.mVecTowerReward.push_back({kind, tower_of(servers, kind).floor,
                                            is_open_at(get_open_days(kind), now_seconds()), seconds_until_hour(0)});
        }
        return list;
    });
    servers.on([&](const JexGetTowerDetailMsg& ask) {
        const Instances::Tower& tower = tower_of(servers, ask.mTowerID);
        return JexGetTowerDetailMsgAck{ask.mTowerID,
                                       tower.today,
                                       {tower.claimed.begin(), tower.claimed.end()},
                                       tower.yesterday,
                                       tower.daily_taken};
    });
    servers.on([&](const JexGetTowerRewardMsg& ask) {
        return JexGetTowerRewardMsgAck{ask.mTowerID, ask.mRewardType, ask.mLayerList, claim_of_tower(servers, ask)};
    });
    const auto over = [&](const BatMsgCSStart& begun, const BatMsgCSOver& end) {
        did(servers, Deed::TowerFought);
        const int32_t floor = std::get<QvBatTowerStartMsgArg>(begun.mStarArg).mTowerLv;
        if (end.mVictory == BATTLE_RESULT_WIN && floor > tower_of(servers, begun.mIdOfSys).floor)
            climb(servers, begun.mIdOfSys, floor);
    };
    on_battle(servers, eBATTLE_COPY_TOWER,
              {.start = [&](const BatMsgCSStart& ask) { return may_climb(servers, ask); }, .over = over});
    on_command(servers, GM_OPTYPE_MAIN, [&](const CommandArguments& with) {
        if (get_copy_sky_data(with[2], with[0]))
            servers.push(JexTowerChallengeMsgAck{with[2], tower_of(servers, with[2]).floor = std::max(with[0], 0)});
    });
}
