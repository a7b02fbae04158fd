#pragma once

#include <cstdint>

class StandIn;

/// For tests and the tour: days pass until the celebration is at this day of this period. Its three periods come round.
void pass_to_celebration(StandIn& servers, int32_t period, int32_t day);
/// The same: he has fought the trial once more, with this damage.
void fight_trial(StandIn& servers, int64_t damage);
