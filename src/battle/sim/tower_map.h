#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"
#include "battle/sim/fighter.h"

class BattleGround;

/// What can be at a point of a tower-defence map.
enum TowerPoint : int32_t {
    TDP_BORN = 1,  // monsters appear
    TDP_LEAD = 2,  // the leader appears
    TDP_KEYP = 3,  // something can be built
    TDP_BORM = 4,  // monsters that get here have escaped
};

/// A map of the tower defence:
///
///     {"picture": "batres/batmap/tower_td01.png",
///      "points": [{"Type": 1, "Name": "north", "x": 540, "y": 2500, "route": "road"}, …],
///      "routes": {"road": [[540, 2500], [300, 1800], [540, 200]]},
///      "ground": [[0, 0, 1080, 2694, 150], [240, 1500, 120, 900, 0]]}
///
/// `ground` paints boxes with what one can do there: up to 100 stand, from 150 only cross, from 200 not even that.
struct TowerMap {
    struct Point {
        int32_t type = 0;
        std::string name;
        BattlePoint at;
        int16_t route = -1;
    };
    struct Box {
        float x = 0, y = 0, w = 0, h = 0;
    };
    std::string picture;
    std::vector<Box> waters;  // where nobody can go
    std::vector<Point> points;
    std::vector<std::vector<BattlePoint>> routes;

    bool load(std::string_view file, BattleGround& ground);
    const Point* find(std::string_view name) const;
    const Point* near(BattlePoint at, float distance) const;
};
