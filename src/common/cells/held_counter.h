#pragma once

#include <cstdint>

#include "base/numbers.h"

class Widget;

/// Has a "counter" of the kit show how many of an item the player holds, from now on. A touch describes the item.
void follow_held_item(Widget& counter, int32_t item, NumberStyle style = number_style(NUM_SHOW_TYPE4));
