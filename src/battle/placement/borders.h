#pragma once

#include <optional>

#include "engine/geometry.h"

// Where a point lies about a rectangle, and where to from there. A box of size `s` hangs on the point.

inline float right_of(const Rect& box) { return box.x + box.w; }
inline float top_of(const Rect& box) { return box.y + box.h; }

enum class Border { Inside, Left, LowerLeft, Bottom, LowerRight, Right, UpperRight, Top, UpperLeft };

/// Back inside; none where it is.
std::optional<Vec2> get_bbx_normal(Vec2 p, Size s, const Rect& room);
/// Along the border, for somebody who moves in `direction`.
std::optional<Vec2> get_bbx_nml(Vec2 direction, Vec2 p, Size s, const Rect& room);
/// Along the border for somebody whom `source` has pushed there; out of a corner.
std::optional<Vec2> get_fix_nml(Vec2 source, Vec2 p, Size s, const Rect& room);
/// Moves the point inside, and says where it was.
Border check_point_safe(Vec2& p, Size s, const Rect& room);
