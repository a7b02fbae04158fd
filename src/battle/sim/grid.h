#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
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
        sorted_.resize(BatRule::kFighters + kMeets);  // who looks for the last ones looks a little further
        pairs_.resize(2 * kMeets * BatRule::kFighters);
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
    const std::vector<Place>& places() const { return places_; }  // in the order in which they were added

    /// Calls for everybody within the distance, body included, row by row.
    template <class Visit>
    void near(float x, float y, float distance, Visit visit) const {
        const Found found = find(x, y, distance);
        for (size_t i = 0; i < found.count; ++i) {
            const Place& place = sorted(found.places[i]);
            visit(place, squared(place, x, y));
        }
    }

    /// Of those the nearest one who is accepted. In a crowd that is hardly ever anybody but the nearest of all.
    template <class Accepts>
    const Place* nearest(float x, float y, float distance, Accepts accepts) const {
        const Found found = find(x, y, distance);
        if (found.count == 0) return nullptr;
        const std::span all(found.places.data(), found.count);
        const auto far = [&](int16_t place) { return squared(sorted(place), x, y); };
        const int16_t first = *std::ranges::min_element(all, {}, far);
        if (accepts(sorted(first))) return &sorted(first);
        const Place* best = nullptr;
        for (const int16_t place : all) {
            if (place == first || (best && far(place) >= squared(*best, x, y))) continue;
            if (accepts(sorted(place))) best = &sorted(place);
        }
        return best;
    }

    struct Pair {
        int32_t one, other;  // places as sorted
    };

    /// Neighbours in touching cells whose bodies overlap, from every other row at a time. In a dense crowd each one
    /// meets only some of its neighbours and the others at later turns, so that a crowd twice as dense doesn't cost
    /// four times as much.
    std::span<const Pair> overlapping(int turn);
    const Place& sorted(int32_t place) const { return sorted_[static_cast<size_t>(place)]; }

private:
    static constexpr int kMeets = 4;

    struct Found {
        size_t count = 0;
        std::array<int16_t, BatRule::kFighters + 1> places;
    };

    Found find(float x, float y, float distance) const {
        const float wide = distance + biggest_;
        const int left = column(x - wide), right = column(x + wide), top = row(y + wide);
        Found found;
        for (int r = row(y - wide); r <= top; ++r) {
            // The cells of a row lie one after the other.
            const int first = start(r * kColumns + left), last = start(r * kColumns + right + 1);
            for (int i = first; i < last; ++i) {
                // Noted in any case, since the processor can't guess who is near enough.
                const float reach = distance + sorted(i).radius;
                found.places[found.count] = static_cast<int16_t>(i);
                found.count += static_cast<size_t>(squared(sorted(i), x, y) <= reach * reach);
            }
        }
        return found;
    }

    static float squared(const Place& place, float x, float y) {
        return (place.x - x) * (place.x - x) + (place.y - y) * (place.y - y);
    }

    int start(int cell) const { return starts_[static_cast<size_t>(cell)]; }

    static int column(float x) { return clamp_to(x, kColumns); }
    static int row(float y) { return clamp_to(y, kRows); }
    static int clamp_to(float value, int cells) {
        return static_cast<int>(within(value / kCell, 0.f, static_cast<float>(cells - 1)));
    }

    std::vector<Place> places_, sorted_;
    std::vector<Pair> pairs_;
    float biggest_ = 0;  // radius
    std::array<int32_t, kColumns * kRows + 2> starts_{};
};
