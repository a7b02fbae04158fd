#include "activity/celebration/state.h"
#include "activity/celebration/windows.h"
#include "activity/hunt/state.h"
#include "activity/window/activity_window.h"
#include "common/hub/hub.h"
#include "gifts/welfare/welfare.h"
#include "standin/activity/celebration.h"
#include "standin/activity/hunt.h"
#include "standin/activity/rounds.h"
#include "standin/server.h"
#include "tables/activity/ids.h"
#include "tables/double_reward/ids.h"
#include "tables/gifts/ids.h"
#include "tools/tours/tour.h"

namespace {

void open_event(int32_t system, int32_t time_of = 0) {
    pass_to_event(stand_in(), time_of ? time_of : system);
    pass(3);
    get_main_ctrl().open_window(system);
    pass(0.6);
}

void open_celebration(int32_t system, int32_t period = 1) {
    pass_to_celebration(stand_in(), period, 3);
    pass(3);
    open_system(system);
}

void open_fought_trial() {
    pass_to_celebration(stand_in(), 1, 3);
    fight_trial(stand_in(), 41'500);
    open_celebration(ACT_TRIAL_ID);
}

void open_hunt() {
    pass_to_event(stand_in(), ACT_YJXB_ID);
    HuntRound& hunt = hunt_round(stand_in());
    hunt = {.gifts = hunt.gifts};
    open_event(ACT_YJXB_ID);
}

void search_layer() {
    open_hunt();
    treasure_hunt().choose({103002, 242001, 100002});
    tap("Button_start");
    pass(3);
    std::vector<int32_t>& hidden = hunt_round(stand_in()).hidden;
    hidden.assign(kHuntCells, 2);
    hidden[15] = 242001;
    for (const char* cover : {"sel_icon2", "sel_icon9", "sel_icon29", "sel_icon16"}) tap(cover), pass(0.6);
    close_rewards();
}

const bool activity_visits[] = {
    tour.visit("welfare_sign_in", [] { open_system(F_SIGN_ID); }),
    tour.visit("welfare_levels", [] { open_system(F_DJLB_ID); }),
    tour.visit("welfare_cards", [] { open_system(F_CARD_ID); }),
    tour.visit("welfare_cards_direct", [] { createFuLiMainView(F_CARD_ID, CardSale::Direct); }),
    tour.visit("welfare_privilege", [] { open_system(F_HYTQ_ID); }),
    tour.visit("welfare_first_recharge", [] { open_system(SID_SCHD); }),
    tour.visit("activity_seven_days",
               [] {
                   open_system(SID_ACT_7DAY);
                   take_picture("activity_seven_days_hero");
                   tap("item5/Label_day");
                   take_picture("activity_seven_days_outfit");
                   tap("item1/Label_day");
               }),
    tour.visit("activity_novice_list", createXShouMainView),
    tour.visit("activity_daily", [] { open_system(SID_ACT_DAILY); }),
    tour.visit("activity_double", [] { open_system(ACT_DOUBLE_ID1); }),
    tour.visit("activity_celebration", [] { open_celebration(SID_ACT_KFQD); }),
    tour.visit("activity_bounty", [] { open_celebration(ACT_BOUNTY_ID); }),
    tour.visit(
        "activity_pyramid", [] { open_celebration(ACT_PYRAMID_ID), tap("Button_get"); }, 2),
    tour.visit("activity_novice_packs", [] { open_celebration(G_XSLB_SYS_ID); }),
    tour.visit("activity_help", [] { open_celebration(ACT_HELP_ID); }),
    tour.visit("activity_trial_untried", [] { open_celebration(ACT_TRIAL_ID); }),
    tour.visit("activity_trial", open_fought_trial),
    tour.visit("activity_trial_gift", [] { open_fought_trial(), tap("Button_gift"); }),
    tour.visit("activity_trial_rewards", [] { open_fought_trial(), tap("Button_reward"); }),
    tour.visit("activity_trial_tasks", [] { open_fought_trial(), tap("Button_task"); }),
    tour.visit("activity_celebration_alone",
               [] { pass_to_celebration(stand_in(), 2, 1), pass(3), createKFQDMainView(); }),
    tour.visit("activity_timed", [] { open_event(SID_ACT_TIMED, ACT_YJXB_ID); }),
    tour.visit("activity_hunt_choice",
               [] { open_hunt(), take_picture("activity_hunt"), tap("icon_bg_1"), tap("ListView/#2/thing"); }),
    tour.visit("activity_hunt_search", search_layer),
    tour.visit("activity_hunt_ways", [] { open_hunt(), tap("Button_more"); }),
    tour.visit("activity_hunt_offer", [] { open_event(ACT_YJTH_ID, ACT_YJXB_ID); }),
    tour.visit(
        "activity_exchange",
        [] { open_event(ACT_RCDH_ID), take_picture("activity_exchange_list"), tap("ListView_1/#4/Button_get"); }),
    tour.visit("activity_shining", [] { open_event(ACT_EXCH_ID); }),
    tour.visit("activity_maze_task", [] { open_event(ACT_SMMZ_ID), take_picture("activity_maze"), tap("mask_1"); }),
};

}  // namespace
