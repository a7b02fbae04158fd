#pragma once

#include <functional>
#include <span>

class StandIn;

/// What may become of a player's account while he looks at something else, and mostly without his doing.
struct Happening {
    const char* when;  // "on the next day"
    std::function<void(StandIn&)> happen;
};
std::span<const Happening> all_happenings();
