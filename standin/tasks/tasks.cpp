// Daily, weekly and main tasks, which go on as the player does things; and the rewards for stages.

#include <algorithm>

#include "protocol/task.h"
#include "standin/bag.h"
#include "standin/point_rewards.h"
#include "standin/resets.h"
#include "standin/tasks/task_book.h"
#include "tables/task.h"

void answer_journey(StandIn& servers);

namespace {

/// The tasks as the client has them; it hears of changes only to those that it has asked for.
struct TasksTold {
    std::map<int32_t, TaskItem> by_id;
};

TaskBook::Period& period_of(Account& account, TaskKind kind) {
    TaskBook& book = account.of<TaskBook>();
    return kind == TASK_DAILY_TYPE ? book.today : kind == TASK_WEEKLY_TYPE ? book.this_week : book.ever;
}

std::vector<TaskItem> tasks_of(StandIn& servers, TaskKind kind) {
    const TaskBook::Period& period = period_of(servers.account, kind);
    std::vector<TaskItem> all;
    const auto add = [&](int32_t id, int64_t wanted) {
        const bool taken = period.taken.contains(id);
        const int64_t progress = taken ? wanted : std::min(progress_of(servers, id, period.done), wanted);
        all.push_back({id, kind, progress, reward_state(progress >= wanted, taken)});
    };
    if (kind == TASK_MAIN_TYPE) {
        for (const TaskCsvMain& row : table_of<TaskCsvMain>().rows()) add(row.mMainID, row.mMainPara);
    }
    for (const commonTask& row : table_of<commonTask>().rows()) {
        if (row.mTaskKind == kind) add(row.mTaskID, row.mTaskPara);
    }
    return all;
}

std::vector<TaskItem> tell_tasks(StandIn& servers, TaskKind kind) {
    const std::vector<TaskItem> tasks = tasks_of(servers, kind);
    for (const TaskItem& task : tasks) servers.part<TasksTold>().by_id[task.mId] = task;
    return tasks;
}

void push_task_changes(StandIn& servers) {
    auto& told = servers.part<TasksTold>().by_id;
    if (told.empty()) return;
    JexMsgTaskDataMsgAck news;
    for (const TaskKind kind : {TASK_DAILY_TYPE, TASK_WEEKLY_TYPE, TASK_MAIN_TYPE}) {
        for (const TaskItem& task : tasks_of(servers, kind)) {
            const auto known = told.find(task.mId);
            if (known == told.end()) continue;
            if (known->second.mProgress == task.mProgress && known->second.mStatus == task.mStatus) continue;
            news.mTaskList.push_back(known->second = task);
        }
    }
    if (!news.mTaskList.empty()) servers.push(news);
}

int32_t activity_points(Account& account, TaskKind kind) {
    int32_t sum = 0;
    for (const int32_t id : period_of(account, kind).taken) {
        if (const commonTask* task = get_cTask_data(id)) sum += task->mTaskPoint;
    }
    return sum;
}

std::vector<PointBox> chests_of(Account& account, TaskKind kind) {
    std::vector<PointBox> all;
    for (const PointCsv* row : get_point_data_with_kind(kind)) {
        const bool taken = is_point_reward_taken(account, row->mRewardID);
        all.push_back({row->mRewardID, reward_state(activity_points(account, kind) >= row->mPointGet, taken)});
    }
    return all;
}

std::vector<TaskItem> milestones_of(const Account& account) {
    std::vector<TaskItem> all;
    for (const TaskCsvMainLevel& row : get_main_level_task_list()) {
        const bool taken = account.of<TaskBook>().milestones.contains(row.mMainID);
        all.push_back({row.mMainID, TASK_MAIN_TYPE, std::min(account.main_stage, row.mMainPara),
                       reward_state(account.main_stage >= row.mMainPara, taken)});
    }
    return all;
}

/// All of them, or none.
Refusal check_claims(const std::vector<TaskItem>& tasks, const std::vector<int32_t>& ids) {
    for (const int32_t id : ids) {
        const auto task = std::ranges::find(tasks, id, &TaskItem::mId);
        if (task == tasks.end() || std::ranges::count(ids, id) > 1) return REFUSED;
        if (task->mStatus != REWARD_READY) return task->mStatus == REWARD_TAKEN ? ALREADY_TAKEN : NOT_REACHED;
    }
    return ids.empty() ? REFUSED : GRANTED;
}

/// The rewards of a main task fly out of its row, so no window shows them.
JexMsgTaskRewardGetMsgAck claim_tasks(StandIn& servers, const JexMsgTaskRewardGetMsg& ask) {
    if (const Refusal why = check_claims(tasks_of(servers, ask.mType), ask.mTaskList)) return {why, ask.mType};
    const int32_t before = activity_points(servers.account, ask.mType);
    for (const int32_t id : ask.mTaskList) {
        period_of(servers.account, ask.mType).taken.insert(id);
        servers.part<TasksTold>().by_id.erase(id);  // the reply says it, and nothing more happens to it
        if (ask.mType != TASK_MAIN_TYPE) continue;
        for (const auto& [item, count] : get_mTask_data(id)->mReward) {
            change_item(servers, item, static_cast<int32_t>(count), TASK_TOUCHED);
        }
    }
    const int32_t gained = activity_points(servers.account, ask.mType) - before;
    did(servers, Deed::TaskClaimed, std::ssize(ask.mTaskList), ask.mType);
    if (gained > 0) did(servers, Deed::TaskPoints, gained, ask.mType);
    return {GRANTED, ask.mType, gained, ask.mTaskList};
}

JexMsgCommonTaskDataMsgAck tell_common_tasks(StandIn& servers) {
    return {.mDailyTime = daily_reset_in(),
            .mWeeklyTime = weekly_reset_in(),
            .mDailyPoint = activity_points(servers.account, TASK_DAILY_TYPE),
            .mWeeklyPoint = activity_points(servers.account, TASK_WEEKLY_TYPE),
            .mDailyPointList = chests_of(servers.account, TASK_DAILY_TYPE),
            .mWeeklyPointList = chests_of(servers.account, TASK_WEEKLY_TYPE),
            .mDailyTaskList = tell_tasks(servers, TASK_DAILY_TYPE),
            .mWeeklyTaskList = tell_tasks(servers, TASK_WEEKLY_TYPE)};
}

void begin_anew(StandIn& servers, TaskKind kind) {
    period_of(servers.account, kind) = {};
    renew_point_rewards(servers, kind);
}

/// Logins count by the day.
void note_deed(TaskBook& book, const Done& done) {
    if (done.deed == Deed::Login && book.today.done.of(Deed::Login) > 0) return;
    for (auto* period : {&book.today, &book.this_week, &book.ever}) period->done.add(done.deed, done.times, done.what);
}

/// He has played a little today, and has left the latest of some chains and the last two milestones for now.
void give_veteran_tasks(StandIn& servers) {
    TaskBook& book = servers.account.of<TaskBook>();
    for (const Done& done :
         {Done{Deed::HeroLevelled, 5}, {Deed::Draw, 1}, {Deed::StageFought, 1}, {Deed::StageWon, 1}}) {
        note_deed(book, done);
    }
    book.this_week.done.add(Deed::Login, 2);
    book.this_week.done.add(Deed::Draw, 9);
    book.this_week.done.add(Deed::StageWon, 11);
    book.this_week.done.add(Deed::ArenaFought, 7);
    book.ever.done.add(Deed::RuneForged, 7);
    const std::vector<TaskItem> tasks = tasks_of(servers, TASK_MAIN_TYPE);
    for (const TaskItem& task : tasks) {
        const auto next = std::ranges::find(tasks, task.mId + 1, &TaskItem::mId);
        const bool latest = next == tasks.end() || next->mStatus != REWARD_READY;
        const bool left = latest && get_mTask_data(task.mId)->mMainKind % 3 == 1;
        if (task.mStatus == REWARD_READY && !left) book.ever.taken.insert(task.mId);
    }
    for (const TaskCsvMainLevel& row : get_main_level_task_list()) {
        if (row.mMainPara <= servers.account.main_stage - 10) book.milestones.insert(row.mMainID);
    }
}

void answer_milestones(StandIn& servers) {
    servers.on([&](const JexMsgMainTaskMsg& ask) {
        const std::vector<TaskItem> all = milestones_of(servers.account);
        const auto first = std::clamp<int64_t>(ask.mStartIdx, 0, std::ssize(all));
        const auto end = std::min(first + std::clamp(ask.mCount, 0, kMostMilestones), std::ssize(all));
        return JexMsgMainTaskMsgAck{.mStartIdx = ask.mStartIdx,
                                    .mAllCount = static_cast<int32_t>(all.size()),
                                    .mTaskList = {all.begin() + first, all.begin() + end}};
    });
    servers.on([&](const JexMsgMainTaskGetMsg& ask) {
        if (const Refusal why = check_claims(milestones_of(servers.account), ask.mTaskList)) {
            return JexMsgMainTaskGetMsgAck{why};
        }
        std::vector<ItemCount> rewards;
        for (const int32_t id : ask.mTaskList) {
            servers.account.of<TaskBook>().milestones.insert(id);
            std::ranges::copy(get_main_level_task_data(id)->mReward, std::back_inserter(rewards));
        }
        give(servers, rewards, GETWAY_MAIN_STAGE);
        return JexMsgMainTaskGetMsgAck{GRANTED, ask.mTaskList};
    });
}

}  // namespace

