#pragma once

#include <cstdint>

#include "base/owner.h"

// Where the guide leads a new player among his heroes.

inline constexpr int GUIDE_STEP041 = 41;   // he points at a card,
inline constexpr int GUIDE_STEP042 = 42;   // then at its level button, for one press only
// After a defeat: at the hero who could rise, or who could wear something better; for him then at the button that puts
// it on, and at the slot with which he begins.
inline constexpr int GUIDE_STEP827 = 827, GUIDE_STEP822 = 822, GUIDE_STEP823 = 823, GUIDE_STEP824 = 824;

inline constexpr int32_t GUIDE41_HERO_ID = 10101;  // the unit with which everybody begins

/// Whom he means after a defeat. Nobody, until he has chosen one.
struct StrongerHero {
    int64_t GUIDE_STRONG_HERO_ID = 0;
    int32_t GUIDE_STRONG_SLOT_ID = 0;  // EP_*
};
inline StrongerHero& guide_stronger_hero() { return session().get<StrongerHero>(); }
