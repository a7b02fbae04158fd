#pragma once

#include <cstdint>

inline constexpr int32_t kLevelSound = 4010001;
inline constexpr int32_t kGreatRiseSound = 4010002;  // a new skill, an awakening, a bond
