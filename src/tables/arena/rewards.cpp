/*
 * Turns the reward rows of three contests into ranges of ranks, and finds the score arena's stage
 * for a number of points. Rows are first brought into rising order where the table's own order
 * isn't relied on, because each range is worked out from a neighbouring row or range. The three
 * builders differ in whether a row's rank ends or begins its range. Stage lookups sort their rows
 * anew on each call, and a stage's number is then split into tier and level.
 */
#include "tables/arena/rewards.h"

#include <algorithm>
#include <ranges>

#include "tables/load_table.h"

namespace {

RankRange single_rank(int32_t rank, const std::vector<ItemCount>& reward) {
    return {std::to_string(rank), rank, rank, reward};
}

RankRange rank_span(int32_t first, int32_t last, const std::vector<ItemCount>& reward) {
    return {std::to_string(first) + "-" + std::to_string(last), first, last, reward};
}

std::vector<const ArenaPointCsv*> score_rows(ArenaRewardType type) {
    // This is a copy, so that sorting leaves the table's own group as it was. Rows of equal rank
    // keep the table's order.
    std::vector<const ArenaPointCsv*> rows = table_of<ArenaPointCsv>().group(type);
    std::ranges::stable_sort(rows, {}, &ArenaPointCsv::mRank);
    return rows;
}

const ArenaPointCsv* highest_stage_within(int64_t points) {
    const auto stages = get_score_stages_of();
    // Going down from the top, the first stage whose points are reached is the highest one. This
    // needs `mPReq` to rise with the rank. Points below every stage still give the lowest.
    for (const ArenaPointCsv* stage : stages | std::views::reverse) {
        if (stage->mPReq <= points) return stage;
    }
    return stages.empty() ? nullptr : stages.front();
}

}  // namespace

void ArenaCsv::read(const CsvRow& row) {
    mRewardId = row.integer("RewardId");
    mRank = row.integer("Rank");
    mDailyReward = get_csv_id_count_arry(row, "DailyReward", ShortEntry::Keep);
    mReward = get_csv_id_count_arry(row, "SeasonReward", ShortEntry::Keep);
}

void ArenaPointCsv::read(const CsvRow& row) {
    mRewardId = row.integer("RewardId");
    mRewardType = row.integer("RewardType");
    mRank = row.integer("Rank");
    mRankName = row.text("RankName");
    mPReq = row.integer("PointsRequire");
    mReward = get_csv_id_count_arry(row, "SeasonReward", ShortEntry::Keep);
}

void CpCsvRwdRank::read(const CsvRow& row) {
    mConfigID = row.integer("ConfigID");
    mRankType = row.integer("RankType");
    mRankRange = row.integer("RankRange");
    mRewardList = get_csv_id_count_arry(row, "Reward");
}

const std::vector<const CpCsvRwdRank*>& get_cp_rwd_rank(int32_t kind) { return table_of<CpCsvRwdRank>().group(kind); }

// Ranks 1, 2, 3, 4, 10, 20, 50 give "1" to "4", then "5-10", "11-19" and "20-49". The rows must be
// sorted, since each span starts from the rank of the row before.
RankRanges arena_ranges(std::span<const ArenaCsv* const> rows) {
    constexpr size_t kSingles = 4;
    constexpr int32_t kLastInclusive = 10;
    RankRanges ranges;
    for (size_t i = 0; i < rows.size(); ++i) {
        const int32_t rank = rows[i]->mRank;
        if (i < kSingles) {
            ranges.push_back(single_rank(rank, rows[i]->mReward));
            continue;
        }
        const int32_t before = rows[i - 1]->mRank;
        // A previous rank up to 10 was still paid by its own row, so this span starts one behind
        // it; a higher one was left out there and starts this span.
        ranges.push_back(rank_span(before <= kLastInclusive ? before + 1 : before,
                                   rank <= kLastInclusive ? rank : rank - 1, rows[i]->mReward));
    }
    return ranges;
}

