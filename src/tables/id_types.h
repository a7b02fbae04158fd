#pragma once

#include <cstdint>

// What the numbers in a feature's `ids.h` stand for. None is given twice: making the tables checks that.

using SystemId = int32_t;    // what the player can open; its row stands in content/game/systems.csv
using RedId = int32_t;       // a marker that tells him that something waits there; content/game/red_dots.csv
using ConstantId = int32_t;  // a tunable number, or a price: the item, then how many of it; content/game/constants.csv
