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

std::span<const BattleGrid::Pair> BattleGrid::overlapping(int turn) {
    size_t found = 0;
    const auto meet = [&](int one, int first, int last) {
        const Place& a = sorted_[static_cast<size_t>(one)];
        const int stride = 1 + (last - first) / kMeets;
        int other = first + turn / 2 % stride;
        for (int met = 0; met < kMeets; ++met, other += stride) {
            const Place& b = sorted_[static_cast<size_t>(other)];
            const float dx = b.x - a.x, dy = b.y - a.y, apart = a.radius + b.radius;
            pairs_[found] = {one, other};
            found += static_cast<size_t>((dx * dx + dy * dy < apart * apart) & (other < last));
        }
    };
    for (int r = turn % 2; r < kRows; r += 2) {
        for (int c = 0; c < kColumns; ++c) {
            const int cell = r * kColumns + c;
            const int first = start(cell), last = start(cell + 1);
            if (first == last) continue;
            // The rest of this cell and the next one lie together, and so do the three cells above.
            const int right = c + 1 < kColumns ? 1 : 0, left = c > 0 ? 1 : 0;
            const int same = start(cell + 1 + right);
            const int up = cell + kColumns;
            const bool more = r + 1 < kRows;
            const int up_first = more ? start(up - left) : 0, up_last = more ? start(up + 1 + right) : 0;
            for (int i = first; i < last; ++i) {
                meet(i, i + 1, same);
                meet(i, up_first, up_last);
            }
        }
    }
    return {pairs_.data(), found};
}
