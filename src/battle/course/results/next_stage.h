#pragma once

#include <functional>

#include "engine/node.h"

/// Counts five seconds down to the next stage. A touch goes on at once; its button and EVN_CLOSE_AUTO don't go on at
/// all. The host is told once, when it has gone.
Owned<Node> create_next_bat(std::function<void(bool go)> auto_continue_battle);
