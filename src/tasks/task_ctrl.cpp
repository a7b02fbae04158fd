#include "tasks/task_ctrl.h"

#include <algorithm>
#include <ranges>

#include "base/game_text.h"
#include "base/times.h"
#include "common/hub/city_windows.h"
#include "common/hub/hub.h"
#include "common/hub/named_ends.h"
#include "common/hub/red_rule.h"
#include "common/kit/request_button.h"
#include "net/message_node.h"
#include "player/battle_bag.h"
#include "protocol/point.h"
#include "tables/castle/ids.h"
#include "tables/instances/ids.h"
#include "tables/module_rules.h"
#include "tables/system.h"
#include "tables/task.h"
#include "tables/tasks/ids.h"

namespace {

constexpr TaskTab kTaskTabs[] = {TaskTab::Daily, TaskTab::Weekly, TaskTab::Main};

TaskCtrl::Tasks tasks_by_id(const std::vector<TaskItem>& list) {
    TaskCtrl::Tasks tasks;
    for (const TaskItem& task : list) tasks[task.mId] = task;
    return tasks;
}

void update_task_reds(std::initializer_list<int32_t> reds = {RID_TASK_104002, RID_TASK_104003, RID_TASK_104004}) {
    for (const int32_t red : reds) add_dirty_red(red);
}

std::vector<TaskItem> one_of_each_chain(const TaskCtrl::Tasks& tasks) {
    std::map<int32_t, TaskItem> picks;
    for (const auto& [id, task] : tasks) {
        const TaskCsvMain* row = get_mTask_data(id);
        if (!row) continue;
        TaskItem& pick = picks.try_emplace(row->mMainKind, task).first->second;
        if (pick.mStatus >= REWARD_TAKEN) pick = task;
    }
    std::vector<TaskItem> list;
    for (const auto& [chain, task] : picks) list.push_back(task);
    return list;
}

std::vector<int32_t> ready_tasks(TaskTab tab) {
    std::vector<int32_t> ready;
    for (const TaskItem& task : task_ctrl().getTaskDataList(tab)) {
        if (task.mStatus == REWARD_READY) ready.push_back(task.mId);
    }
    return ready;
}

/// The towers of the sky open together.
int32_t system_that_locks(const commonTask& task) {
    return task.mTaskLink >= SID_SKY_20101 && task.mTaskLink <= SID_SKY_20105 ? SID_SKY : task.mTaskLink;
}

}  // namespace

// From the server -----------------------------------------------------------------------------------------------------

void TaskCtrl::onNet(QvMsgNode& world) {
    world.on([this](const JexMsgCommonTaskDataMsgAck& lists) {
        if (lists.mRet == 0) setTaskData(lists);
    });
    world.on([this](const JexMsgMainTaskDataMsgAck& list) {
        if (list.mRet != 0) return;
        page(TaskTab::Main).tasks = tasks_by_id(list.mMainTaskList);
        events().raise(TASKS_LISTED, Task_Main);
        update_task_reds({RID_TASK_104004});
    });
    world.on([this](const JexMsgTaskRewardGetMsgAck& claimed) {
        if (claimed.mRet == 0) resetTaskData(claimed);
    });
    world.on([this](const JexMsgTaskDataMsgAck& news) { updateTaskData(news); });
    world.on([this](const JexAwardGet& claimed) {
        if (claimed.mRet == 0) setTaskPointData(claimed);
    });
}

TaskCtrl::Page* TaskCtrl::page_of(TaskKind kind) {
    const auto tab = std::ranges::find(kTaskTabs, kind, task_kind_of);
    return tab == std::end(kTaskTabs) ? nullptr : &page(*tab);
}

