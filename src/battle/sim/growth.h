#pragma once

#include "battle/sim/fighter.h"

/// Scales a hero's base attributes by its level and grade, as its hero page shows them.
void grow_hero(BattleAttributes& base, int32_t unit, int32_t level, int32_t grade);

/// What a unit's equipment gives it: operations on its attributes, in order, and further skills.
struct WornGifts {
    struct Skill {
        int32_t trigger, star;  // it grows with the stars of the piece
    };
    std::vector<JXAttrExe> operations;
    std::vector<Skill> skills;
};
WornGifts gifts_of_equipment(int32_t unit, const std::vector<std::pair<int32_t, int32_t>>& equipment);
