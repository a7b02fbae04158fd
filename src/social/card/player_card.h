#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "player/bag_hero.h"

/// Another player's card: who he is, whom he fights with, and what can be done with him. It replaces an open one.
void createPlayerInfoView(int64_t player);

/// What a robot has in place of a formation on the server.
struct RobotTeam {
    double power = 0;
    std::vector<QvBagHERO> heroes;  // with their attributes worked out
};
/// Whoever knows the robots says so once; none for an unknown one.
void set_robot_teams(std::function<std::optional<RobotTeam>(int32_t robot)> find);
