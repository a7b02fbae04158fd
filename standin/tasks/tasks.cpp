// Tasks, milestones and boxes for points. Some are done, some half way: a screen has something to show.

#include "protocol/point.h"
#include "protocol/task.h"
#include "standin/bag.h"
#include "standin/resets.h"
#include "tables/task.h"

namespace {

/// Rewards that can be taken once, by what they are for.
struct TasksTaken {
    std::set<int32_t> tasks, main_tasks, milestones, points;
};

void add(std::vector<ItemCount>& all, const std::vector<ItemCount>& more) {
    all.insert(all.end(), more.begin(), more.end());
}

/// Two of three tasks are done, the third is half way.
TaskItem task_item(int32_t id, TaskKind kind, int32_t wanted, bool taken) {
    const bool done = taken || id % 3 != 0;
    return {id, kind, done ? wanted : wanted / 2, taken ? REWARD_TAKEN : done ? REWARD_READY : REWARD_NOT_YET};
}

TaskItem milestone(const TaskCsvMainLevel& row, const Account& account) {
    const bool reached = account.main_stage >= row.mMainPara;
    const bool taken = account.of<TasksTaken>().milestones.contains(row.mMainID);
    return {row.mMainID, TASK_MAIN_TYPE, std::min(account.main_stage, row.mMainPara),
            taken     ? REWARD_TAKEN
            : reached ? REWARD_READY
                      : REWARD_NOT_YET};
}

int32_t points_of(const Account& account, int32_t kind) {
    int32_t sum = 0;
    for (const int32_t id : account.of<TasksTaken>().tasks) {
        const commonTask* task = get_cTask_data(id);
        if (task && task->mTaskKind == kind) sum += task->mTaskPoint;
    }
    return sum;
}

std::vector<PointBox> boxes(const Account& account, int32_t kind) {
    std::vector<PointBox> all;
    for (const PointCsv* row : get_point_data_with_kind(kind)) {
        const bool reached = points_of(account, kind) >= row->mPointGet;
        const bool taken = account.of<TasksTaken>().points.contains(row->mRewardID);
        all.push_back({row->mRewardID, taken ? REWARD_TAKEN : reached ? REWARD_READY : REWARD_NOT_YET});
    }
    return all;
}

std::vector<TaskItem> common_tasks(const Account& account, TaskKind kind) {
    std::vector<TaskItem> all;
    for (const commonTask& row : table_of<commonTask>().rows()) {
        if (row.mTaskKind != kind) continue;
        all.push_back(task_item(row.mTaskID, kind, row.mTaskPara, account.of<TasksTaken>().tasks.contains(row.mTaskID)));
    }
    return all;
}

/// Of each chain the first one whose reward the player hasn't taken.
std::vector<TaskItem> main_tasks(const Account& account) {
    std::vector<TaskItem> all;
    int32_t chain = 0;
    for (const TaskCsvMain& row : table_of<TaskCsvMain>().rows()) {
        if (row.mMainKind == chain || account.of<TasksTaken>().main_tasks.contains(row.mMainID)) continue;
        chain = row.mMainKind;
        all.push_back(task_item(row.mMainID, TASK_MAIN_TYPE, row.mMainPara, false));
    }
    return all;
}

void take_main_tasks(StandIn& servers, const std::vector<int32_t>& tasks) {
    std::vector<ItemCount> rewards;
    for (const int32_t id : tasks) {
        const TaskCsvMain* row = get_mTask_data(id);
        if (row && servers.account.of<TasksTaken>().main_tasks.insert(id).second) add(rewards, row->mReward);
    }
    give(servers, rewards, TASK_TOUCHED);
    servers.push(JexMsgTaskDataMsgAck{TASK_MAIN_TYPE, main_tasks(servers.account)});  // the next of each chain
}

}  // namespace

void answer_tasks(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexMsgCommonTaskDataMsg&) {
        return JexMsgCommonTaskDataMsgAck{.mDailyTime = daily_reset_in(),
                                          .mWeeklyTime = weekly_reset_in(),
                                          .mDailyPoint = points_of(account, PKIND_D),
                                          .mWeeklyPoint = points_of(account, PKIND_W),
                                          .mDailyPointList = boxes(account, PKIND_D),
                                          .mWeeklyPointList = boxes(account, PKIND_W),
                                          .mDailyTaskList = common_tasks(account, TASK_DAILY_TYPE),
                                          .mWeeklyTaskList = common_tasks(account, TASK_WEEKLY_TYPE)};
    });
    servers.on([&](const JexMsgMainTaskDataMsg&) { return JexMsgMainTaskDataMsgAck{0, main_tasks(account)}; });
    servers.on([&](const JexMsgTaskRewardGetMsg& ask) {
        JexMsgTaskRewardGetMsgAck done{.mType = ask.mType, .mTaskList = ask.mTaskList};
        if (ask.mType == TASK_MAIN_TYPE) {
            take_main_tasks(servers, ask.mTaskList);
            return done;
        }
        const int32_t before = points_of(account, ask.mType);
        account.of<TasksTaken>().tasks.insert(ask.mTaskList.begin(), ask.mTaskList.end());
        done.mAddPoint = points_of(account, ask.mType) - before;
        return done;
    });
    servers.on([&](const JexMsgMainTaskMsg& ask) {
        const auto& rows = get_main_level_task_list();
        JexMsgMainTaskMsgAck page{.mStartIdx = ask.mStartIdx, .mAllCount = static_cast<int32_t>(rows.size())};
        for (int32_t i = std::max(ask.mStartIdx, 0); i < std::min(ask.mStartIdx + ask.mCount, page.mAllCount); ++i) {
            page.mTaskList.push_back(milestone(rows[static_cast<size_t>(i)], account));
        }
        return page;
    });
    servers.on([&](const JexMsgMainTaskGetMsg& ask) {
        std::vector<ItemCount> rewards;
        for (const int32_t id : ask.mTaskList) {
            const TaskCsvMainLevel* row = get_main_level_task_data(id);
            if (row && account.of<TasksTaken>().milestones.insert(id).second) add(rewards, row->mReward);
        }
        give(servers, rewards, TASK_TOUCHED);
        return JexMsgMainTaskGetMsgAck{0, ask.mTaskList};
    });

    servers.on([&](const JexPointSend& ask) {
        JexPointGet taken{ask.mPointKind, {}};
        for (const PointCsv* row : get_point_data_with_kind(ask.mPointKind)) {
            if (account.of<TasksTaken>().points.contains(row->mRewardID)) taken.mPointData.push_back({row->mRewardID});
        }
        return taken;
    });
    servers.on([&](const JexAwardSend& ask) {
        std::vector<ItemCount> rewards;
        for (const int32_t id : ask.mPointList) {
            const PointCsv* row = get_point_data(id);
            if (row && account.of<TasksTaken>().points.insert(id).second) add(rewards, row->mReward);
        }
        give(servers, rewards, POINT_OPT);
        return JexAwardGet{0, ask.mPointKind, ask.mPointList};
    });
}
