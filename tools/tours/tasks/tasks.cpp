// Tasks, the rewards for stages, and the journey.

#include "player/change_bag.h"
#include "standin/server.h"
#include "tables/tasks/ids.h"
#include "tools/tours/tour.h"

namespace {

void open_tasks(std::string_view tab) {
    open_system(SID_TASK_ID);
    tap(tab);
}

void claim_daily_tasks() {
    open_tasks("tab_btn1");
    if (find("ListView_1/@领取")) tap("ListView_1/@领取");
    take_picture("tasks_daily_points_fly");
    pass(1.2);
    tap("chests/#3");
}

void begin_with_little() {
    stand_in().account.main_stage = 7;
    change_battle_bag().set_main_cur_wave(7, 0);
    open_tasks("tab_btn1");
    scroll_to("ListView_1/#8");
}

void open_journey() {
    tap("TaskAdven/Open");
    pass(0.2);
}

const bool task_visits[] = {
    tour.visit("tasks_daily", [] { open_tasks("tab_btn1"); }),
    tour.visit("tasks_weekly", [] { open_tasks("tab_btn2"); }),
    tour.visit("tasks_main", [] { open_tasks("tab_btn3"); }),
    tour.visit("tasks_daily_chest", claim_daily_tasks),
    tour.visit_as_newcomer("tasks_locked", begin_with_little),
    tour.visit("tasks_milestones", [] { tap("mainTaskBtn"); }),
    tour.visit("tasks_journey_bar", [] {}),
    tour.visit("tasks_journey", open_journey),
    tour.visit("tasks_journey_locked",
               [] {
                   open_journey();
                   tap("rightBtn");
               }),
    tour.visit("tasks_journey_past",
               [] {
                   open_journey();
                   for (int chapter = 0; chapter < 3; ++chapter) tap("leftBtn");
               }),
};

}  // namespace
