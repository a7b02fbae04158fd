#pragma once

#include "bag/bag.h"

void createBagView(BagKind kind);  // in place of the one that is open
/// All of the player's accessories, to pick those that are decomposed.
void open_accessory_salvage();
void add_bag_reds();
