#pragma once

#include <cstdint>

#include "base/hand_down.h"

/// A gift item that pays in steps, some of them every day: which are due, which are taken, and one button for all that
/// can be had now.
void openItemMulGiftView(int32_t item);
void closeItemMulGiftView();

/// Whether a step of this item can be taken now. Whoever answers says `update_red_dot(RID_BAG_10103)` when it changes.
inline constexpr HandDown<bool(int32_t item)> MUL_ITEM_RED_STATE;
