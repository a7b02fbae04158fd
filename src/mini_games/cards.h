#pragma once

#include <vector>

#include "player/things.h"

/// The cards that the games have given the player, with how many he holds of each.
std::vector<ItemDT> getIlluBagData();
int64_t get_card_count(int32_t card);
