#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/picture.h"

/// A circle on its way: one step of the missile.
struct Motion {
    Vec2 start, direction;  // of length 1
    float step = 0, radius = 0;

    Vec2 after(float way) const { return start + direction * way; }
};

/// Where a step ends, and how it goes on from there.
struct StepResult {
    Vec2 mpos, mdir;
    std::optional<int32_t> mobj;  // the element that was struck
};

/// A round element.
struct JxSphereObj {
    Vec2 centre;
    float m_fRadius = 0;
    bool m_bGOD = false;  // nothing can hit it

    std::optional<StepResult> is_hit_me(const Motion& motion) const;
};

using Colliders = std::map<int32_t, JxSphereObj>;  // by the elements' ids

/// The walls of the field. They are painted, each in its colour, so they may have any shape; where the picture says
/// nothing, a rectangle keeps the missile in.
class JxHitUtl {
public:
    JxHitUtl(Vec2 min, Vec2 max) : min_(min), max_(max) {}

    void add_hit_color(Color colour, Vec2 normal);  // which points into the field
    void attach_hit_image(Pixels picture, Vec2 lower_left = {});

    /// The way on from a point in a wall; none where it is free. A wall lets go of what already moves out of it.
    std::optional<Vec2> is_hit_color(Vec2 point, Vec2 direction) const;
    StepResult move_foreward(const Motion& motion, const Colliders& colliders = {}) const;

private:
    struct JxHitColor {
        Color lowest;
        Vec2 mNmls;
        bool is_in_mine(Color pixel) const;
    };

    std::optional<Color> getPixelColor(Vec2 point) const;
    std::optional<Vec2> normal_at(Vec2 point) const;
    Vec2 make_plane_normal(Vec2 outside) const;
    StepResult approach_wall(const Motion& motion) const;

    Vec2 min_, max_, picture_at_;
    Pixels picture_;
    std::vector<JxHitColor> colours_;
};

/// The bounce game's own walls, from the pixels of this picture.
inline constexpr auto kFieldWalls = "mygame/ziridiv/txires/wkhit.png";
JxHitUtl make_field_walls(Pixels painted);
