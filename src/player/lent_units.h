#pragma once

#include <cstdint>
#include <functional>

#include "base/event.h"

/// While this is held, the units for which it says so don't count as lost in a formation, though the store lacks them.
Subscription lend_units(std::function<bool(int64_t unit)> is_lent);
