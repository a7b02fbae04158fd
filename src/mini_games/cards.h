#pragma once

#include <vector>

#include "player/things.h"

class QvMsgNode;

/// The cards that the games have given the player, with how many he holds of each.
std::vector<ItemDT> getIlluBagData();

void hear_cards(QvMsgNode& world);
