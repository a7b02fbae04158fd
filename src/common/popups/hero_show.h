#pragma once

#include "player/things.h"

/// A hero steps forward in full size: whoever joins from the tavern, a reward or a battle; the player's first of its
/// kind is greeted as new. A touch closes it, though not before one has seen who it is; then HERO_DETAIL_CLOSE is
/// raised. False where no table knows the hero.
bool show_new_hero(const HeroDT& hero);
