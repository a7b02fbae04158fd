#pragma once

#include <cstdint>

/// What the castle earns while the player does something else.
struct Idling {
    int64_t since = -1;      // below 0: nobody has asked yet
    int32_t fast_today = 0;  // fast idles taken
};
