#pragma once

#include <set>

#include "tables/tower_defence/chapters.h"

/// What the servers know of the player's tower defence.
struct TowerDefence {
    TdStars stars;
    std::set<int32_t> prizes;  // the chapters' boxes that he has taken
    bool box_taken = false;    // today's
};
