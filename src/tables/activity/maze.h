#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// A cell of the desert maze. The board takes them in the file's order.
struct ActCsvMazeTask {
    int32_t mTaskID = 0, mActID = 0, mIdx = 0, mTaskType = 0;
    std::vector<int32_t> mTaskParam;
    std::vector<ItemCount> mReward;
    std::string mTaskName, mTaskDesc;

    static constexpr std::string_view kFile = "tables/Config_MatrixReward.csv";
    int32_t key() const { return mTaskID; }
    int32_t group() const { return mActID; }
    bool valid() const { return mTaskID > 0; }
    void read(const CsvRow& row);

    static constexpr int32_t kSpending = 51;  // a type whose numbers are a kind, an item and how many
    int32_t target() const { return number_at(mTaskParam, mTaskType == kSpending ? 2 : 0); }
};
const std::vector<const ActCsvMazeTask*>& get_act_maze_task_cfg(int32_t activity);

struct ActCsvMazeBox {
    int32_t mBoxID = 0, mActID = 0;
    std::vector<int32_t> mIds;  // the tasks that it needs
    std::vector<ItemCount> mReward;
    std::string mBoxName, mBoxDesc;

    static constexpr std::string_view kFile = "tables/Config_MatrixBox.csv";
    int32_t key() const { return mBoxID; }
    bool valid() const { return mBoxID > 0; }
    void read(const CsvRow& row);
};
const ActCsvMazeBox* get_act_maze_box(int32_t chest);
