#pragma once

#include <vector>

#include "engine/widget.h"
#include "player/things.h"

/// Things in a small panel. A touch on one opens its card; `swallow` keeps the touch that closes it from the panel.
Owned<Widget> make_things_panel(const std::vector<ItemDT>& things, bool swallow = false);
/// What is in a chest: such a panel beside it, until the next touch.
Node* show_things_beside(const Node& node, const std::vector<ItemDT>& things);
