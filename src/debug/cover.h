#pragma once

#include "app/root_node.h"

/// The developers' panels cover the whole screen, above every view, tip and box, and below the wait for a broken line.
inline constexpr ShowOptions kDebugCover{.z = 1'000'000};
