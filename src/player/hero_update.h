#pragma once

#include "protocol/hero_change.h"

class BatOBJBag;

/// Does to the player's heroes what the server says, and tells the views. False for a change that nobody knows.
bool run_hero_update_func(BatOBJBag& bag, const JexMsgHeroUpdate& message);