void add_range_up_to(RankRanges& ranges, int32_t last, const std::vector<ItemCount>& reward) {
    // Ranks 1, 3, 10 give "1", "2-3", "4-10". With nothing before it, a first row of 5 becomes the
    // single rank "5", not "1-5".
    const int32_t first = ranges.empty() ? last : ranges.back().maxRank + 1;
    ranges.push_back(first == last ? single_rank(last, reward) : rank_span(first, last, reward));
}

RankRanges score_arena_ranges(std::span<const ArenaPointCsv* const> rows) {
    RankRanges ranges;
    for (const ArenaPointCsv* row : rows) add_range_up_to(ranges, row->mRank, row->mReward);
    return ranges;
}

RankRanges champion_ranges(std::span<const CpCsvRwdRank* const> rows) {
    RankRanges ranges;
    for (size_t i = 0; i < rows.size(); ++i) {
        const bool is_last = i + 1 == rows.size();
        // The range ends just before the next row's first rank, and the last one runs to the end
        // of the field: 1, 2, 3, 5 give "1", "2", "3-4", "5-64".
        const int32_t first = rows[i]->mRankRange, last = is_last ? kChampionField : rows[i + 1]->mRankRange - 1;
        const auto& reward = rows[i]->mRewardList;
        ranges.push_back(is_last || last > first ? rank_span(first, last, reward) : single_rank(first, reward));
    }
    return ranges;
}

RankRanges get_arenaN_stages_of() {
    std::vector<const ArenaCsv*> rows;
    for (const ArenaCsv& row : table_of<ArenaCsv>().rows()) rows.push_back(&row);
    // The file's order isn't relied on, as `arena_ranges` looks back at the row before.
    std::ranges::stable_sort(rows, {}, &ArenaCsv::mRank);
    return arena_ranges(rows);
}

RankRanges get_arenaRank_stages_of() { return score_arena_ranges(score_rows(AREW_RANK)); }

// The result points into `ranges`, so the caller must keep that list alive; a temporary list won't
// do.
const RankRange* range_of_rank(const RankRanges& ranges, int32_t rank) {
    for (const RankRange& range : ranges | std::views::reverse) {
        if (range.minRank <= rank && rank <= range.maxRank) return &range;
    }
    return nullptr;
}

std::vector<const ArenaPointCsv*> get_score_stages_of() { return score_rows(AREW_STAGE); }

const ArenaPointCsv* get_arena_stage_of(int32_t position) {
    const auto stages = get_score_stages_of();
    // `position` is a place in the sorted list, not a comparison with `mRank`.
    return position >= 1 && position <= std::ssize(stages) ? stages[static_cast<size_t>(position - 1)] : nullptr;
}

const ArenaPointCsv* get_stage_by_point(int64_t points) {
    // Zero points mean the first stage outright, whatever the stages require.
    return points == 0 ? get_arena_stage_of(1) : highest_stage_within(points);
}

ScoreStage tier_of_stage(int32_t stage) {
    constexpr int32_t kFirstStages[] = {1, 4, 7, 10, 13, 18, 23};
    // Counts the tiers whose first stage is reached. Stage 8 has passed 1, 4 and 7, so it is tier
    // 3, level 8 - 7 + 1 = 2; stage 30 is tier 7, level 8.
    const auto reached = std::ranges::upper_bound(kFirstStages, stage) - std::begin(kFirstStages);
    // A stage below 1 reaches no tier; without the lower bound the index would be -1.
    const auto tier = std::max(static_cast<int32_t>(reached), 1);
    return {tier, stage - kFirstStages[tier - 1] + 1};
}

ScoreStage get_score_stage(int64_t points) {
    const ArenaPointCsv* stage = highest_stage_within(points);
    return stage ? tier_of_stage(stage->mRank) : ScoreStage{};
}
