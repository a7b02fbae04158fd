#pragma once

#include <cstdint>

#include "base/hand_down.h"

/// How many castles the player holds in the territory: some systems open by that.
inline constexpr HandDown<int32_t()> CASTLES_HELD;
