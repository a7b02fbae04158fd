#pragma once

#include "engine/node.h"

/// What a run can bring, rolling by from right to left. It stands still while the card of one of the things is open.
Owned<Node> make_prize_preview(Size window);
