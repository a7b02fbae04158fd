#pragma once

#include "standin/account.h"

/// Every neighbour has one hero of each kind, the stronger the further up he is. Its id tells its kind.
UserHeroRecord hero_of_neighbour(int64_t player, int32_t unit);
