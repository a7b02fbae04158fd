#pragma once

#include <optional>
#include <string>

#include "tables/item_kinds.h"

/// What any thing of the game looks like in a cell, whichever table it comes from.
struct ItemFace {
    PoolKind kind = POL_NONE;
    int32_t id = 0;
    std::string name, desc;
    std::string icon, frame, badge;
    int32_t quality = 0;
};

/// Ids of items, relics, artifacts and runes never meet, so the id alone tells what a thing is. None for an unknown
/// one.
std::optional<ItemFace> get_item_face(int32_t id);
PoolKind get_item_table(int32_t id);
