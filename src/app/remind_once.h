#pragma once

#include <string_view>

#include "player/popups.h"

/// Questions about a price that the player has ticked away, until the next start.
bool is_tip_skip(std::string_view key);
void set_tip_skip(std::string_view key, bool skip);  // by the box, when it is confirmed

/// The tick for such a box: `box.memory = create_skip_args("KEY_1001")`.
BoxMemory create_skip_args(std::string_view key);

/// Whether the hall of crystals has shown by itself how its next slot opens; it does so once a login.
bool& AUTO_OPEN_CRYSTAL_TIPS();