void answer_tasks(StandIn& servers) {
    Account& account = servers.account;
    TaskBook& book = account.of<TaskBook>();

    servers.for_veteran([&] { give_veteran_tasks(servers); });
    on_deed(servers, [&](const Done& done) {
        note_deed(book, done);
        push_task_changes(servers);
    });
    on_tick(servers, [&] { push_task_changes(servers); });
    on_new_week(servers, [&] { begin_anew(servers, TASK_WEEKLY_TYPE); });
    on_new_day(servers, [&] {
        begin_anew(servers, TASK_DAILY_TYPE);
        note_deed(book, {Deed::Login});  // he is there
    });

    servers.on([&](const JexMsgCommonTaskDataMsg&) { return tell_common_tasks(servers); });
    servers.on([&](const JexMsgMainTaskDataMsg&) {
        return JexMsgMainTaskDataMsgAck{GRANTED, tell_tasks(servers, TASK_MAIN_TYPE)};
    });
    servers.on([&](const JexMsgTaskRewardGetMsg& ask) { return claim_tasks(servers, ask); });
    answer_milestones(servers);
    count_points(servers, PKIND_D, [&] { return activity_points(account, TASK_DAILY_TYPE); });
    count_points(servers, PKIND_W, [&] { return activity_points(account, TASK_WEEKLY_TYPE); });
    answer_journey(servers);
}
