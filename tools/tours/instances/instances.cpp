#include "standin/instances/instances.h"

#include "base/game_day.h"
#include "instances/windows.h"
#include "protocol/tower.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "tables/instances/ids.h"
#include "tables/instances/sky.h"
#include "tools/tours/tour.h"

namespace {

/// Then most towers are closed.
void pass_to_monday() {
    constexpr int32_t kDays = 7;
    pass_days(stand_in(), (kDays + 1 - get_week_day(now_seconds())) % kDays);
    pass(3);
}

void open_endless() { open_system(SID_SKY), tap("Panel_1"); }

const bool instance_visits[] = {
    tour.visit("sky_city", [] { open_system(SID_SKY); }),
    tour.visit("sky_floors", open_endless),
    tour.visit("sky_floors_far",
               [] {
                   on_enter_tower({GLORY, 6, 1}), pass(0.5), drag("Panel_tableView", Vec2{0, -900}), pass(2);
               }),
    tour.visit("sky_floor_box", [] { open_endless(), tap("selectTip"); }),
    tour.visit("sky_rewards", [] { open_endless(), tap("Button_reward"); }),
    tour.visit("sky_daily", [] { open_endless(), tap("Button_rewardDay"); }),
    tour.visit("challenges", [] { open_system(SID_CHAL); }),
    tour.visit("challenge", [] { open_system(SID_CHAL), tap("ListView_167/#1"); }),
    tour.visit("challenge_heroes", [] { open_system(SID_CHAL), tap("ListView_167/#0"), tap("btn_all"); }),
    tour.visit("trial", [] { open_system(SID_TEST); }),
    tour.visit("trial_paid",
               [] { stand_in().account.of<Instances>().trials[SID_TEST_20401].sweeps = 2, open_system(SID_TEST); }),
    tour.visit("dragon", [] { open_system(SID_FIVE), tap("Image_race"); }),
    tour.visit("dragon_next", [] { open_system(SID_FIVE), tap("Button_next"); }),
    tour.visit("dragon_ranks", [] { open_system(SID_FIVE), tap("Button_rank"); }),
    tour.visit("dragon_rewards", [] { open_system(SID_FIVE), tap("Button_reward"); }),
    tour.visit("sky_city_closed", [] { pass_to_monday(), open_system(SID_SKY); }),
};

}  // namespace
