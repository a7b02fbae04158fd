#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_ITEM_BAG = 60200;  // item bag

inline constexpr RedId RID_BAG_10101 = 101001;
inline constexpr RedId RID_BAG_10102 = 101002;
inline constexpr RedId RID_BAG_10103 = 101003;

inline constexpr ConstantId COMMON_BAG_MAX = 26022;
