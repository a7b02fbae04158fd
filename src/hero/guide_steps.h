#pragma once

#include <cstdint>

// Where the guide leads a new player among his heroes.

inline constexpr int GUIDE_STEP041 = 41;   // he points at a card,
inline constexpr int GUIDE_STEP042 = 42;   // then at its level button, for one press only
inline constexpr int GUIDE_STEP822 = 822;  // after a defeat: at the hero who could be stronger

inline constexpr int32_t GUIDE41_HERO_ID = 10101;   // the unit with which everybody begins
inline constexpr int64_t GUIDE_STRONG_HERO_ID = 0;  // nobody, while there is no guide to choose one
