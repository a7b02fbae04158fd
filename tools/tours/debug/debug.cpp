// The developers' panels.

#include "app/view.h"
#include "battle/world/world.h"
#include "debug/battle_panel.h"
#include "debug/debug_tools.h"
#include "debug/gm.h"
#include "debug/network_panel.h"
#include "device/settings.h"
#include "tools/tours/tour.h"

namespace {

void open_gm_panel() {
    LCSetUserCfgBool("DebugOn", true);
    create_GMView(GM_OPTYPE_HERO);
    LCSetUserCfgBool("DebugOn", false);
    pass(0.4);
    type("types/#0/input1/txtIn", "10101");
}

void open_battle_panel() {
    BattleWorld* world = CreateBattleWorld(BAT_KND_MAIN, "debug tour");
    show_view(Layer::Main, make_node<Node>())->hold(when_ended([world] { world->destroy_battle_world(); }));
    create_debug_layout(*world);
}

const bool debug_visits[] = {
    tour.visit("debug_gm", open_gm_panel),
    tour.visit("debug_battle", open_battle_panel),
    tour.visit("debug_roles",
               [] {
                   open_battle_panel();
                   tap("@角色");
                   tap("grid/rows/#2/cell_1");
               }),
    tour.visit("debug_network", create_debug_view),
    tour.visit("debug_reload",
               [] {
                   create_qvcsv_reload();
                   pass(0.5);
                   take_picture("debug_reload_under_way");
                   wait_until([] { return !sees("正在加载"); });
               }),
};

}  // namespace
