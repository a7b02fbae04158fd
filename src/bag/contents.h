#pragma once

#include <map>
#include <vector>

#include "base/cells.h"
#include "player/things.h"

// What the bags list, in which order, and where a touch leads.

enum BagTab : int32_t { BAG_ID_NON = 0, BAG_ID_ALL = 1, BAG_ID_EQP = 2, BAG_ID_ITM = 3, BAG_ID_DMD = 4 };

/// Currencies and worn artifacts are in none of the tabs.
std::vector<ItemDT> get_bag_things(BagTab tab);
std::vector<ItemDT> get_bag_relics();
std::vector<ItemDT> get_bag_accessories();

/// Opens the card that suits the thing as the player holds it now; nothing for one that is gone.
void show_bag_item_details(const ItemDT& thing);

/// What so many of each accessory give when they are decomposed.
std::vector<ItemCount> get_accessory_yield(const std::map<int32_t, int64_t>& accessories);

/// The keys of the tabs' red dots.
enum BagRedKey : int64_t { BAG_RED_ALL = 0, BAG_RED_EQUIPMENT = 1, BAG_RED_ITEMS = 2 };
