#include "tables/activity/maze.h"

void ActCsvMazeTask::read(const CsvRow& row) {
    mTaskID = row.integer("TaskID");
    mActID = row.integer("OperateID");
    mIdx = row.integer("TaskLocation");
    mTaskType = row.integer("TaskType");
    mTaskParam = get_csv_num_arry(row, "TaskPara");
    mReward = get_csv_id_count_arry(row, "TaskReward", ShortEntry::Keep);
    mTaskName = row.text("TaskNam");
    mTaskDesc = row.text("TaskDescribe");
}

const std::vector<const ActCsvMazeTask*>& get_act_maze_task_cfg(int32_t activity) {
    return table_of<ActCsvMazeTask>().group(activity);
}

void ActCsvMazeBox::read(const CsvRow& row) {
    mBoxID = row.integer("ChestID");
    mActID = row.integer("OperateID");
    mIds = get_csv_num_arry(row, "TaskLocation");
    mReward = get_csv_id_count_arry(row, "BoxReward", ShortEntry::Keep);
    mBoxName = row.text("BoxNam");
    mBoxDesc = row.text("BoxDescribe");
}

const ActCsvMazeBox* get_act_maze_box(int32_t chest) { return table_of<ActCsvMazeBox>().find(chest); }
