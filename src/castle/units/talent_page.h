#pragma once

#include <cstdint>

#include "engine/node.h"

/// A building's tree of talents, with the points that are left and the way to get them all back. A touch on a talent
/// opens what it does and the button that raises it.
Owned<Node> make_talent_page(int32_t building);
