#include "protocol/maze.h"

#include "standin/activity/event_tasks.h"
#include "standin/activity/rounds.h"
#include "standin/bag.h"
#include "standin/tasks/task_book.h"
#include "tables/activity/ids.h"
#include "tables/activity/maze.h"

namespace {

struct MazeRound {
    EventTasks tasks;
    std::set<int32_t> chests;  // taken

    RewardState state_of(const ActCsvMazeBox& chest) const {
        const auto is_done = [this](int32_t task) { return tasks.is_done(task); };
        return reward_state(std::ranges::all_of(chest.mIds, is_done), chests.contains(chest.mBoxID));
    }
};

MazeRound& maze_round(StandIn& servers) {
    return servers.account.of<ByRound<MazeRound>>().in(start_of_round(ACT_SMMZ_ID), [&](MazeRound& fresh) {
        for (const ActCsvMazeTask* row : get_act_maze_task_cfg(ACT_SMMZ_ID)) {
            const int32_t item = row->mTaskType == ActCsvMazeTask::kSpending ? number_at(row->mTaskParam, 1) : 0;
            fresh.tasks.add({row->mTaskID, row->mTaskType, row->target(), item});
            if (!servers.account.newcomer && (row->mIdx <= 2 || row->mIdx % 5 == 0)) fresh.tasks.finish(row->mTaskID);
        }
    });
}

Refusal open_maze_box(StandIn& servers, int32_t number) {
    const ActCsvMazeBox* chest = get_act_maze_box(number);
    MazeRound& maze = maze_round(servers);
    if (const Refusal why = check_event_time(ACT_SMMZ_ID)) return why;
    if (!chest || maze.state_of(*chest) == REWARD_NOT_YET) return NOT_REACHED;
    if (!maze.chests.insert(number).second) return ALREADY_TAKEN;
    give(servers, chest->mReward, GETITEMWAY_79);
    return GRANTED;
}

}  // namespace

void answer_maze(StandIn& servers) {
    on_deed(servers, [&](const Done& done) {
        if (!event_runs(ACT_SMMZ_ID)) return;
        if (auto moved = maze_round(servers).tasks.count(done); !moved.empty())
            servers.push(JexMsgActMazeTaskNotifyMsgAck{ACT_SMMZ_ID, std::move(moved)});
    });
    servers.on([&](const JexMsgActMazeTaskDataMsg&) {
        const MazeRound& maze = maze_round(servers);
        JexMsgActMazeTaskDataMsgAck all{0, ACT_SMMZ_ID, maze.tasks.all()};
        for (const ActCsvMazeBox& chest : table_of<ActCsvMazeBox>().rows())
            all.mBoxList[chest.mBoxID] = maze.state_of(chest);
        return all;
    });
    servers.on([&](const JexMsgActMazeTaskGetMsg& ask) {
        const Refusal why = event_runs(ACT_SMMZ_ID) ? maze_round(servers).tasks.claim(ask.mTaskID) : EVENT_IS_OVER;
        if (why == GRANTED) give(servers, table_of<ActCsvMazeTask>().find(ask.mTaskID)->mReward, GETITEMWAY_78);
        return JexMsgActMazeTaskGetMsgAck{why, ACT_SMMZ_ID, ask.mTaskID};
    });
    servers.on([&](const JexMsgActMazeBoxGetMsg& ask) {
        return JexMsgActMazeBoxGetMsgAck{open_maze_box(servers, ask.mBoxID), ACT_SMMZ_ID, ask.mBoxID};
    });
}
