#pragma once

#include "engine/widget.h"

enum class Side {
    Below,  // level with its left edge
    Above,  // in its middle
};

/// Where a small panel lies beside a node, on the other side where there is no room, and always whole on the screen:
/// its lower left corner in the layer's space.
Vec2 place_beside(const Node& node, Size panel, Side side, const Node& layer);

/// Shows a panel there, beside what the player has touched. A touch outside closes it; `swallow` keeps that touch from
/// what lies below. None without a root node.
Node* show_beside(const Node& node, Owned<Widget> panel, Side side = Side::Below, bool swallow = false);
