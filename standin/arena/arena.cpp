// The arena: opponents, tries and tickets, scores, and the challenges that the player leaves to the server.

#include "standin/arena/ladder.h"
#include "standin/bag.h"
#include "standin/battles.h"
#include "standin/deeds.h"
#include "standin/neighbours.h"
#include "standin/point_rewards.h"
#include "standin/purchase/vip.h"
#include "standin/ranking/ranking.h"
#include "standin/resets.h"
#include "standin/teams.h"
#include "tables/arena/ids.h"
#include "tables/constant.h"
#include "tables/task.h"

namespace {

constexpr int32_t kMostAttacksDue = 3;

NormalArena& arena_of(StandIn& servers) { return servers.account.of<NormalArena>(); }

int32_t arena_season_end() { return static_cast<int32_t>(now_seconds()) + weekly_reset_in(); }

/// Two neighbours and a robot. In place of neighbours whom the player can't hope to beat come more robots.
std::vector<ArenaUser> opponents_on_offer(StandIn& servers) {
    constexpr int32_t kHopeless = 3;  // times his own power
    const int32_t turn = arena_of(servers).offer;
    std::vector<int64_t> ids = neighbours_near(servers, BAT_KND_PvP1, turn, 2);
    std::erase_if(
        ids, [&](int64_t id) { return find_person(servers.account, id)->mPower > kHopeless * servers.account.power; });
    for (int32_t next = turn; next < turn + 4 && ids.size() < 3; ++next) {
        const int64_t robot = robot_near(servers.account, next);
        if (robot != 0 && std::ranges::count(ids, robot) == 0) ids.push_back(robot);
    }
    std::vector<ArenaUser> opponents;
    for (const int64_t id : ids) opponents.push_back(rival(servers, BAT_KND_PvP1, id));
    return opponents;
}

/// Beating somebody above brings more, and losing to him costs less.
BatANOverPVP move_scores(StandIn& servers, FoughtDuel duel) {
    Ladder& ladder = arena_of(servers).ladder;
    const int32_t his = rival(servers, BAT_KND_PvP1, duel.other).mWinPoint;
    const int32_t lead = std::clamp((his - ladder.score) / 10, -8, 8);
    const int32_t change = duel.won ? 20 + lead : -std::min(12 - lead, ladder.score);
    ladder.score += change;
    ladder.shifts[duel.other] -= change;
    duel.points = change;
    record_duel(servers.account, BAT_KND_PvP1, duel);
    return {0, {servers.account.role_id, ladder.score, change}, {duel.other, his - change, -change}};
}

bool can_challenge(StandIn& servers) {
    return arena_of(servers).free_tries > 0 || count_held(servers.account, ITEM_JJCOIN1) > 0;
}

/// A try is used only by a battle that comes to its end.
BatANOverPVP count_challenge(StandIn& servers, const FoughtDuel& duel, int32_t way) {
    NormalArena& arena = arena_of(servers);
    if (arena.free_tries > 0) {
        --arena.free_tries;
    } else {
        pay(servers, {{ITEM_JJCOIN1, 1}}, ARENA_TIMES_USED);
    }
    ++arena.this_week, ++arena.joined, ++arena.ladder.battles;
    did(servers, Deed::ArenaFought);
    if (duel.won) did(servers, Deed::ArenaWon);
    if (duel.won || way == ARENA_END) give(servers, {{ITEM_JJCOIN, duel.won ? 30 : 10}}, way);
    return move_scores(servers, duel);
}

ArenSCJump play_quick_challenge(StandIn& servers, const ArenCSJump& ask) {
    Account& account = servers.account;
    ArenSCJump reply{.mResult = 1, .mMyFormID = ask.mMyFormID, .mTgFormID = ask.mTgFormID, .mDstUid = ask.mDstUid};
    const auto own = team_of(account, BAT_KND_PvP1, ask.mMyFormID), other = team_of_neighbour(account, ask.mDstUid);
    if (!own || !other || !can_challenge(servers)) return reply;
    const int64_t battle = next_battle_number(account);
    const MatchOutcome duel = play_duel(with_his_gear(account, *own), *other, static_cast<uint64_t>(battle));
    keep_details(account, battle, duel.records, duel.foe_records);
    count_challenge(servers, {battle, ask.mDstUid, duel.won(), {}, now_seconds()}, GETWAY_ARENA_JUMP);
    reply.mResult = 0;
    reply.mWinRlt = duel.won();
    return reply;
}

JxMsgABuyItemRst sell_tickets(StandIn& servers, int32_t count) {
    if (count < 1 || count > get_const_value(ARENA_NLIMIT)) return {REFUSED};
    ItemCount price = get_const_price(ARENA_NBUY);
    price.mCount *= count;
    if (const Refusal why = take_price(servers, {price}, ARENA_TIMES_PAID)) return {why};
    change_item(servers, ITEM_JJCOIN1, count, ARENA_TIMES_PAID);
    return {0, count};
}

int64_t challenged_in(const BatMsgCSStart& start) {
    const auto* whom = std::get_if<QVBatArenaStartMsgArg>(&start.mStarArg);
    return whom ? whom->mTargetUid : 0;
}

void answer_challenges(StandIn& servers) {
    const auto start = [&](const BatMsgCSStart& ask) {
        if (!find_person(servers.account, challenged_in(ask))) return BATTLE_RET_CFGERR;
        return can_challenge(servers) ? BATTLE_RET_SUCCESS : BATTLE_RET_LIMIT;
    };
    const auto over = [&](const BatMsgCSStart& begun, const BatMsgCSOver& end) {
        const FoughtDuel duel{end.mBatUID, challenged_in(begun), end.mVictory == BATTLE_RESULT_WIN, {}, now_seconds()};
        servers.push(count_challenge(servers, duel, ARENA_END));
    };
    on_battle(servers, eBATTLE_COPY_PVP1, {.start = start, .over = over});
    servers.on([&](const ArenCSJump& ask) { return play_quick_challenge(servers, ask); });
    servers.on([&](const JxMsgBatAgainReq& ask) {
        const auto& records = ladder_of(servers.account, ask.mSysId).records;
        const auto record = std::ranges::find(records, ask.mBatId, &ArenaRecord::mBatId);
        if (record == records.end()) return JxMsgBatAgainRst{REFUSED};
        return JxMsgBatAgainRst{0, ask.mSysId, ask.mBatId, record->mTargetId};
    });
}

}  // namespace

