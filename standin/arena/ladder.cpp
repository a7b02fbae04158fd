#include "standin/arena/ladder.h"

#include "standin/battle_details.h"
#include "standin/neighbours.h"
#include "standin/pages.h"
#include "standin/ranking/ranking.h"
#include "standin/server.h"
#include "standin/social/social.h"
#include "standin/teams.h"
#include "tables/battle_config.h"
#include "tables/robot/robot.h"

namespace {

constexpr size_t kRecordsKept = 50, kRecordsOnAPage = 8, kRivals = 9;
constexpr int32_t kSeasonLetter = 2;

void introduce_robots(Account& account) {
    for (const QvRobotDT& robot : get_all_robots()) {
        introduce(account, {.mUid = kRobotIds + robot.mRobotId,
                            .mUserLv = robot.mRobotLv,
                            .mPower = cal_robot_team_power(robot.mRobotId),
                            .mIcon = robot.mHeadId,
                            .mStrNick = robot.mRobotName,
                            .mFrame = std::to_string(robot.mFrameId),
                            .mRobotId = robot.mRobotId});
    }
}

void send_records(StandIn& servers, const JexMsgBatRecordReq& ask) {
    std::vector<ArenaRecord> records = ladder_of(servers.account, ask.mSysId).records;
    std::erase_if(records, [&](const ArenaRecord& record) { return record.mTime < ask.mTime; });
    records.erase(records.begin(), records.end() - std::clamp<long>(ask.recordNum, 0, std::ssize(records)));
    in_pages(records, kRecordsOnAPage, [&](std::vector<ArenaRecord> some, bool last) {
        servers.push(JexMsgBatRecordRst{0, ask.mSysId, std::move(some), last});
    });
}

Json damage_of(const std::vector<BattleRecord>& side) {
    double all = 0;
    for (const BattleRecord& unit : side) all += unit.damage();
    Json::List units;
    for (const BattleRecord& unit : side) {
        units.push_back(Json::Fields{{"mUnitID", unit.unit},
                                     {"mUnitLv", unit.level},
                                     {"mColor", unit.grade},
                                     {"mfPer", all > 0 ? std::round(10'000 * unit.damage() / all) : 0},
                                     {"mComDmg", std::round(unit.attack_damage)},
                                     {"mSklDmg", std::round(unit.skill_damage)},
                                     {"mAtkDmg", std::round(unit.siege_damage)}});
    }
    return units;
}

}  // namespace

Ladder& ladder_of(Account& account, int32_t arena) {
    return arena == BAT_SKND_PvP1 ? account.of<ScoreArena>().ladder : account.of<NormalArena>().ladder;
}

void rank_ladder(StandIn& servers, int32_t arena, int32_t best, int32_t least) {
    Ladder& ladder = ladder_of(servers.account, arena);
    rank_by(servers, arena,
            {.own = [&ladder] { return ladder.battles > 0 ? ladder.score : 0; },
             .best = best,
             .least = least,
             .adjust =
                 [&ladder](RankItem& entry) {
                     entry.point = std::max<int64_t>(entry.point + ladder.shifts[entry.id], 0);
                 }});
}

ArenaUser rival(StandIn& servers, int32_t arena, int64_t id) {
    const FriendsInfoStruct* card = find_person(servers.account, id);
    if (!card) return {};
    const std::vector<RankItem> ranking = ranking_of(servers, arena);
    const auto ranked = std::ranges::find(ranking, id, &RankItem::id);
    const int32_t score = ranked != ranking.end()
                              ? static_cast<int32_t>(ranked->point)
                              : std::max(ladder_of(servers.account, arena).score - 45 + card->mRobotId, 0);
    return {id, card->mRobotId, card->mStrNick, std::to_string(card->mIcon), card->mFrame, card->mPower, score};
}

std::vector<int64_t> neighbours_near(StandIn& servers, int32_t arena, int32_t turn, size_t count) {
    std::vector<RankItem> others = ranking_of(servers, arena);
    std::erase_if(others, [&](const RankItem& entry) { return entry.id == servers.account.role_id; });
    const int32_t score = ladder_of(servers.account, arena).score;
    std::ranges::stable_sort(others, {}, [score](const RankItem& entry) { return std::abs(entry.point - score); });
    std::vector<int64_t> near;
    for (size_t i = 0; i < count; ++i) near.push_back(others[(static_cast<size_t>(turn) * count + i) % kRivals].id);
    return near;
}

int64_t robot_near(const Account& account, int32_t turn) {
    const std::vector<QvRobotDT>& robots = get_all_robots();
    if (robots.empty()) return 0;
    const auto weaker = std::ranges::count_if(
        robots, [&](const QvRobotDT& one) { return cal_robot_team_power(one.mRobotId) <= account.power; });
    return kRobotIds + robots[static_cast<size_t>(std::max<long>(weaker - 1 - turn % 4, 0))].mRobotId;
}

BattleTeam own_team(const Account& account, int32_t arena) {
    const std::pair<int32_t, int32_t> choices[] = {{arena, TEAM_FOR_DEFEN}, {BAT_KND_MAIN, TEAM_FOR_ATACK}};
    for (const auto& [kind, purpose] : choices) {
        for (const QvTeamDT& formation : account.formations) {
            if (formation.mKindID != kind) continue;
            if (const auto team = team_of(account, kind, formation.mTeamID, purpose))
                return with_his_gear(account, *team);
        }
    }
    return {};
}

void record_duel(Account& account, int32_t arena, const FoughtDuel& duel) {
    const FriendsInfoStruct& other = *find_person(account, duel.other);
    const std::string own = std::to_string(account.role_id);
    const Json summary =
        Json::Fields{{"winner", duel.won ? account.role_id : duel.other},
                     {"point", Json::Fields{{own, duel.points}}},
                     {"level", Json::Fields{{own, account.level}, {std::to_string(duel.other), other.mUserLv}}},
                     {"time", duel.time}};
    std::vector<ArenaRecord>& records = ladder_of(account, arena).records;
    records.push_back({duel.battle, duel.other, other.mRobotId, static_cast<int32_t>(duel.time), summary.dump(), "",
                       other.mStrNick, std::to_string(other.mIcon), other.mFrame});
    if (records.size() > kRecordsKept) records.erase(records.begin());
}

void keep_details(const Account& account, int64_t battle, const std::vector<BattleRecord>& own,
                  const std::vector<BattleRecord>& other) {
    const Json detail = Json::Fields{{"myInfo", damage_of(own)}, {"otherInfo", damage_of(other)}};
    battle_details_of(account)->keep(std::to_string(battle), detail.dump());
}

void mail_rank_reward(StandIn& servers, int32_t rank, const RankRanges& ranges) {
    if (const RankRange* range = range_of_rank(ranges, rank))
        send_mail(servers, kSeasonLetter, {std::to_string(rank)}, range->mReward);
}

void answer_arena(StandIn& servers) {
    servers.for_veteran([&] { introduce_robots(servers.account); });
    servers.for_newcomer([&] { introduce_robots(servers.account); });
    servers.on([&](const JexMsgBatRecordReq& ask) { send_records(servers, ask); });
    answer_normal_arena(servers);
    answer_score_arena(servers);
    answer_tournament(servers);
}
