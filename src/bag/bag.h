#pragma once

#include <cstdint>

/// The windows in which the player looks through his things: `open_window(SID_ITEM_BAG, TRELIC_BAG)`.
void add_bag();

enum BagKind : int32_t { TNORMAL_BAG = 1, TRELIC_BAG = 2, ILLU_BAG = 3 };
