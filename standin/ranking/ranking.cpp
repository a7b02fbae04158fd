// Who leads the rankings, and the milestones that they have opened for everybody.

#include "standin/ranking/ranking.h"

#include <algorithm>

#include "protocol/battle.h"
#include "standin/hero/rivals.h"
#include "standin/neighbours.h"
#include "standin/pages.h"
#include "standin/point_rewards.h"
#include "standin/refusals.h"
#include "standin/server.h"
#include "tables/power.h"
#include "tables/task.h"
#include "tables/unit.h"

namespace {

constexpr size_t kPlacesOnAPage = 20;
constexpr int32_t kEndlessTower = 20101;

struct MonumentBoard {
    int32_t type, points;  // the kind of points of its milestones
    int64_t best, least;
};
constexpr MonumentBoard kMonument[] = {
    {RANK_MAIN_STAGE, PKIND_LEVEL, 180, 24},      {RANK_HERO_GROWTH, PKIND_HEROATTR, 164'000, 21'000},
    {kEndlessTower, PKIND_ENDLESS, 76, 5},        {RANK_ARCHER, PKIND_GONGJIAN, 8'600, 700},
    {RANK_CASTLE, PKIND_CHENGBAO, 42'000, 3'800}, {RANK_ARMY, PKIND_YUANZHEN, 17'500, 900},
    {RANK_LEADER, PKIND_LINGJUN, 14'200, 650},    {RANK_BUILDING, PKIND_JIANZHU, 2'750, 120},
};

using Scorings = std::map<int32_t, Scoring>;

/// Who has the strongest hero of this kind; each entry names him.
Scoring hero_scoring(Account& account, int32_t unit) {
    const auto own = [&account, unit] {
        double best = 0;
        for (const HeroBagRecord& hero : account.heroes) {
            if (hero.mHeroId == unit)
                best = std::max<double>(best, power_of_base_hero(hero.mHeroLv, hero.mColor, get_unit_data(unit)));
        }
        return static_cast<int64_t>(best);
    };
    return {.own = own, .adjust = [&account, unit](RankItem& entry) {
                const UserHeroRecord hero = hero_of_neighbour(entry.id, unit);
                entry.args = {hero.mDbID};
                if (entry.id != account.role_id) entry.point = hero.mPower;
            }};
}

Scoring scoring_of(StandIn& servers, int32_t type) {
    const Scorings& all = servers.part<Scorings>();
    const auto found = all.find(type);
    if (found != all.end()) return found->second;
    if (type > RANK_HERO_OFFSET) return hero_scoring(servers.account, type - RANK_HERO_OFFSET);
    return {.own = [&servers] { return servers.account.power; },
            .adjust =
                [&servers](RankItem& entry) {
                    if (const auto* other = find_person(servers.account, entry.id)) entry.point = other->mPower;
                }};
}

int64_t levels_trained(const Account& account, TrainingType type) {
    int64_t levels = 0;
    if (const auto all = account.trained.find(type); all != account.trained.end()) {
        for (const TrainingEntity& one : all->second) levels += one.mLv;
    }
    return levels;
}

/// The servers know levels, not powers.
int64_t monument_score(const Account& account, int32_t type) {
    int64_t levels = 0;
    switch (type) {
        case RANK_MAIN_STAGE: return account.main_stage;
        case RANK_HERO_GROWTH:
            for (const HeroBagRecord& hero : account.heroes) levels += hero.mHeroLv;
            return 45 * levels;
        case RANK_ARCHER: return 90 * levels_trained(account, TrainingType::ARCHER);
        case RANK_CASTLE: return 520 * account.castle_level;
        case RANK_ARMY: return 35 * levels_trained(account, TrainingType::ARMY);
        case RANK_LEADER: return 30 * levels_trained(account, TrainingType::LEAD);
        case RANK_BUILDING:
            for (const auto& [unit, level] : account.buildings) levels += level;
            return 12 * levels;
        default: return 0;
    }
}

void send_ranking(StandIn& servers, const JexMsgRankDetailDataMsg& ask) {
    std::vector<RankItem> places = ranking_of(servers, ask.mType);
    if (ask.mCount > 0 && std::ssize(places) > ask.mCount) places.resize(static_cast<size_t>(ask.mCount));
    const int64_t own = scoring_of(servers, ask.mType).own();
    const int32_t rank = own_rank(servers, ask.mType);
    in_parts(places, kPlacesOnAPage, [&](std::vector<RankItem> some, ListPart part) {
        servers.push(JexMsgRankDetailDataMsgAck{0, ask.mType, std::move(some), own, rank, part});
    });
}

JexMsgRankRewardDataMsgAck milestones_of(StandIn& servers, const JexMsgRankRewardDataMsg& ask) {
    const auto board = std::ranges::find(kMonument, ask.mType, &MonumentBoard::type);
    if (board == std::end(kMonument)) return {.mRet = REFUSED};
    const std::vector<RankItem> places = ranking_of(servers, ask.mType);
    const auto& rows = get_point_data_with_kind(board->points);
    JexMsgRankRewardDataMsgAck page{0, ask.mType, ask.mStartIdx};
    for (int32_t i = std::max(ask.mStartIdx, 0); i < std::min<int64_t>(ask.mStartIdx + ask.mCount, std::ssize(rows));
         ++i) {
        const PointCsv& row = *rows[static_cast<size_t>(i)];
        if (places.front().point < row.mPointGet) break;
        const RankItem& some = places[static_cast<size_t>(i + 1) % 3];  // the leader needn't have been the first
        const RankItem& first = some.point >= row.mPointGet ? some : places.front();
        page.mRewardList.push_back(
            {row.mRewardID, is_point_reward_taken(servers.account, row.mRewardID), first.strNick, first.strIcon});
    }
    return page;
}

}  // namespace

void rank_by(StandIn& servers, int32_t type, Scoring scoring) { servers.part<Scorings>()[type] = std::move(scoring); }

std::vector<RankItem> ranking_of(StandIn& servers, int32_t type) {
    Account& account = servers.account;
    const Scoring scoring = scoring_of(servers, type);
    std::vector<RankItem> places;
    for (int32_t place = 0; place < kNeighbours; ++place) {
        // Within each eight, another one is ahead in every ranking.
        const auto who = static_cast<size_t>(place / 8 * 8 + (place + std::abs(type % 11) + type / 100 % 8) % 8);
        const FriendsInfoStruct& one = neighbours(account)[who];
        const int64_t score = scoring.best - (scoring.best - scoring.least) * place / (kNeighbours - 1);
        places.push_back({type, one.mUid, score, one.mStrNick, std::to_string(one.mIcon), one.mFrame});
    }
    if (const int64_t own = scoring.own(); own > 0) {
        places.push_back(
            {type, account.role_id, own, account.nick, std::to_string(account.icon), std::to_string(account.frame)});
    }
    if (scoring.adjust) std::ranges::for_each(places, scoring.adjust);
    std::ranges::stable_sort(places, std::greater(), &RankItem::point);
    return places;
}

int32_t own_rank(StandIn& servers, int32_t type) {
    const std::vector<RankItem> places = ranking_of(servers, type);
    const auto own = std::ranges::find(places, servers.account.role_id, &RankItem::id);
    return own == places.end() ? 0 : static_cast<int32_t>(own - places.begin()) + 1;
}

void answer_ranking(StandIn& servers) {
    for (const MonumentBoard& board : kMonument) {
        const auto own = [&servers, &board] { return monument_score(servers.account, board.type); };
        rank_by(servers, board.type, {own, board.best, board.least});
        count_points(servers, board.points,
                     [&servers, &board] { return ranking_of(servers, board.type).front().point; });
    }

    servers.on([&](const BatMsgCSRank& ask) { return BatMsgSCRank{0, ask.mRnkType, own_rank(servers, ask.mRnkType)}; });
    servers.on([&](const JexMsgRankDetailDataMsg& ask) { send_ranking(servers, ask); });
    servers.on([&](const JexMsgRankRewardDataMsg& ask) { return milestones_of(servers, ask); });
    servers.on([&](const JexMsgRankDataMsg&) {
        JexMsgRankDataMsgAck leaders;
        for (const MonumentBoard& board : kMonument)
            leaders.mRankItem.push_back(ranking_of(servers, board.type).front());
        return leaders;
    });
}
