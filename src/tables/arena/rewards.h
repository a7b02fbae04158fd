#pragma once

#include <span>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

// What the arena, the score arena and the champion tournament pay, and the score arena's stages.

/// A line of the arena's ladder of rewards.
struct ArenaCsv {
    int32_t mRewardId = 0, mRank = 0;
    std::vector<ItemCount> mDailyReward, mReward;

    static constexpr std::string_view kFile = "tables/Config_Arena.csv";
    int32_t key() const { return mRewardId; }
    void read(const CsvRow& row);
    const std::vector<ItemCount>& getReward() const { return mReward; }
};

enum ArenaRewardType : int32_t { AREW_RANK = 1, AREW_STAGE = 2 };

/// Of the score arena: a reward by rank, or a stage, whose `mRank` is its number.
struct ArenaPointCsv {
    int32_t mRewardId = 0, mRewardType = 0, mRank = 0;
    std::string mRankName;
    int32_t mPReq = 0;  // the points at which a stage begins
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/Config_PointArena.csv";
    int32_t key() const { return mRewardId; }
    int32_t group() const { return mRewardType; }
    void read(const CsvRow& row);
    const std::vector<ItemCount>& getReward() const { return mReward; }
};

inline constexpr int32_t kChampionField = 64;  // contestants

struct CpCsvRwdRank {
    int32_t mConfigID = 0;
    int32_t mRankType = 0;   // 1: this server's tournament
    int32_t mRankRange = 0;  // the first rank that it pays
    std::vector<ItemCount> mRewardList;

    static constexpr std::string_view kFile = "tables/Champion_RewardRank.csv";
    int32_t key() const { return mConfigID; }
    int32_t group() const { return mRankType; }
    void read(const CsvRow& row);
};
const std::vector<const CpCsvRwdRank*>& get_cp_rwd_rank(int32_t kind);

/// Ranks that get the same, both bounds included.
struct RankRange {
    std::string rankStr;  // "3", "4-10"
    int32_t minRank = 0, maxRank = 0;
    std::vector<ItemCount> mReward;
};
using RankRanges = std::vector<RankRange>;
/// One more, from the rank behind those before; the very first is a single rank.
void add_range_up_to(RankRanges& ranges, int32_t last, const std::vector<ItemCount>& reward);

// Each ladder reads its rows' ranks in its own way. The rows are in rising order.
/// Four single ranks; then a rank up to 10 ends its range, and a higher one is the first behind it.
RankRanges arena_ranges(std::span<const ArenaCsv* const> rows);
RankRanges score_arena_ranges(std::span<const ArenaPointCsv* const> rows);  // a rank ends its range
RankRanges champion_ranges(std::span<const CpCsvRwdRank* const> rows);      // a rank begins its range

RankRanges get_arenaN_stages_of();
RankRanges get_arenaRank_stages_of();
const RankRange* range_of_rank(const RankRanges& ranges, int32_t rank);  // the last that holds it, or none

std::vector<const ArenaPointCsv*> get_score_stages_of();    // the lowest first
const ArenaPointCsv* get_arena_stage_of(int32_t position);  // from 1; none beyond the last
const ArenaPointCsv* get_stage_by_point(int64_t points);    // none only where the table has no stages

/// Stages form seven tiers: four of three stages, two of five, and an open one.
struct ScoreStage {
    int32_t tier = 1, level = 1;
    bool operator==(const ScoreStage&) const = default;
};
ScoreStage tier_of_stage(int32_t stage);
ScoreStage get_score_stage(int64_t points);
