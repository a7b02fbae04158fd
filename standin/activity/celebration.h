#pragma once

#include <cstdint>

class StandIn;

/// For tests and the tour: days pass until the celebration is at this day of this period. Its three periods come round.
void pass_to_celebration(StandIn& servers, int32_t period, int32_t day);
/// The most that he has done in the trial of this period.
int64_t& best_trial_damage(StandIn& servers);
