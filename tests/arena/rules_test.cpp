#include <gtest/gtest.h>

#include "arena/champion/bracket.h"
#include "arena/ladder/records.h"
#include "tables/arena/rewards.h"

namespace {

template <class Row, class Rule>
std::string labels_of(std::initializer_list<int32_t> ranks, int32_t Row::*field, Rule rule) {
    std::vector<Row> rows(ranks.size());
    std::vector<const Row*> in_order;
    for (const int32_t rank : ranks) {
        rows[in_order.size()].*field = rank;
        in_order.push_back(&rows[in_order.size()]);
    }
    std::string labels;
    for (const RankRange& range : rule(in_order)) labels += range.rankStr + " ";
    return labels;
}

TEST(ArenaRules, EachLadderReadsItsRanksInItsOwnWay) {
    EXPECT_EQ(labels_of({1, 2, 3, 4, 5, 10, 20, 50, 100}, &ArenaCsv::mRank, arena_ranges),
              "1 2 3 4 5-5 6-10 11-19 20-49 50-99 ");
    EXPECT_EQ(labels_of({1, 3, 5, 7, 9}, &ArenaCsv::mRank, arena_ranges), "1 3 5 7 8-9 ");
    EXPECT_EQ(labels_of({3, 4, 10, 50}, &ArenaPointCsv::mRank, score_arena_ranges), "3 4 5-10 11-50 ");
    EXPECT_EQ(labels_of({1, 2, 3, 4, 11}, &CpCsvRwdRank::mRankRange, champion_ranges), "1 2 3 4-10 11-64 ");
}

TEST(ArenaRules, StagesFormSevenTiers) {
    const std::pair<int32_t, ScoreStage> cases[] = {{1, {1, 1}},  {5, {2, 2}},  {12, {4, 3}}, {17, {5, 5}},
                                                    {18, {6, 1}}, {23, {7, 1}}, {30, {7, 8}}};
    for (const auto& [stage, tier] : cases) EXPECT_EQ(tier_of_stage(stage), tier) << stage;
}

TEST(ArenaRules, ARecordKeepsAllBitsOfAnIdAndSumsUpHeroes) {
    constexpr int64_t kOwn = 9'007'199'254'740'993;
    const BattleSummary won({.jsonStr = R"({"winner": 9007199254740993, "point": {"9007199254740993": [5, 3, -2]}})"});
    EXPECT_TRUE(won.won_by(kOwn));
    EXPECT_FALSE(won.won_by(kOwn - 1));
    EXPECT_EQ(won.points_of(kOwn), 6);

    const BattleSummary broken({.jsonStr = "{\"winner\":"});
    EXPECT_FALSE(broken.won_by(kOwn) || broken.points_of(kOwn) || broken.time());
    EXPECT_EQ(broken.level_of(kOwn), 1);
}

TEST(ChampionRules, MatchesAreNumberedRoundByRound) {
    constexpr int32_t kFirst[] = {1, 1, 33, 49, 57, 61, 63}, kLast[] = {0, 32, 48, 56, 60, 62, 63};
    for (int32_t round = 0; round <= kChampionRounds; ++round) {
        EXPECT_EQ(getBeganIndex(round), kFirst[round]);
        EXPECT_EQ(getEndIndex(round), kLast[round]);
    }
    EXPECT_EQ(matches_of_group(3, false), (std::array{3, 11, 19, 27, 35, 43, 51}));
    EXPECT_EQ(matches_of_group(3, true), (std::array{57, 58, 59, 60, 61, 62, 63}));
}

TEST(ChampionRules, TimesAndShares) {
    const ChampionRules rules{.WAIT_TIME = 30, .GUESS_TIME = 10, .BATTLE_TIME = 20};
    EXPECT_EQ(rules.phase_end({.mMatchRate = 2, .mMatchState = ROUND_GUESS}), 70 * 60);
    EXPECT_EQ(rules.phase_end({.mMatchRate = 2, .mMatchState = ROUND_MATCHES}), 90 * 60);
    EXPECT_FALSE(rules.phase_end({.mMatchRate = 2, .mMatchState = ROUND_OVER}));
    EXPECT_EQ(champion_time_left(90'000) + champion_time_left(7'200) + champion_time_left(125),
              "1天1小时2小时00:02:05");
    for (const auto [a, b, share] : {std::array{0, 0, 50}, {0, 5, 0}, {3, 0, 100}, {1, 2, 33}})
        EXPECT_EQ(support_percent(a, b), share);
    EXPECT_EQ(coins_text(100) + " " + coins_text(12.5) + " " + coins_text(0), "100 12.5 0");
}

}  // namespace
