#pragma once

#include <functional>
#include <vector>

#include "engine/node.h"

class JexNdCard;
class PathMarks;
class Skeleton;

/// What stands lower on the map is drawn later.
inline int map_z_of(Vec2 place) { return 10000 - static_cast<int>(place.y); }

/// The leader of the player's team on the map. He walks along a path with marks flowing ahead of him, or drops out of
/// the sky where it ends.
class Leader : public Node {
public:
    static constexpr Vec2 kStart{2300, 4300};
    static constexpr float kSpeed = 300;

    /// `moved`: with every step. `stopped`: he has arrived, or was stopped.
    Leader(Node& map, std::function<void()> moved, std::function<void()> stopped);

    bool walks() const { return !path_.empty(); }
    void walk(std::vector<Vec2> path);  // two places at least, the first where he stands
    void jump_to_target_pos(Vec2 place);
    void stop_move();

    void tick(double dt) override;

private:
    void head_for(size_t point);

    JexNdCard* figure_ = nullptr;
    PathMarks* marks_ = nullptr;
    Skeleton* beam_ = nullptr;
    std::vector<Vec2> path_;
    size_t mNxtPNT = 0;
    Vec2 mMovDir{0, -1};
    std::function<void()> moved_, stopped_;
};
