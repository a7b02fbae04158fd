#pragma once

#include "tables/id_types.h"

inline constexpr RedId RID_CSD_403001 = 403001;  // abyss front
