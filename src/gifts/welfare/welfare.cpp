#include "gifts/welfare/welfare.h"

#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "gifts/welfare/first_recharge.h"
#include "gifts/welfare/state.h"
#include "tables/gifts/ids.h"

void add_welfare() {
    get_main_ctrl().add(F_FULI_ID, [](const OpenRequest& request) {
        createFuLiMainView(request.system == F_FULI_ID ? 0 : request.system);
    });
    get_main_ctrl().add(SID_SCHD, [](const OpenRequest& request) { create_view_first_pay(request.page); });
    on_game_world([](BaseNode& world) { welfare().hear(world); });
    on_game_world(hear_first_recharge);
    add_welfare_reds();
}
