#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_CASH_COW = 30500;  // money tree
inline constexpr SystemId SID_MIN_WANG = 50902;  // fame privilege

inline constexpr RedId RID_GOLD_700003 = 700003;
