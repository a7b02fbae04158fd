#pragma once

#include <cstdint>

#include "base/owner.h"

// Where the guide leads a new player among his heroes.

inline constexpr int GUIDE_STEP041 = 41;   // he points at a card,
inline constexpr int GUIDE_STEP042 = 42;   // then at its level button, for one press only
inline constexpr int GUIDE_STEP822 = 822;  // after a defeat: at the hero who could be stronger,
inline constexpr int GUIDE_STEP824 = 824;  // then at the slot with which he begins, once it is filled

inline constexpr int32_t GUIDE41_HERO_ID = 10101;  // the unit with which everybody begins

/// Whom he means after a defeat. Nobody, until he has chosen one.
struct StrongerHero {
    int64_t GUIDE_STRONG_HERO_ID = 0;
    int32_t GUIDE_STRONG_SLOT_ID = 0;  // EP_*
};
inline StrongerHero& guide_stronger_hero() { return session().get<StrongerHero>(); }
