#pragma once

#include <optional>
#include <span>

#include "engine/geometry.h"

/// Where on the screen a pointer leads to somebody whom the player can't see.
struct WayBack {
    Vec2 at;                     // the pointer's middle
    std::optional<float> angle;  // clockwise from the right, in degrees; none where he stands right in the middle
};

/// None while he is in sight: inside the window, and under none of the panels on it.
std::optional<WayBack> find_way_back(Size window, Size pointer, Vec2 somebody, std::span<const Rect> panels);
