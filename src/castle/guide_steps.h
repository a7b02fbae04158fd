#pragma once

#include <cstdint>

// Where the guide points in the institute and on the training ground, and at whom.
inline constexpr int GUIDE_STEP844 = 844, GUIDE_STEP904 = 904, GUIDE_STEP924 = 924;
inline constexpr int32_t GUIDE844_HERO_ID = 4001, GUIDE904_HERO_ID = 2001, GUIDE924_HERO_ID = 8001;

inline constexpr int GUIDE_STEP974 = 974;  // to the forge,
inline constexpr int GUIDE_STEP976 = 976;  // out of it,
inline constexpr int GUIDE_STEP977 = 977;  // to the rune bag,
inline constexpr int GUIDE_STEP978 = 978;  // and at the rune
