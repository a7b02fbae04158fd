#pragma once

#include <variant>

#include "common/cells/cell.h"
#include "player/things.h"

struct ItemPoolsCsv;

/// What a cell can show: an item, or a hero.
using Thing = std::variant<ItemDT, HeroDT>;

/// The cell of any thing; a touch opens its card.
Owned<Cell> create_thing_cell(const Thing& thing);

/// What an entry of a box gives, with its count.
Thing get_pool_thing(const ItemPoolsCsv& entry);
