#pragma once

#include "base/owner.h"

/// Whether a battle is on the screen. Its scenes say so; what would get in its way asks.
struct BattleRun {
    bool on = false;
};
inline void set_battle_run(bool running) { session().get<BattleRun>().on = running; }
inline bool is_battle_run() {
    const auto* run = session().find<BattleRun>();
    return run && run->on;
}
