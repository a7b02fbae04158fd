#include "battle/sim/grid.h"

void BattleGrid::sort() {
    // Count, sum up, place: a sort by cell that keeps the order within each.
    starts_.fill(0);
    const auto cell_of = [](const Place& place) {
        return static_cast<size_t>(row(place.y) * kColumns + column(place.x));
    };
    for (const Place& place : places_) ++starts_[cell_of(place) + 1];
    for (size_t i = 1; i < starts_.size(); ++i) starts_[i] += starts_[i - 1];
    std::array<int32_t, kColumns* kRows + 2> next = starts_;
    for (const Place& place : places_) sorted_[static_cast<size_t>(next[cell_of(place)]++)] = place;
}
