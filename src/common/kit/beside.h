#pragma once

#include "engine/widget.h"

enum class Side {
    Below,  // level with its left edge
    Above,  // in its middle
};

/// Shows a small panel beside what the player has touched, on the other side where there is no room, and always whole
/// on the screen. A touch outside closes it; `swallow` keeps that touch from what lies below. None without a root node.
Node* show_beside(const Node& node, Owned<Widget> panel, Side side = Side::Below, bool swallow = false);
