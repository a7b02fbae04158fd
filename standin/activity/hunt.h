#pragma once

#include <cstdint>
#include <map>
#include <vector>

class StandIn;

/// The player's round of the treasure hunt.
struct HuntRound {
    int32_t layer = 1;
    std::vector<int32_t> chosen;
    std::vector<int32_t> hidden;  // by cell: a treasure, or so many coins
    std::vector<int32_t> found;   // the same, 0 while it is covered, below 0 for a declined gate
    std::map<int32_t, int32_t> gifts;
};
HuntRound& hunt_round(StandIn& servers);
