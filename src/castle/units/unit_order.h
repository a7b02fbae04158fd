#pragma once

#include <cstdint>
#include <vector>

#include "protocol/formation.h"

/// The cards of a list of leaders, armies or buildings, in the order in which they are shown.
struct UnitShelves {
    std::vector<int32_t> owned;   // those on the wall, then by level
    std::vector<int32_t> locked;  // those first that can be unlocked
};

/// `newcomer` has just been unlocked, and comes last of the owned ones.
UnitShelves sort_unit_cards(const std::vector<int32_t>& units, TeamMemberType group, int32_t newcomer = 0);
