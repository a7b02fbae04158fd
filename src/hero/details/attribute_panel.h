#pragma once

#include <cstdint>

/// All basic attributes of one of the player's heroes, as they are with everything that he wears and is given.
void OpenHeroBaseInfTip(int64_t hero);
