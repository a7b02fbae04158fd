#pragma once

#include <vector>

#include "engine/node.h"
#include "player/things.h"

/// What is in a chest: its things in a small panel beside it, until the next touch. A touch on a thing opens its card.
Node* show_things_beside(const Node& node, const std::vector<ItemDT>& things);
