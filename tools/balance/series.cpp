#include "tools/balance/series.h"

#include <algorithm>
#include <cmath>

void Tally::add(const MatchOutcome& outcome) {
    ++fights;
    wins += outcome.won();
    castle += outcome.castle;
    times.push_back(outcome.seconds);
}

double Tally::time(double share) {
    std::ranges::sort(times);
    return times.empty() ? 0 : times[static_cast<size_t>(share * static_cast<double>(times.size() - 1))];
}

uint64_t seed_of(int32_t stage, int fight) {
    return static_cast<uint64_t>(stage) * 100'000 + static_cast<uint64_t>(fight);
}

double even_factor(int fights, const std::function<bool(int fight, double factor)>& wins) {
    double now = 0, sum = 0;  // logarithms
    const int counted = fights - fights / 4;
    for (int fight = 0; fight < fights; ++fight) {
        now += (wins(fight, std::exp(now)) ? -1 : 1) * std::max(0.4 / (2 + fight), 0.02);
        if (fight >= fights - counted) sum += now;
    }
    return std::exp(sum / counted);
}
