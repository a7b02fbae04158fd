#pragma once

#include <functional>

#include "base/event.h"
#include "engine/node.h"

class BattleCourse;
class BattleWorld;

// What developers have in a battle.

/// A strip of buttons for the scene to place: attributes, victory, leaving and, where asked for, ranges. None unless
/// `is_debug`.
Owned<Node> add_batscn_debug(BattleCourse& scene, bool with_ranges = false);
/// Opens everybody's attributes over the main layer, or closes them.
void on_click_props_btn(const BattleWorld* world);

/// The switches of a castle outside a fight, with a count of who is on its field.
struct MainBugScene {
    std::function<BattleWorld*()> world;
    std::function<void()> archers_switched;
};
Owned<Node> create_main_bug(MainBugScene scene);
/// Its button "调试": whoever has the panel of debug settings opens it for this world.
inline constexpr EventKey<BattleWorld*> EVN_DEBUG_LAYOUT{"DebugLayout"};

/// In debug mode the stored switches hold for the battle that starts.
void apply_debug_set();
