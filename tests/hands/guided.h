#pragma once

#include <cstdint>
#include <functional>

class StandIn;

// Somebody who is shown around, for tests and for the tour.

namespace hands {

/// Before the hall: a newcomer whom this guide (its system) will lead. Those of later features find him at their stage,
/// with what he would have by then, and with all other guides behind him.
void await_guide(StandIn& servers, int32_t guide);
/// In the hall: what this guide begins with, where that isn't a stage alone.
void begin_guide(int32_t guide);

/// Touches only what the guide shows, and sees only what is on the screen: the finger where it rests, a drag where it
/// moves, anything where somebody only speaks. Where the guide is silent, he lets battles run and closes results and
/// rewards. False where there was nothing to do.
bool follow_guide();

/// Until the guide has nothing more to say and the hall is free; windows that are left open he closes by their own way
/// out. False when that takes longer than `seconds`, or when nothing moves for ten. `meanwhile` happens before each
/// move.
bool follow_guide_to_end(double seconds = 1200, const std::function<void()>& meanwhile = {});

}  // namespace hands
