#include "battle/sim/growth.h"

void grow_hero(BattleAttributes& base, int32_t, int32_t level, int32_t grade) {
    const double factor = (1 + 0.08 * (level - 1)) * (1 + 0.25 * (grade - 1));
    for (const int32_t property : {PROP_MaxHP, PROP_Attack, PROP_Armor, PROP_ArmorB}) base[property] *= factor;
}
