#pragma once

#include <string_view>
#include <vector>

#include "base/cells.h"

/// What a pack holds. A group of one entry is a fixed reward; of a group with several the player chooses one.
using RewardGroups = std::vector<std::vector<ItemCount>>;
inline constexpr size_t kMostRewardGroups = 4;

/// From the columns that are named so with 1 to 4 behind; an empty one makes no group.
RewardGroups read_reward_groups(const CsvRow& row, std::string_view column, ShortEntry policy);

/// Of each group the entry with the item that stands at its place in `chosen`, or else its first one.
std::vector<ItemCount> pick_rewards(const RewardGroups& groups, const std::vector<int32_t>& chosen);
