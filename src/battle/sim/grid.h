#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <vector>

#include "battle/sim/rules.h"

/// Where one side's fighters stand, sorted into square cells, so that looking for neighbours costs the same on a full
/// field as on an empty one. Made anew each step.
class BattleGrid {
public:
    static constexpr float kCell = 90;
    static constexpr int kColumns = static_cast<int>(BatRule::kWidth / kCell) + 1, kRows = 34;

    struct Place {
        float x, y, radius;
        int32_t fighter;  // its place in the list of fighters
    };

    BattleGrid() {
        places_.reserve(BatRule::kFighters);
        sorted_.resize(BatRule::kFighters);
    }

    void clear() { places_.clear(); }
    void add(const Place& place) { places_.push_back(place); }
    void sort();

    int size() const { return static_cast<int>(places_.size()); }

    /// Calls for everybody within the distance, body included, row by row.
    template <class Visit>
    void near(float x, float y, float distance, Visit visit) const {
        const float wide = distance + kBiggest;
        const int left = column(x - wide), right = column(x + wide), top = row(y + wide);
        for (int r = row(y - wide); r <= top; ++r) {
            // The cells of a row lie one after the other.
            const int first = starts_[static_cast<size_t>(r * kColumns + left)];
            const int last = starts_[static_cast<size_t>(r * kColumns + right + 1)];
            for (int i = first; i < last; ++i) {
                const Place& place = sorted_[static_cast<size_t>(i)];
                const float dx = place.x - x, dy = place.y - y, reach = distance + place.radius;
                if (dx * dx + dy * dy <= reach * reach) visit(place, dx * dx + dy * dy);
            }
        }
    }

    /// Calls for each pair of neighbours in touching cells once.
    template <class Visit>
    void pairs(Visit visit) const {
        for (int r = 0; r < kRows; ++r) {
            for (int c = 0; c < kColumns; ++c) {
                const int cell = r * kColumns + c;
                const int first = starts_[static_cast<size_t>(cell)], last = starts_[static_cast<size_t>(cell + 1)];
                if (first == last) continue;
                // The rest of this cell and the next one lie together, and so do the three cells above.
                const int same = starts_[static_cast<size_t>(cell + (c + 1 < kColumns ? 2 : 1))];
                const int up = cell + kColumns;
                const bool more = r + 1 < kRows;
                const int up_first = more ? starts_[static_cast<size_t>(c > 0 ? up - 1 : up)] : 0;
                const int up_last = more ? starts_[static_cast<size_t>(c + 1 < kColumns ? up + 2 : up + 1)] : 0;
                for (int i = first; i < last; ++i) {
                    const Place& one = sorted_[static_cast<size_t>(i)];
                    for (int j = i + 1; j < same; ++j) visit(one, sorted_[static_cast<size_t>(j)]);
                    for (int j = up_first; j < up_last; ++j) visit(one, sorted_[static_cast<size_t>(j)]);
                }
            }
        }
    }

private:
    static constexpr float kBiggest = 70;  // the largest body

    static int column(float x) { return clamp_to(x, kColumns); }
    static int row(float y) { return clamp_to(y, kRows); }
    static int clamp_to(float value, int cells) {
        const int cell = static_cast<int>(value / kCell);
        return cell < 0 ? 0 : cell >= cells ? cells - 1 : cell;
    }

    std::vector<Place> places_, sorted_;
    std::array<int32_t, kColumns * kRows + 2> starts_{};
};
