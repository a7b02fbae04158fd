#include "activity/maze/maze.h"

#include "activity/kit/news.h"
#include "app/on_message.h"
#include "app/timers.h"
#include "common/hub/calendar.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/red_rule.h"
#include "protocol/maze.h"
#include "tables/activity/ids.h"
#include "tables/reloadable.h"

namespace {

std::optional<DesertMaze>& known_maze() { return session().get<std::optional<DesertMaze>>(); }

/// Every answer has the dot asked anew, also a refusal.
template <class Reply, class Change>
void change_maze_by(Node& world, Change change) {
    on_message(world, [change](const Reply& reply) {
        bool counts = reply.mActID == ACT_SMMZ_ID;
        if constexpr (requires { reply.mRet; }) counts &= reply.mRet == 0;
        add_dirty_red(RID_ACT_602220);
        if (!counts) return;
        change(known_maze(), reply);
        tell_of_activity(ACT_SMMZ_ID);
    });
}

void hear_maze(BaseNode& world) {
    change_maze_by<JexMsgActMazeTaskDataMsgAck>(world, [](auto& maze, const auto& all) {
        maze = DesertMaze{TaskStates(all.mTaskList), all.mBoxList};
    });
    change_maze_by<JexMsgActMazeTaskGetMsgAck>(world, [](auto& maze, const auto& taken) {
        if (maze) maze->taskList.mark_taken(taken.mTaskID);
    });
    change_maze_by<JexMsgActMazeBoxGetMsgAck>(world, [](auto& maze, const auto& taken) {
        if (maze) maze->boxList[taken.mBoxID] = REWARD_TAKEN;
    });
    change_maze_by<JexMsgActMazeTaskNotifyMsgAck>(world, [](auto& maze, const auto& moved) {
        if (maze) maze->taskList.merge(moved.mTaskList);
        // A finished task may have filled a chest, of which no push tells.
        if (TaskStates(moved.mTaskList).any_ready()) sendActMazeTaskDataMsg();
    });
    keep_known(JexMsgActMazeTaskDataMsg{ACT_SMMZ_ID}, with_activities(0.1));
}

}  // namespace

RewardState DesertMaze::chest(int32_t number) const {
    return static_cast<RewardState>(entry_or_empty(boxList, number));
}

bool DesertMaze::anything_waits() const {
    return taskList.any_ready() ||
           std::ranges::any_of(boxList, [](const auto& box) { return box.second == REWARD_READY; });
}

const std::optional<DesertMaze>& getDesertMazeData() { return known_maze(); }

void sendActMazeTaskDataMsg() { JexSendMsgToS(JexMsgActMazeTaskDataMsg{ACT_SMMZ_ID}); }

void add_desert_maze() {
    get_main_ctrl().add(ACT_SMMZ_ID, [](const OpenRequest&) { createDesertMazeView(); });
    on_game_world(hear_maze);
    add_red_rule({.id = RID_ACT_602220,
                  .lit = [] { return is_in_its_time(ACT_SMMZ_ID) && known_maze() && known_maze()->anything_waits(); },
                  .built = RedBuilt::OnRefresh});
    refresh_reds_on(EVN_EVENT_TIMES, {RID_ACT_602220});
}
