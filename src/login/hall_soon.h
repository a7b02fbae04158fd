#pragma once

#include "common/game_world.h"

/// Stands where the hall will be, and leads back.
Owned<GameWorld> make_hall_soon();
