#pragma once

#include <algorithm>
#include <vector>

#include "base/cells.h"
#include "tables/player_facts.h"

/// Whether the player has what this takes.
inline bool can_afford(const ItemCount& price) {
    return player_facts().get_my_unique_item(price.mCfgID) >= price.mCount;
}
/// The same for several things, each of which is named once.
inline bool can_afford(const std::vector<ItemCount>& price) {
    return std::ranges::all_of(price, [](const ItemCount& each) { return can_afford(each); });
}
