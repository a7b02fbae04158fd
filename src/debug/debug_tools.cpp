/*
 * Opens the battle panel whenever the debug layout event arrives with a battle; one without is
 * ignored.
 */
#include "debug/debug_tools.h"

#include "battle/course/battle_debug.h"
#include "common/hub/game_world.h"
#include "debug/battle_panel.h"

void add_debug() {
    on_game_world([](BaseNode& debug) {
        debug.listen(EVN_DEBUG_LAYOUT, [](BattleWorld* const& world) {
            if (world) create_debug_layout(*world);
        });
    });
}
