#pragma once

#include <cmath>
#include <numbers>

/// How a change gets under way and comes to rest: each bends the way from 0 to 1.
namespace ease {

inline double linear(double part) { return part; }
inline double hold(double part) { return part < 1 ? 0 : 1; }
inline double in(double part) { return part * part; }
inline double out(double part) { return part * (2 - part); }
inline double both(double part) { return part * part * (3 - 2 * part); }

inline double sine_out(double part) { return std::sin(part * std::numbers::pi / 2); }

inline double elastic_out(double part) {
    if (part <= 0) return 0;
    return std::pow(2, -10 * part) * std::sin((part - 0.075) * 2 * std::numbers::pi / 0.3) + 1;
}

inline double back_in(double part) {
    constexpr double kSwing = 1.70158;  // goes 10% too far
    return part * part * ((kSwing + 1) * part - kSwing);
}
inline double back_out(double part) { return 1 - back_in(1 - part); }

inline double bounce_out(double part) {
    constexpr double kHops[][2] = {{0, 0}, {1.5, 0.75}, {2.25, 0.9375}, {2.625, 0.984375}};  // where, and how low
    const double along = part * 2.75;
    const auto& hop = along < 1 ? kHops[0] : along < 2 ? kHops[1] : along < 2.5 ? kHops[2] : kHops[3];
    return (along - hop[0]) * (along - hop[0]) + hop[1];
}

}  // namespace ease
