#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "tables/instances/daily.h"

std::string instance_name(int32_t system);  // of its system's row

/// "周一/三/五开启", the days in green; "" where it has none.
std::string open_days_words(int32_t system, std::string_view between);

// Towers

/// The next fifth floor, to which a quick challenge leads; 0 where none is offered.
int32_t quick_target(int32_t tower, int32_t current, int32_t cleared_today);

/// What the button of a tower's extra rewards tells.
struct NextMilestone {
    enum State { Waits, Ahead, AllDone } state = AllDone;
    int32_t floor = 0;
    bool operator==(const NextMilestone&) const = default;
};
NextMilestone next_milestone(int32_t current, std::vector<int32_t> claimed, int32_t step, int32_t last_floor);

// Trials

enum class TrialRow { Swept, Sweep, Fight, Waiting, Locked };  // only the highest stage passed can be swept
TrialRow trial_row_state(const DailyCsvTrial& stage, int32_t passed, int32_t main_stage);

/// The day's sweeps: first the free ones, then those for a price.
struct SweepsLeft {
    bool free = false;
    int32_t count = 0;
};
SweepsLeft sweeps_left(int32_t used);
