#pragma once

#include <cstdint>
#include <map>

/// By gift or by reward: how often the player has had it.
using BoughtCounts = std::map<int32_t, int32_t>;
