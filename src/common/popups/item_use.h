#pragma once

#include <functional>
#include <vector>

#include "player/things.h"
#include "protocol/bag.h"

struct ItemPoolsCsv;

/// What the player has chosen from a box, entry by entry.
struct BoxPick {
    const ItemPoolsCsv* entry = nullptr;
    int64_t count = 0;
};

/// Uses `count` of an item. A box of choice gives what is picked.
JexItemFunSendMsg use_message(int32_t item, int64_t count, const std::vector<BoxPick>& picks);
/// Composes `count` whole things from fragments.
JexItemFunSendMsg compose_message(int32_t fragment, int64_t count);

/// Whether the reply says that the player got it; what went to the mail counts too.
bool was_used(const JexItemFuncGetMsg& reply);

/// Whether a hero more has room. If not, a box says so and shows the way to the altar; `leave` closes what is open.
bool has_room_for_hero(std::function<void()> leave);
