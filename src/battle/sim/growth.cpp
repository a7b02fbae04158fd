#include "battle/sim/growth.h"

#include "tables/unit.h"

void grow_hero(BattleAttributes& base, int32_t unit, int32_t level, int32_t grade) {
    const JXUnitDT* row = get_unit_data(unit);
    if (!row) return;
    base[PROP_MaxHP] = static_cast<double>(row->count_hero_hp(level, grade));
    base[PROP_Attack] = static_cast<double>(row->count_hero_atk(level, grade));
    base[PROP_Armor] = static_cast<double>(row->count_hero_df(level, grade));
    base[PROP_ArmorB] = static_cast<double>(row->count_hero_ArmorB(level, grade));
}
