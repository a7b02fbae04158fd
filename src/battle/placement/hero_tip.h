#pragma once

#include "engine/node.h"

struct QvBagHERO;

/// The card beside a hero who is held: name, reach, job and its first skill against players. Placed by its lower-left
/// corner.
Owned<Node> create_hero_tips(const QvBagHERO& hero);
