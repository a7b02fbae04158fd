#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

/// The sum, or the last number on that side: servers may send any.
constexpr int32_t add_up_to_limit(int32_t a, int32_t b) {
    using Limits = std::numeric_limits<int32_t>;
    return static_cast<int32_t>(std::clamp<int64_t>(int64_t{a} + b, Limits::min(), Limits::max()));
}