void fight_attacks_due(StandIn& servers) {
    Account& account = servers.account;
    for (NormalArena& arena = arena_of(servers); arena.attacks_due > 0; --arena.attacks_due) {
        // The strongest, the weakest and somebody between take turns.
        const auto who = static_cast<size_t>(arena.attacks_due - 1) * (kNeighbours - 1) / (kMostAttacksDue - 1);
        const int64_t attacker = neighbours(account)[who].mUid, battle = next_battle_number(account);
        const MatchOutcome attack = play_duel(*team_of_neighbour(account, attacker), own_team(account, BAT_KND_PvP1),
                                              static_cast<uint64_t>(battle));
        keep_details(account, battle, attack.foe_records, attack.records);
        move_scores(servers, {battle, attacker, !attack.won(), {}, now_seconds() - arena.attacks_due * 2'700});
    }
}

void answer_normal_arena(StandIn& servers) {
    NormalArena& arena = arena_of(servers);

    servers.for_veteran([&] {
        arena.ladder.score = 1'280;
        arena.ladder.battles = arena.joined = 7;
        arena.this_week = 7;
        arena.attacks_due = kMostAttacksDue;
        servers.account.items[ITEM_JJCOIN1] = 12;
    });
    rank_ladder(servers, BAT_KND_PvP1, 1'780, 1'000);
    count_points(servers, PKIND_ARENA, [&] { return arena.this_week; });
    on_new_day(servers, [&] {
        arena.free_tries = NormalArena::kFreeTries + vip_privilege_of(servers.account, VIP_ARENA_TRIES);
        if (arena.ladder.battles > 0) arena.attacks_due = std::min(arena.attacks_due + 1, kMostAttacksDue);
    });
    on_new_week(servers, [&] {
        // Only for a week in which he came to fight: each challenge brings a new offer.
        if (arena.offer > 0) mail_rank_reward(servers, own_rank(servers, BAT_KND_PvP1), get_arenaN_stages_of());
        arena.this_week = arena.offer = 0;
        renew_point_rewards(servers, PKIND_ARENA);
    });

    servers.on([&](const JxMsgArenaReq&) {
        fight_attacks_due(servers);
        return JxMsgArenaRst{.mSessionId = 1,
                             .mSesEndTime = arena_season_end(),
                             .mPlayers = opponents_on_offer(servers),
                             .mWinPoint = arena.ladder.score,
                             .mDFreeNum = arena.free_tries,
                             .mWChalNum = arena.this_week,
                             .mJoinNum = arena.joined};
    });
    servers.on([&](const JxMsgABriefReq&) {
        fight_attacks_due(servers);
        return JxMsgABriefRst{0, arena_season_end(), own_rank(servers, BAT_KND_PvP1), arena.this_week,
                              arena.ladder.battles};
    });
    servers.on([&](const JxMsgAUserRefreshReq&) {
        ++arena.offer;
        return JxMsgAUserRefreshRst{0, opponents_on_offer(servers)};
    });
    servers.on([&](const JxMsgABuyItemReq& ask) { return sell_tickets(servers, ask.mItemNum); });
    answer_challenges(servers);
}
