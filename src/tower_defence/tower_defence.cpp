#include "tower_defence/tower_defence.h"

#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/new_day.h"
#include "common/hub/red_rule.h"
#include "common/hub/tab_scene.h"
#include "net/packet_mgr.h"
#include "tables/battle_config.h"
#include "tables/tower_defence/ids.h"
#include "tower_defence/screens/entry.h"
#include "tower_defence/tower_progress.h"

namespace {

/// For the red dot. An open entry keeps its box as it was told.
void ask_for_new_box() {
    if (get_tower_data_mgr().has_full_star_level() && !is_td_entry_open())
        JexSendMsgToS(TdMsgCSFullStar{TD_OPT_SELECT});
}

}  // namespace

void add_tower_defence() {
    get_main_ctrl().add(BAT_KND_TOWERD, [](const OpenRequest&) { create_td_model_entry(); });
    add_red_rule({.id = RID_CSD_403001, .lit = td_red_can_join});
    hear_in_world(hear_tower_messages);
    on_game_world([](BaseNode& towers) {
        towers.listen(LORD_TAB_SHOWN, [] { dispatcher_td_red_evn(true); });
        towers.listen(EVN_NEW_DAY, ask_for_new_box);
    });
}
