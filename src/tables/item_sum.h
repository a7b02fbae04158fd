#pragma once

#include <algorithm>
#include <vector>

#include "base/cells.h"

/// Each thing once, where it first stood, with all its counts added. What comes to nothing is left out.
inline std::vector<ItemCount> sum_up(const std::vector<ItemCount>& things) {
    std::vector<ItemCount> sums;
    for (const ItemCount& thing : things) {
        const auto sum = std::ranges::find(sums, thing.mCfgID, &ItemCount::mCfgID);
        if (sum != sums.end()) {
            sum->mCount += thing.mCount;
        } else if (thing.mCount > 0) {
            sums.push_back(thing);
        }
    }
    return sums;
}