void TaskCtrl::setTaskData(const JexMsgCommonTaskDataMsgAck& lists) {
    const auto fill = [this](TaskTab tab, int32_t left, int32_t points, const auto& chests, const auto& tasks) {
        const int64_t before = getTaskTime(tab).value_or(0);
        page(tab) = {.tasks = tasks_by_id(tasks),
                     .points = points,
                     .reset = named_end(left, before <= get_local_time() ? before : 0)};
        for (const PointBox& chest : chests) page(tab).chests[chest.mId] = chest.mStatus;
    };
    fill(TaskTab::Daily, lists.mDailyTime, lists.mDailyPoint, lists.mDailyPointList, lists.mDailyTaskList);
    fill(TaskTab::Weekly, lists.mWeeklyTime, lists.mWeeklyPoint, lists.mWeeklyPointList, lists.mWeeklyTaskList);
    events().raise(TASKS_LISTED, Task_Commom);
    update_task_reds({RID_TASK_104002, RID_TASK_104003});
}

void TaskCtrl::resetTaskData(const JexMsgTaskRewardGetMsgAck& claimed) {
    const auto mark = [this](TaskTab tab, int32_t id) {
        if (const auto task = page(tab).tasks.find(id); task != page(tab).tasks.end())
            task->second.mStatus = REWARD_TAKEN;
    };
    if (claimed.mAddPoint > 0) addPointValue(claimed.mType, claimed.mAddPoint);
    for (const int32_t id : claimed.mTaskList) {
        if (claimed.mType == TASK_MAIN_TYPE) {  // they are claimed one by one
            mark(TaskTab::Main, id);
            break;
        }
        mark(TaskTab::Daily, id);
        mark(TaskTab::Weekly, id);
    }
    events().raise(TASKS_CLAIMED, claimed);
    update_task_reds();
}

void TaskCtrl::addPointValue(TaskKind kind, int32_t points) {
    Page* gainer = kind == TASK_MAIN_TYPE ? nullptr : page_of(kind);
    if (!gainer) return;
    gainer->points = static_cast<int32_t>(std::min<int64_t>(int64_t{gainer->points} + points, INT32_MAX));
    for (auto& [id, state] : gainer->chests) {
        const PointCsv* row = get_point_data(id);
        if (state == REWARD_NOT_YET && row && row->mPointGet <= gainer->points) state = REWARD_READY;
    }
}

void TaskCtrl::updateTaskData(const JexMsgTaskDataMsgAck& news) {
    for (const TaskItem& task : news.mTaskList) {
        if (Page* home = page_of(task.mType)) home->tasks[task.mId] = task;
    }
    update_task_reds();
}

void TaskCtrl::setTaskPointData(const JexAwardGet& claimed) {
    for (const int32_t id : claimed.mPointList) {
        const auto holder = std::ranges::find_if(pages_, [id](const Page& one) { return one.chests.contains(id); });
        if (holder != std::end(pages_)) holder->chests[id] = REWARD_TAKEN;
    }
    events().raise(TASK_CHESTS_CLAIMED);
    if (claimed.mPointKind == PKIND_D) update_task_reds({RID_TASK_104002});
    if (claimed.mPointKind == PKIND_W) update_task_reds({RID_TASK_104003});
}

// To the server -------------------------------------------------------------------------------------------------------

void TaskCtrl::sendPointRewardGetReq(int32_t point_kind) const {
    if (point_kind != PKIND_D && point_kind != PKIND_W) return;
    JexAwardSend claim{point_kind};
    for (const auto& [id, state] : page(static_cast<TaskTab>(point_kind)).chests) {
        if (state == REWARD_READY) claim.mPointList.push_back(id);
    }
    if (!claim.mPointList.empty()) JexSendMsgToS(claim);
}

// Questions -----------------------------------------------------------------------------------------------------------

std::vector<TaskItem> TaskCtrl::getTaskDataList(TaskTab tab) const {
    std::vector<TaskItem> list;
    if (tab == TaskTab::Main) {
        list = one_of_each_chain(getTaskList(tab));
    } else {
        for (const auto& [id, task] : getTaskList(tab)) list.push_back(task);
    }
    std::erase_if(list, [](const TaskItem& task) { return task.mId <= 0; });
    std::ranges::sort(list, {}, [](const TaskItem& task) {
        return std::tuple(task.mStatus != REWARD_READY, task.mStatus != REWARD_NOT_YET, task.mId);
    });
    return list;
}

