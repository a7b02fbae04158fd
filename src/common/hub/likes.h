#pragma once

#include <cstdint>

#include "base/hand_down.h"

/// How many likes the player can still give in the champion tournament today. Its gate on the territory's map has a
/// flag meanwhile, and asks again at LORD_PvP_RED.
inline constexpr HandDown<int32_t()> CHAMPION_LIKES_LEFT;
