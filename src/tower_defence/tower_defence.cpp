#include "tower_defence/tower_defence.h"

#include "common/hub/game_world.h"
#include "common/hub/tab_scene.h"
#include "tower_defence/tower_progress.h"

void add_tower_defence() {
    hear_in_world(hear_tower_messages);
    on_game_world([](BaseNode& towers) { towers.listen(LORD_TAB_SHOWN, [] { dispatcher_td_red_evn(true); }); });
}
