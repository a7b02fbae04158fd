#pragma once

#include "relic_run/run_screen.h"

// The two boxes that belong to no room.

Owned<Node> make_yj_over_box();  // the run is cleared: how long until the next one
/// Revives a fallen castle, for free or for a ticket. `again`: see RunScreen::open.
void create_yj_life_back(RunScreen& screen, std::function<void()> again);