std::optional<RewardState> TaskCtrl::getTaskState(int32_t task) const {
    for (const Page& one : pages_) {
        if (const auto found = one.tasks.find(task); found != one.tasks.end()) return found->second.mStatus;
    }
    return {};
}

std::optional<TaskItem> TaskCtrl::getNextMainTask(int32_t claimed) const {
    const TaskCsvMain* before = get_mTask_data(claimed);
    for (const auto& [id, task] : getTaskList(TaskTab::Main)) {
        const TaskCsvMain* row = get_mTask_data(id);
        const bool follows = before && row && row->mMainKind == before->mMainKind && id != claimed;
        if (follows && task.mStatus == REWARD_READY) return task;
    }
    return {};
}

bool TaskCtrl::has_claimable(TaskTab tab) const {
    const auto task_waits = [](const auto& one) { return one.second.mStatus == REWARD_READY; };
    const auto chest_waits = [](const auto& one) { return one.second == REWARD_READY; };
    return std::ranges::any_of(page(tab).tasks, task_waits) || std::ranges::any_of(page(tab).chests, chest_waits);
}

std::optional<int64_t> TaskCtrl::getTaskTime(TaskTab tab) const { return page(tab).reset; }

std::optional<RewardState> TaskCtrl::getTaskPointData(int32_t chest) const {
    for (const Page& one : pages_) {
        if (const auto found = one.chests.find(chest); found != one.chests.end()) return found->second;
    }
    return {};
}

// Rules of the window -------------------------------------------------------------------------------------------------

TaskRank rank_of_task(const TaskItem& task) {
    if (task.mStatus == REWARD_READY) return TaskRank::Claimable;
    if (task.mStatus != REWARD_NOT_YET) return TaskRank::Claimed;
    const commonTask* row = get_cTask_data(task.mId);
    if (!row) return TaskRank::Open;
    const int32_t system = system_that_locks(*row);
    const bool open = system == 0 || (get_system_cfg(system) && get_modoule_openSt(system));
    return open ? TaskRank::Open : TaskRank::Locked;
}

std::vector<TaskItem> tasks_in_row_order(TaskTab tab) {
    std::vector<TaskItem> tasks = task_ctrl().getTaskDataList(tab);
    std::ranges::sort(tasks, {}, [](const TaskItem& task) { return std::pair(rank_of_task(task), task.mId); });
    return tasks;
}

std::string task_lock_text(int32_t task) {
    const commonTask* row = get_cTask_data(task);
    const int32_t system = row ? system_that_locks(*row) : 0;
    if (const auto stage = module_opens_at(system, RULE_ID_12))
        return format_game_text(2143, "通关主线%d关后解锁", {*stage});
    if (const auto level = module_opens_at(system, RULE_ID_13))
        return format_game_text(2144, "等级达到%d级后解锁", {*level});
    return get_game_text(1258, "暂未解锁");
}

void claim_task(TaskTab tab, int32_t touched) {
    constexpr int32_t kClaimAllFrom = 30;  // stage
    const bool all = tab != TaskTab::Main && get_battle_bag().get_main_cur_wave() >= kClaimAllFrom;
    const std::vector<int32_t> tasks = all ? ready_tasks(tab) : std::vector{touched};
    if (tasks.empty() || (all && !begin_for_all(JexMsgTaskRewardGetMsg::kId))) return;
    JexSendMsgToS(JexMsgTaskRewardGetMsg{task_kind_of(tab), tasks});
}

std::string task_reset_text(int64_t left) {
    const int64_t hours = left / 3600, minutes = left % 3600 / 60, seconds = left % 60;
    if (hours > 24 || (hours == 24 && minutes > 0 && seconds > 0))
        return format_game_text(1056, "%d天后刷新", {hours / 24});
    return format_game_text(1057, "%02d:%02d:%02d后刷新", {hours, minutes, seconds});
}

void follow_task_link(int32_t system) {
    constexpr int32_t kRunes = SID_BUILD + int{BTAG_RUNE};
    // The institute opens on the castle; the open one turns to the runes.
    if (get_main_ctrl().onGoToMoudle(system) && system == kRunes) create_institute_view(BTAG_RUNE);
}
