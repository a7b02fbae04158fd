#include "game.h"

#include "activity/activity.h"
#include "app/screen_saver.h"
#include "arena/arena.h"
#include "bag/bag.h"
#include "battle/course/battles.h"
#include "battle/placement/placement.h"
#include "battle/wall/wall.h"
#include "castle/castle.h"
#include "common/popups/windows.h"
#include "conveyor/conveyor.h"
#include "debug/debug_tools.h"
#include "double_reward/double_reward.h"
#include "gifts/gifts.h"
#include "guild/guild.h"
#include "hall/world.h"
#include "hero/heroes.h"
#include "instances/instances.h"
#include "login/entry.h"
#include "mini_games/mini_games.h"
#include "profile/profile.h"
#include "purchase/purchase.h"
#include "ranking/ranking.h"
#include "relic_run/relic_run.h"
#include "shop/shops.h"
#include "social/social.h"
#include "tasks/tasks.h"
#include "tavern/tavern.h"
#include "temple/temple.h"
#include "territory/territory.h"
#include "tower_defence/tower_defence.h"

/// One list of what there is.
void add_features() {
    add_common_windows();
    add_hall();
    add_battles();
    add_debug();
    add_castle();
    add_heroes();
    add_wall_battle();
    add_placement_battle();
    add_purchase();
    add_shops();
    add_ranking();
    add_double_reward();
    add_mini_games();
    add_temple();
    add_bag();
    add_social();
    add_tavern();
    add_tasks();
    add_profile();
    add_gifts();
    add_arena();
    add_instances();
    add_tower_defence();
    add_relic_run();
    add_conveyor();
    add_territory();
    add_guild();
    add_activity();
}

void begin_game() {
    add_features();
    open_login();
    add_screen_saver();
}
