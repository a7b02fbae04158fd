#pragma once

#include "base/event.h"
#include "base/hand_down.h"

/// Where something in the middle of the screen shall stay readable, it answers how far below the middle there is room
/// for toasts. Those that are already there follow when it raises the event.
inline constexpr HandDown<float()> ROOM_FOR_TOASTS;
inline constexpr EventKey<> MIDDLE_IS_TAKEN{"MIDDLE_IS_TAKEN"};
