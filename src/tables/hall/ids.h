#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_FASTGUAJI = 30300;  // fast idle

// Roots of the dots
inline constexpr RedId RID_CITY = 300000;  // main city
inline constexpr RedId RID_LAND = 400000;  // territory
inline constexpr RedId RID_HERO = 500000;  // heroes
inline constexpr RedId RID_GIFT = 604000;  // gift shop
inline constexpr RedId RID_FAST_700001 = 700001;
inline constexpr RedId RID_TASK_700002 = 700002;
