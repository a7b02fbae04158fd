#include "castle/statue_bonus.h"

#include "player/battle_bag.h"
#include "tables/building.h"
#include "tables/temple.h"
#include "tables/training.h"

double add_shenx_prop(int32_t property, double value, StatueKind statue) {
    const ShenXLvUpCsv* level = get_battle_bag().get_shenx_cfg(statue);
    // Outside battles a unit has all of its life.
    const JXAttrExe* bonus = level ? level->get_shenx_upatr(property == PROP_CrrHP ? PROP_MaxHP : property) : nullptr;
    return bonus ? bonus->exe_attr_method(value, value) : value;
}

namespace {

double with_statue(int32_t property, int64_t grown, StatueKind statue) {
    return add_shenx_prop(property, static_cast<double>(grown), statue);
}

}  // namespace

double get_lead_attack_shenx(int32_t leader, int32_t level, int32_t command_level) {
    return with_statue(PROP_Attack, get_lead_att_value(leader, command_level, level), SHENX_LEAD);
}
double get_lead_life_shenx(int32_t leader, int32_t level, int32_t command_level) {
    return with_statue(PROP_MaxHP, get_lead_life_value(leader, command_level, level), SHENX_LEAD);
}
double get_lead_defence_shenx(int32_t leader, int32_t level, int32_t command_level) {
    return with_statue(PROP_Armor, get_lead_defence_value(leader, command_level, level), SHENX_LEAD);
}
double get_army_attack_shenx(int32_t army, int32_t level) {
    return with_statue(PROP_Attack, get_army_att_value(army, level), SHENX_ARMY);
}
double get_army_life_shenx(int32_t army, int32_t level) {
    return with_statue(PROP_MaxHP, get_army_life_value(army, level), SHENX_ARMY);
}
double get_army_defence_shenx(int32_t army, int32_t level) {
    return with_statue(PROP_Armor, get_army_defence_value(army, level), SHENX_ARMY);
}
double get_build_attack_shenx(int32_t building, int32_t level) {
    return with_statue(PROP_Attack, get_building_att_value(building, level), SHENX_BULD);
}
