#pragma once

#include "base/cells.h"
#include "protocol/item_get_way.h"
#include "standin/server.h"

/// The player gains items, or pays with them when the count is negative; the client hears of it.
void change_item(StandIn& servers, int32_t item, int32_t by, int32_t way = 0);

/// Takes all this from the player. False, and nothing is taken, where he has less of anything.
bool pay(StandIn& servers, const std::vector<ItemCount>& costs, int32_t way = 0);

/// The player receives all this at once, and is shown what it was.
void give(StandIn& servers, const std::vector<ItemCount>& items, int32_t way);
