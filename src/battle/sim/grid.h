#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <vector>

#include "battle/sim/rules.h"

/// Where one side's fighters stand, sorted into square cells, so that looking for neighbours costs the same on a full
/// field as on an empty one. Made anew each step.
class BattleGrid {
public:
    static constexpr float kCell = 60;
    static constexpr int kColumns = static_cast<int>(BatRule::kWidth / kCell) + 1, kRows = 50;

    struct Place {
        float x, y, radius;
        int32_t fighter;  // its place in the list of fighters
    };

    BattleGrid() {
        places_.reserve(BatRule::kFighters);
        sorted_.resize(BatRule::kFighters);
    }

    void clear() {
        places_.clear();
        biggest_ = 0;
    }
    void add(const Place& place) {
        places_.push_back(place);
        biggest_ = std::max(biggest_, place.radius);
    }
    void sort();

    int size() const { return static_cast<int>(places_.size()); }

    /// Calls for everybody within the distance, body included, row by row.
    template <class Visit>
    void near(float x, float y, float distance, Visit visit) const {
        const float wide = distance + biggest_;
        const int left = column(x - wide), right = column(x + wide), top = row(y + wide);
        for (int r = row(y - wide); r <= top; ++r) {
            // The cells of a row lie one after the other.
            const int first = start(r * kColumns + left), last = start(r * kColumns + right + 1);
            for (int i = first; i < last; ++i) {
                const Place& place = sorted_[static_cast<size_t>(i)];
                const float dx = place.x - x, dy = place.y - y, reach = distance + place.radius;
                if (dx * dx + dy * dy <= reach * reach) visit(place, dx * dx + dy * dy);
            }
        }
    }

    /// Calls for pairs of neighbours in touching cells: every other row at a time. In a dense crowd each one meets only
    /// some of its neighbours and the others at later turns, so that a crowd twice as dense doesn't cost four times as
    /// much.
    template <class Visit>
    void pairs(int turn, Visit visit) const {
        const auto meet = [&](const Place& one, int first, int last) {
            const int stride = 1 + (last - first) / kMeets;
            for (int i = first + turn / 2 % stride; i < last; i += stride) visit(one, sorted_[static_cast<size_t>(i)]);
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
                    const Place& one = sorted_[static_cast<size_t>(i)];
                    meet(one, i + 1, same);
                    meet(one, up_first, up_last);
                }
            }
        }
    }

private:
    static constexpr int kMeets = 4;

    int start(int cell) const { return starts_[static_cast<size_t>(cell)]; }

    static int column(float x) { return clamp_to(x, kColumns); }
    static int row(float y) { return clamp_to(y, kRows); }
    static int clamp_to(float value, int cells) {
        return static_cast<int>(within(value / kCell, 0.f, static_cast<float>(cells - 1)));
    }

    std::vector<Place> places_, sorted_;
    float biggest_ = 0;  // radius
    std::array<int32_t, kColumns * kRows + 2> starts_{};
};
