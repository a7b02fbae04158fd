#pragma once

#include <string>
#include <vector>

#include "battle/sim/fighter.h"

/// A leader or an army that comes through the gate while the fight is under way.
struct BattleEntry {
    bool own = true;
    int32_t unit = 0, level = 1, command = 0, count = 1;
    int32_t formation = 0, layout = 0;  // layout 0 is the leader's, 1 and up the armies'
    int32_t onlookers = 0;              // the group whose place it takes
    bool revives = false;
    BattlePoint place;
    std::vector<std::pair<int32_t, double>> properties;
    std::vector<std::pair<std::string, std::string>> groups;
};
