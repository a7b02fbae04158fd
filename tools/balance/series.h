#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "battle/sim/match.h"

// What all of balance's tables are made of: many fights, each with a seed of its own, and what came of them.

inline constexpr int32_t kStages = 600;

struct Plan {
    int32_t first = 1, last = 60;
    int fights = 40;
    int32_t stage(int fight) const { return first + fight % (last - first + 1); }
};

struct Tally {
    int wins = 0, fights = 0;
    double castle = 0;
    std::vector<double> times;

    double percent() const { return fights ? 100. * wins / fights : 0; }
    void add(const MatchOutcome& outcome);
    double time(double share);  // shorter than that was this share of the fights
};

uint64_t seed_of(int32_t stage, int fight);

/// The factor at which half of the fights are won: it goes down after a win and up after a defeat, by less and less.
double even_factor(int fights, const std::function<bool(int fight, double factor)>& wins);
