// The score arena: every hero who fights wins or loses points, and the player's score moves by their sum.

#include "standin/arena/ladder.h"
#include "standin/bag.h"
#include "standin/battles.h"
#include "standin/deeds.h"
#include "standin/neighbours.h"
#include "standin/ranking/ranking.h"
#include "standin/resets.h"

namespace {

constexpr int32_t kWeek = 7 * 24 * 3600;

/// The best of a side wins more, and loses nothing.
std::vector<HeroPoint> hero_changes(const std::vector<int32_t>& units, int32_t best, bool won) {
    std::vector<HeroPoint> changes;
    for (const int32_t unit : units) changes.push_back({unit, won ? (unit == best ? 10 : 5) : (unit == best ? 0 : -3)});
    return changes;
}

void settle_scored_duel(StandIn& servers, const QVBatScoreStartMsgArg& sides, const BatMsgCSOver& end) {
    ScoreArena& arena = servers.account.of<ScoreArena>();
    const bool won = end.mVictory == BATTLE_RESULT_WIN;
    const auto* told = std::get_if<QvBatSCNOverMsgArg>(&end.mOverArg);
    const QvBatSCNOverMsgArg best = told ? *told : QvBatSCNOverMsgArg{};
    ScoreSide own{servers.account.role_id, 0, hero_changes(sides.mMyHeroes, best.highCfgId, won)};
    ScoreSide other{sides.mTargetUid, 0, hero_changes(sides.mTargetHeroes, best.otherCfgId, !won)};
    other.mScore = std::max(rival(servers, BAT_SKND_PvP1, other.mUid).mWinPoint + other.mDelScore(), 0);
    arena.ladder.shifts[other.mUid] += other.mDelScore();

    Json::List changes;
    for (auto& [unit, change] : own.heros) {
        change = std::max(change, -arena.hero_points[unit]);
        arena.hero_points[unit] += change;
        changes.emplace_back(change);
    }
    own.mScore = arena.ladder.score += own.mDelScore();
    arena.high_score = std::max(arena.high_score, own.mScore);
    ++arena.ladder.battles;
    record_duel(servers.account, BAT_SKND_PvP1, {end.mBatUID, other.mUid, won, changes, now_seconds()});

    did(servers, Deed::ScoreArenaFought);
    if (won) did(servers, Deed::ScoreArenaWon);
    give(servers, {{ITEM_JJCOIN, won ? 20 : 5}}, ARENA_END);
    servers.push(JxMsgScoreOver{0, own, other});
}

JxMsgSCPVPRst score_arena_data(StandIn& servers) {
    const int32_t end = static_cast<int32_t>(now_seconds()) + weekly_reset_in();
    JxMsgSCPVPRst data{
        .mSessionId = 1, .mStartTime = end - kWeek, .mEndTime = end, .mRank = own_rank(servers, BAT_SKND_PvP1)};
    std::vector<RankItem> leaders = ranking_of(servers, BAT_SKND_PvP1);
    leaders.resize(3);
    for (const RankItem& one : leaders)
        data.mPlayers.push_back(
            {one.id, 0, one.strNick, one.strIcon, one.strFrame, 0, static_cast<int32_t>(one.point)});
    for (const auto [unit, points] : servers.account.of<ScoreArena>().hero_points)
        data.mHeroPoint.push_back({unit, points});
    std::ranges::stable_sort(data.mHeroPoint, std::greater(), &HeroPoint::mPoint);
    return data;
}

JxMsgSCAwardGotRst hand_out_stage_reward(StandIn& servers, int32_t reward) {
    ScoreArena& arena = servers.account.of<ScoreArena>();
    const ArenaPointCsv* stage = table_of<ArenaPointCsv>().find(reward);
    if (!stage || stage->mRewardType != AREW_STAGE) return {REFUSED};
    if (stage->mPReq > std::max(arena.high_score, arena.ladder.score)) return {NOT_REACHED};
    if (!arena.claimed.insert(reward).second) return {ALREADY_TAKEN};
    give(servers, stage->mReward, ARENA_POINT_GRADE);
    return {0, reward};
}

void give_veteran_points(Account& account) {
    ScoreArena& arena = account.of<ScoreArena>();
    for (int32_t points = 150; const auto& hero : own_team(account, BAT_SKND_PvP1).heroes) {
        if (hero.unit == 0) continue;
        arena.hero_points[hero.unit] += points;
        arena.ladder.score += std::exchange(points, points - 22);
    }
    arena.ladder.battles = 18;
    for (int32_t stage = 1; stage <= 4; ++stage) {
        if (const ArenaPointCsv* row = get_arena_stage_of(stage)) arena.claimed.insert(row->mRewardId);
    }
}

}  // namespace

void answer_score_arena(StandIn& servers) {
    ScoreArena& arena = servers.account.of<ScoreArena>();

    servers.for_veteran([&] { give_veteran_points(servers.account); });
    rank_ladder(servers, BAT_SKND_PvP1, 2'900, 30);
    on_new_week(servers, [&] {
        if (std::exchange(arena.matches, 0) > 0)
            mail_rank_reward(servers, own_rank(servers, BAT_SKND_PvP1), get_arenaRank_stages_of());
    });

    servers.on([&](const JxMsgSCPVPReq&) { return score_arena_data(servers); });
    servers.on([&](const JxMsgSCBriefReq&) {
        const JxMsgSCPVPRst data = score_arena_data(servers);
        return JxMsgSCBriefRst{0, data.mStartTime, data.mEndTime, data.mRank, arena.ladder.score, arena.ladder.battles};
    });
    servers.on([&](const JxMsgSCMacthReq&) {
        const int32_t turn = arena.matches++;
        const int64_t robot = turn % 3 == 1 ? robot_near(servers.account, turn) : 0;
        const int64_t opponent = robot ? robot : neighbours_near(servers, BAT_SKND_PvP1, turn, 1).front();
        return JxMsgSCMacthRst{0, rival(servers, BAT_SKND_PvP1, opponent)};
    });
    servers.on([&](const JxMsgSCARecordReq&) {
        return JxMsgSCARecordRst{0, {arena.claimed.begin(), arena.claimed.end()}, arena.high_score};
    });
    servers.on([&](const JxMsgSCAwardGotReq& ask) { return hand_out_stage_reward(servers, ask.mRewardId); });
    servers.on([&](const JxMacthScoreSendReq& report) {
        arena.team_score = report.mScore;
        return JxMacthScoreSendRst{};
    });

    const auto start = [&](const BatMsgCSStart& ask) {
        const auto* sides = std::get_if<QVBatScoreStartMsgArg>(&ask.mStarArg);
        return sides && find_person(servers.account, sides->mTargetUid) ? BATTLE_RET_SUCCESS : BATTLE_RET_CFGERR;
    };
    const auto over = [&](const BatMsgCSStart& begun, const BatMsgCSOver& end) {
        settle_scored_duel(servers, std::get<QVBatScoreStartMsgArg>(begun.mStarArg), end);
    };
    on_battle(servers, eBATTLE_COPY_PVP2, {.start = start, .over = over});
}
