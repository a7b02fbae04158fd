#pragma once

#include <cstdint>
#include <map>

/// By gift or by reward: how often the player has had it.
using BoughtCounts = std::map<int32_t, int32_t>;

inline int32_t times_bought(const BoughtCounts& counts, int32_t id) {
    const auto known = counts.find(id);
    return known == counts.end() ? 0 : known->second;
}
