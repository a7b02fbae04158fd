#pragma once

#include "player/battle_bag.h"

/// The store to write in, for the verbs of this folder alone: everybody else reads `get_battle_bag()` and calls a verb
/// (tests/house sees to it). Tests, tours and benchmarks set their scenes with it.
inline BatOBJBag& change_battle_bag() { return session().get<BatOBJBag>(); }
