#pragma once

#include <cstdint>

// What every castle consists of, the player's and an enemy's.

inline constexpr int32_t MAX_GUARD = 6;    // heroes on the wall
inline constexpr int32_t MAX_ARCHER = 20;  // behind it
inline constexpr int32_t MAX_BUILD = 4;    // buildings that defend it
inline constexpr int32_t MAX_ARMY = 3;     // armies that march out
inline constexpr int32_t MY_DEF_FORM = 1;  // their formation until the player chooses one
inline constexpr int32_t STAR_TEMPLE = 5;  // temples of the stars

inline constexpr int32_t UNIT_CASTLE = 6001, UNIT_ARCHER = 7001;  // in the table of units
