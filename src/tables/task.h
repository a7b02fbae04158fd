#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// A daily or weekly task. Each one done brings activity points, and those open the chests.
struct commonTask {
    int32_t mTaskID = 0;
    int32_t mTaskKind = 0;  // 1 daily, 2 weekly: the same numbers as those of their points
    std::string mTaskScr;
    int32_t mTaskPara = 0;  // how often it wants to be done
    int32_t mTaskPoint = 0;
    int32_t mTaskLink = 0;  // the system where it is done

    static constexpr std::string_view kFile = "tables/Config_Task.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mTaskID; }
    void read(const CsvRow& row);
    ItemCount reward() const;  // its points, as a cell shows them
};

/// A task of the main line. Those of one kind form a chain.
struct TaskCsvMain {
    int32_t mMainID = 0;
    int32_t mMainKind = 0;
    int32_t mMainLv = 0;
    std::string mMainDes;
    int32_t mMainPara = 0;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/Config_Main.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mMainID; }
    void read(const CsvRow& row);
};

/// The reward for reaching a main stage (`mMainPara`); `mMainLv` is its place in the list, from 1.
struct TaskCsvMainLevel : TaskCsvMain {
    static constexpr std::string_view kFile = "tables/Config_Main1.csv";
};

inline const commonTask* get_cTask_data(int32_t task) { return table_of<commonTask>().find(task); }
inline const TaskCsvMain* get_mTask_data(int32_t task) { return table_of<TaskCsvMain>().find(task); }
inline const TaskCsvMainLevel* get_main_level_task_data(int32_t id) { return table_of<TaskCsvMainLevel>().find(id); }
inline const std::vector<TaskCsvMainLevel>& get_main_level_task_list() { return table_of<TaskCsvMainLevel>().rows(); }

enum PointKind : int32_t {
    PKIND_D = 1,        // daily activity
    PKIND_W = 2,        // weekly activity
    PKIND_T = 3,        // heroes in the collection
    PKIND_LEVEL = 4,    // rankings: main stages,
    PKIND_ENDLESS = 5,  // and the endless tower
    PKIND_ARENA = 10,   // fights in the arena this week
    PKIND_BUILD = 11,
    PKIND_GAME = 11,      // + type of mini-game, 1 to 6
    PKIND_HEROATTR = 18,  // rankings again: heroes,
    PKIND_GONGJIAN = 19,  // archers,
    PKIND_CHENGBAO = 20,  // castle,
    PKIND_YUANZHEN = 21,  // expedition army,
    PKIND_LINGJUN = 22,   // leaders
    PKIND_JIANZHU = 23,   // and buildings
};

/// A reward that opens when the player's points of a kind reach a threshold; thresholds rise within a kind.
struct PointCsv {
    int32_t mRewardID = 0;
    int32_t mPointKind = 0;
    int64_t mPointGet = 0;
    std::vector<ItemCount> mReward;
    std::string mTitles;

    static constexpr std::string_view kFile = "tables/Config_Point.csv";
    int32_t key() const { return mRewardID; }
    int32_t group() const { return mPointKind; }
    void read(const CsvRow& row);
};

inline const PointCsv* get_point_data(int32_t reward) { return table_of<PointCsv>().find(reward); }
inline const std::vector<const PointCsv*>& get_point_data_with_kind(int32_t kind) {
    return table_of<PointCsv>().group(kind);
}
/// The first threshold above a value, or none.
const PointCsv* get_next_get_point_cfg(int32_t kind, int64_t value);
/// The same, or the last one when all are reached.
const PointCsv* get_next_cfg_not_nil(int32_t kind, int64_t value);
/// What to show: the first reward reached but not claimed, else the next one ahead.
const PointCsv* get_cur_gift_cfg(int32_t kind, int64_t value, int32_t claimed);
