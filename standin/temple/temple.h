#pragma once

#include <cstdint>
#include <map>

class StandIn;

/// What the servers keep of the temple beside what other features read in the account.
struct TempleRecords {
    int32_t charges = 0;
    std::map<int32_t, int64_t> free_at;  // of the cells that cool, by position
    std::map<int64_t, int32_t> growth;   // of each unit, as far as it has given crystals for it
};

void answer_crystal(StandIn& servers);
