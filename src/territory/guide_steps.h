#pragma once

#include "common/guide/guide.h"

// What only the territory's windows know of the guide's way through them.
inline constexpr int GUIDE_STEP145 = 145;  // the first hero who may govern
inline constexpr int GUIDE_STEP148 = 148;  // the first bounty

/// Whoever has taken, raised or governed that site already needn't be led there.
void tell_guide_of_sites(Node& world);
