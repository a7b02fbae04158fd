#pragma once

#include "battle/sim/fighter.h"

/// Scales a hero's base attributes by its level and grade, as its hero page shows them.
void grow_hero(BattleAttributes& base, int32_t unit, int32_t level, int32_t grade);

/// Hands over each operation of the equipment that a unit wears.
template <class Apply>
void apply_equipment(const Fighter&, const Loadout&, Apply) {}
