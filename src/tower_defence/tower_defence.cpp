#include "tower_defence/tower_defence.h"

#include "battle/course/result.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/questions.h"
#include "common/hub/red_rule.h"
#include "common/hub/tab_scene.h"
#include "protocol/tower_defence.h"
#include "tables/battle_config.h"
#include "tables/tower_defence/ids.h"
#include "tower_defence/screens/entry.h"
#include "tower_defence/tower_progress.h"

namespace {

/// Only a perfect level opens the daily box.
bool has_daily_box() { return get_tower_data_mgr().has_full_star_level(); }

}  // namespace

void add_tower_defence() {
    get_main_ctrl().add(BAT_KND_TOWERD, [](const OpenRequest&) { create_td_model_entry(); });
    add_red_rule({.id = RID_CSD_403001, .lit = td_red_can_join});
    hear_in_world(hear_tower_messages);
    on_game_world([](BaseNode& towers) { towers.listen(LORD_TAB_SHOWN, [] { dispatcher_td_red_evn(true); }); });
    keep_known(JexMsgTowerDefDataMsg{}, {.at_start = 0.22, .also_on = &VERDICT_MISSED});
    keep_known(TdMsgCSFullStar{TD_OPT_SELECT}, {.on_new_day = true, .only_if = has_daily_box});
}
