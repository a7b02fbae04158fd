#pragma once

#include <cstdint>

#include "base/event.h"

/// A leader, an army or a building has been unlocked: its card steps forward, with what it can do. Only its button
/// closes it.
void add_active_obj_layer(int32_t unit);

inline constexpr EventKey<int32_t> closeNewActiveLayer{"closeNewActiveLayer"};  // the player has seen this unit
