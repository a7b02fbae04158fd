#pragma once

#include "relic_run/run_screen.h"

/// The cards that a battle has won, of which the player takes one. He may put it off: the offer then waits in a chest
/// on the map. `chosen` is called only after a choice. False, and nothing opens, where no offer waits.
bool create_yj_choice_card(RunScreen& screen, std::function<void()> chosen = {});
