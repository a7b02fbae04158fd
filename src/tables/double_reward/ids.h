#pragma once

#include "tables/id_types.h"

inline constexpr SystemId ACT_DOUBLE_ID1 = 52110;  // double demon siege
inline constexpr SystemId ACT_DOUBLE_ID2 = 52120;  // double bounty
inline constexpr SystemId ACT_DOUBLE_ID3 = 52130;  // double abyss relics
