#include "tasks/tasks.h"

#include "common/guide/guide.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/named_ends.h"
#include "common/hub/points.h"
#include "common/hub/questions.h"
#include "common/hub/red_rule.h"
#include "protocol/journey.h"
#include "protocol/task.h"
#include "tables/task.h"
#include "tables/tasks/ids.h"
#include "tasks/journey.h"
#include "tasks/milestones.h"
#include "tasks/task_view.h"

namespace {

void add_task_reds() {
    add_red_rule({.id = RID_TASK_104002, .lit = [] { return task_ctrl().has_claimable(TaskTab::Daily); }});
    add_red_rule({.id = RID_TASK_104003, .lit = [] { return task_ctrl().has_claimable(TaskTab::Weekly); }});
    add_red_rule({.id = RID_TASK_104004, .lit = [] { return task_ctrl().has_claimable(TaskTab::Main); }});
}

/// Nobody is led to a reward that he has.
void tell_guide_of_milestones(Node& world) {
    for (const int step : kFetchingSteps) {
        guide_target(world, step, [step] {
            const TaskCsvMainLevel* milestone = milestone_of_step(step);
            const bool taken = milestone && milestones().state_of(milestone->mMainID) == REWARD_TAKEN;
            return taken ? GuideAnswer::already() : GuideAnswer();
        });
    }
}

}  // namespace

void add_tasks() {
    get_main_ctrl().add(SID_TASK_ID, [](const OpenRequest&) { createTaskUI(); });
    for (const PointKind kind : {PKIND_D, PKIND_W}) {
        point_keepers()[kind] = {
            .state = [](int32_t chest) { return task_ctrl().getTaskPointData(chest); },
            .claim = [](const PointCsv& chest) { task_ctrl().sendPointRewardGetReq(chest.mPointKind); },
        };
    }
    add_task_reds();
    hear_in_world([](QvMsgNode& world) {
        task_ctrl().onNet(world);
        milestones().onNet(world);
        get_adventure_model().onNet(world);
    });
    on_game_world([](BaseNode& tasks) { tell_guide_of_milestones(tasks); });
    // Yesterday's chests would keep the dot lit.
    keep_known(JexMsgCommonTaskDataMsg{}, {.at_start = 0.30, .on_new_day = true});
    const auto next_reset = [] {
        const TaskCtrl& tasks = task_ctrl();
        return end_to_watch(
            {tasks.getTaskTime(TaskTab::Daily).value_or(0), tasks.getTaskTime(TaskTab::Weekly).value_or(0)});
    };
    ask_past_end(next_reset, [] { JexSendMsgToS(JexMsgCommonTaskDataMsg{}); });
    keep_known(JexMsgMainTaskDataMsg{}, {.at_start = 0.30});
    keep_known(AdvnMsgCSGet{}, {.in_hall = 0.20});
}
