#pragma once

#include <cmath>

#include "engine/geometry.h"
#include "tables/castle.h"

/// The measures of the field between two castles. It is as high as the screen, so a tall one has more room. Formations
/// hold places from the lower-left corner of the player's rectangle, and other players' clients read them mirrored.
struct PlacementGround {
    static constexpr Size kUnitBox{100, 120};  // of a hero, a leader or a soldier
    static constexpr Vec2 kFeet{50, 12};       // where a hero stands in it
    static constexpr float kMargin = 260;      // from the field's ends to the rectangles

    float height = kDesignSize.h;

    Rect get_place_rect() const { return {25, kMargin, kDesignSize.w - 50, 630 + (height - kDesignSize.h) / 2}; }
    float castle_y(bool own) const { return own ? kMargin - 50 : height - 100; }
    float move_y(bool own) const { return own ? kMargin - 15 : height - 155; }

    Vec2 xy_trans_to_world(Vec2 saved) const { return saved + corner(); }
    Vec2 xy_trans_to_local(Vec2 place) const {
        return {std::floor(place.x - corner().x), std::floor(place.y - corner().y)};
    }
    Vec2 xy_trans_to_top(Vec2 saved) const { return {saved.x + corner().x, height - kMargin - saved.y}; }
    /// Whether a saved place lies between the castles at all.
    bool holds(double x, double y) const {
        return x >= -corner().x && x <= kDesignSize.w - corner().x && y >= -50 && y <= height - 2 * kMargin;
    }

    /// Slots count from 1 to MAX_BUILD.
    Vec2 build_place(bool own, int32_t slot) const {
        constexpr Vec2 kOwn[MAX_BUILD] = {{100, 90}, {335, 165}, {755, 165}, {990, 90}};
        constexpr Vec2 kOther[MAX_BUILD] = {{100, -105}, {490, -95}, {600, -95}, {990, -105}};
        return own ? kOwn[slot - 1] : kOther[slot - 1] + Vec2{0, height};
    }
    /// Two rows of ten, five on each side of the gate. Archers count from 0.
    Vec2 archer_place(bool own, int32_t archer) const {
        constexpr float kLeft[] = {241, 660, 217, 687};
        const float back = archer < 10 ? 0 : 40;
        return {kLeft[archer / 5] + 47 * static_cast<float>(archer % 5), own ? 65 - back : height - 120 + back};
    }

private:
    Vec2 corner() const { return {get_place_rect().x, get_place_rect().y}; }
};
