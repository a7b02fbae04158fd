#pragma once

#include <cstdint>

/// Who has the strongest hero of this kind.
void openHeroRank(int32_t unit);
