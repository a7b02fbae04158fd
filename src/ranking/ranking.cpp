#include "ranking/ranking.h"

#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "ranking/rank_ctrl.h"
#include "ranking/windows.h"
#include "tables/ranking/ids.h"

void add_ranking() {
    get_main_ctrl().add(SID_WZFB, [](const OpenRequest&) { createRankMainUI(); });
    add_ranking_reds();
    on_game_world([](BaseNode&) { get_rank_ctrl(); });  // hears the server from now on
}
