#pragma once

#include "engine/action.h"
#include "engine/node.h"

/// Flies in a curve, drawn towards `bend` on the way.
inline Action arc_to(double seconds, Vec2 from, Vec2 bend, Vec2 to) {
    return change(seconds, [=](Node& node, float t) {
        node.set_position(from * ((1 - t) * (1 - t)) + bend * (2 * t * (1 - t)) + to * (t * t));
    });
}
