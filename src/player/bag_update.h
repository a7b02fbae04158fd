#pragma once

#include "base/event.h"

/// The player holds more or less of some thing, whichever it is: whatever shows a price looks again.
inline constexpr EventKey<> BAG_UPDATE{"BAG_UPDATE"};
