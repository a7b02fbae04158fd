#pragma once

#include "base/cells.h"
#include "player/things.h"

/// A price, a reward, as cells show it: with its number.
inline ItemDT as_thing(const ItemCount& item) { return {.mCfgID = item.mCfgID, .mCount = item.mCount}; }

inline std::vector<ItemDT> as_things(const std::vector<ItemCount>& items) {
    std::vector<ItemDT> things;
    for (const ItemCount& item : items) things.push_back(as_thing(item));
    return things;
}
