#include "instances/instances.h"

#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "instances/land_model.h"
#include "instances/windows.h"
#include "tables/system_ids.h"

void add_instances() {
    MainCtrl& hub = get_main_ctrl();
    hub.add(SID_SKY, [](const OpenRequest&) { open_sky_city(); });
    hub.add(SID_CHAL, [](const OpenRequest&) { open_daily_challenges(); });
    hub.add(SID_TEST, [](const OpenRequest&) { open_daily_trial(); });
    hub.add(SID_FIVE, [](const OpenRequest& request) { open_five_dragons(static_cast<int32_t>(request.subject)); });
    hear_in_world([](QvMsgNode& world) { land_model().hear(world); });
    add_instance_reds();
}
