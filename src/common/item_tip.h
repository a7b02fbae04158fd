#pragma once

#include "player/things.h"

class Node;

/// Opens the small card beside a thing that the player has touched: its name, what it does, what is in it. A touch
/// outside closes it; `swallow` keeps that touch from what lies below.
void openItemBaseTip(const ItemDT& thing, Node& beside, bool swallow = false);
