#pragma once

#include <optional>
#include <span>

#include "engine/geometry.h"

/// Where on the screen a pointer leads to somebody whom the player can't see.
struct WayBack {
    Vec2 at;                     // the pointer's middle
    std::optional<float> angle;  // clockwise from the right, in degrees; none where he stands right in the middle
};

/// None while he is in sight: inside the window, and under none of the panels on it. The pointer gives way to panels,
/// and along the window's edge to places of the map where there is room beside them.
std::optional<WayBack> find_way_back(Size window, Size pointer, Vec2 somebody, std::span<const Rect> panels,
                                     std::span<const Rect> places = {});
