#pragma once

#include "engine/node.h"

class BattleWorld;

/// Every figure of the table of display resources, one at a time and at any scale. The battle stands still meanwhile.
Owned<Node> create_role_view(BattleWorld& world);
