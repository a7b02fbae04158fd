#pragma once

#include <cstdint>
#include <map>

/// The pieces of the bag that would better the main team's heroes now or when they have grown, by kind: so many of each.
/// They aren't used up without the player's touch, and nobody counts on them.
std::map<int32_t, int64_t> gear_for_the_team();

/// What the whetstones and all other equipment of the bag are worth to make a piece stronger.
int64_t spare_strength_points();
