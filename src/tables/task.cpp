/*
 * Fills task and reward rows from CSV cells and picks which point reward a player sees. The
 * pickers take a kind's rows from get_point_data_with_kind, and reached_count turns the player's
 * value into an index into that list. The index is right only while thresholds rise in file order,
 * since nothing here sorts them.
 */
#include "tables/task.h"

#include <algorithm>

#include "tables/game_text.h"
#include "tables/load_table.h"

void commonTask::read(const CsvRow& row) {
    mTaskID = row.integer("TaskID");
    mTaskKind = row.integer("TaskKind");
    mTaskScr = row.text("TaskScr");
    mTaskPara = row.integer("TaskPara");
    mTaskPoint = row.integer("TaskPoint");
    mTaskLink = row.integer("Link");
}

// Every kind but weekly counts as daily; 20 points of kind 2 give {100021, 20}.
ItemCount commonTask::reward() const {
    constexpr int32_t kDailyPoints = 100020, kWeeklyPoints = 100021;
    return {mTaskKind == PKIND_W ? kWeeklyPoints : kDailyPoints, mTaskPoint};
}

void TaskCsvMain::read(const CsvRow& row) {
    mMainID = row.integer("MainID");
    mMainKind = row.integer("TaskType");
    mMainLv = row.integer("MainLv");
    mMainDes = row.text("MainDes");
    mMainPara = row.integer("MainPara");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
}

void PointCsv::read(const CsvRow& row) {
    mRewardID = row.integer("RewardID");
    mPointKind = row.integer("PointKind");
    mPointGet = row.big("PointGet");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
    const int32_t text = row.integer("TextID");
    mTitles = text > 0 ? get_text_info(text) : row.text("Titles");
}

namespace {

/// How many thresholds of a kind are reached, up to the first that isn't.
size_t reached_count(const std::vector<const PointCsv*>& rows, int64_t value) {
    // A threshold met exactly counts as reached: 50 against 20, 50 and 100 gives 2.
    const auto ahead = std::ranges::find_if(rows, [&](const PointCsv* row) { return row->mPointGet > value; });
    return static_cast<size_t>(ahead - rows.begin());
}

}  // namespace

const PointCsv* get_next_get_point_cfg(int32_t kind, int64_t value) {
    const auto& rows = get_point_data_with_kind(kind);
    const size_t reached = reached_count(rows, value);
    return reached < rows.size() ? rows[reached] : nullptr;
}

const PointCsv* get_next_cfg_not_nil(int32_t kind, int64_t value) {
    const auto& rows = get_point_data_with_kind(kind);
    // The empty check must come first, as size() - 1 would wrap round for an empty list.
    return rows.empty() ? nullptr : rows[std::min(reached_count(rows, value), rows.size() - 1)];
}

const PointCsv* get_cur_gift_cfg(int32_t kind, int64_t value, int32_t claimed) {
    const auto& rows = get_point_data_with_kind(kind);
    const auto taken = static_cast<size_t>(std::max(claimed, 0));
    // The number of claims serves as the index of the next unclaimed row, so claims must run from
    // the lowest threshold up. With 20, 50, 100 and value 60, one claim shows 50, two show 100.
    if (reached_count(rows, value) == taken || taken >= rows.size()) return get_next_cfg_not_nil(kind, value);
    return rows[taken];
}

template void load_table<commonTask>();
template void load_table<TaskCsvMain>();
template void load_table<TaskCsvMainLevel>();
template void load_table<PointCsv>();
