#include "instances/instances.h"

#include "battle/course/result.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/new_day.h"
#include "common/hub/questions.h"
#include "instances/land_model.h"
#include "instances/windows.h"
#include "tables/instances/ids.h"
#include "tables/module_rules.h"

namespace {

/// Their red dots light before anybody has opened them.
AskWhen when_open(int32_t system) {
    return {.in_hall = 0, .on_new_day = true, .also_on = &VERDICT_MISSED, .only_if = [system] {
                return get_modoule_openSt(system);
            }};
}

}  // namespace

void add_instances() {
    MainCtrl& hub = get_main_ctrl();
    hub.add(SID_SKY, [](const OpenRequest&) { open_sky_city(); });
    hub.add(SID_CHAL, [](const OpenRequest&) { open_daily_challenges(); });
    hub.add(SID_TEST, [](const OpenRequest&) { open_daily_trial(); });
    hub.add(SID_FIVE, [](const OpenRequest&) { open_five_dragons(); });
    hear_in_world([](QvMsgNode& world) { land_model().hear(world); });
    on_game_world([](BaseNode& copies) { copies.listen(EVN_NEW_DAY, [] { land_model().forget_looks(); }); });
    keep_known(JexGetSkyListMsg{}, when_open(SID_SKY));
    keep_known(JexGetDailyTrialMsg{}, when_open(SID_TEST));
    add_instance_reds();
}
