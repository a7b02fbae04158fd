#include "instances/instances.h"

#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/new_day.h"
#include "instances/land_model.h"
#include "instances/windows.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "tables/instances/ids.h"
#include "tables/module_rules.h"

namespace {

/// Their red dots light before anybody has opened them.
void ask_for_copies() {
    land_model().forget_looks();
    if (get_modoule_openSt(SID_SKY)) JexSendMsgToS(JexGetSkyListMsg{get_role_id()});
    if (get_modoule_openSt(SID_TEST)) JexSendMsgToS(JexGetDailyTrialMsg{});
}

}  // namespace

void add_instances() {
    MainCtrl& hub = get_main_ctrl();
    hub.add(SID_SKY, [](const OpenRequest&) { open_sky_city(); });
    hub.add(SID_CHAL, [](const OpenRequest&) { open_daily_challenges(); });
    hub.add(SID_TEST, [](const OpenRequest&) { open_daily_trial(); });
    hub.add(SID_FIVE, [](const OpenRequest& request) { open_five_dragons(static_cast<int32_t>(request.subject)); });
    hear_in_world([](QvMsgNode& world) { land_model().hear(world); });
    on_game_world([](BaseNode& copies) {
        copies.listen(EVN_WORLD_READY, ask_for_copies);
        copies.listen(EVN_NEW_DAY, ask_for_copies);
    });
    add_instance_reds();
}
