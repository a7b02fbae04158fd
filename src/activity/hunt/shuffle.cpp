#include "activity/hunt/shuffle.h"

#include <algorithm>

namespace {

constexpr int kHalf = 3, kLast = 5;
constexpr double kRoll = 0.3, kRingStep = 0.1;
constexpr int kRingSteps = 5;

/// What leaves the board comes in again from the other side.
float wrapped(float place) { return place <= -1 ? place + kLast + 1 : place >= kLast + 1 ? place - kLast - 1 : place; }

Vec2 step_on_ring(Vec2 at) {
    const float low = std::min({at.x, at.y, kLast - at.x, kLast - at.y}), high = kLast - low;
    if (low == 1) {  // the middle ring turns against the others
        if (at.y == low && at.x > low) return {-1, 0};
        if (at.x == high && at.y > low) return {0, -1};
        return at.y == high && at.x < high ? Vec2{1, 0} : Vec2{0, 1};
    }
    if (at.y == low && at.x < high) return {1, 0};
    if (at.x == high && at.y < high) return {0, 1};
    return at.y == high && at.x > low ? Vec2{-1, 0} : Vec2{0, -1};
}

Vec2 walk_ring(Vec2 at, float steps) {
    for (; steps >= 1; --steps) at = at + step_on_ring(at);
    return at + step_on_ring(at) * steps;
}

}  // namespace

Vec2 place_in_shuffle(int column, int row, double seconds) {
    const Vec2 home{static_cast<float>(column), static_cast<float>(row)};
    const auto part_of = [seconds](int figure, double length) {
        const double part = 1 - (kShuffleFigureEnds[figure] - seconds) / length;
        return part > 0 && part < 1 ? static_cast<float>(part) : 0;
    };
    const bool left = column < kHalf, top = row < kHalf;
    const Vec2 across{top ? 3.f : -3.f, 0}, down{0, left ? -3.f : 3.f};

    if (const float part = part_of(3, kRingSteps * kRingStep)) return walk_ring(home, part * kRingSteps);
    const Vec2 at = home + (left == top ? across : down) * part_of(0, kRoll) + down * part_of(1, kRoll) +
                    across * part_of(2, kRoll);
    return {wrapped(at.x), wrapped(at.y)};
}
