#pragma once

#include "tables/id_types.h"

inline constexpr ConstantId UID_WAVE_DEF = 25063;
