#include "tower_defence/battle/hand_skills.h"

#include "app/sounds.h"
#include "battle/course/recipe.h"
#include "battle/world/world.h"
#include "player/battle_bag.h"
#include "tables/power.h"
#include "tower_defence/battle/marks.h"
#include "tower_defence/battle/points.h"
#include "tower_defence/team.h"

namespace {

constexpr int32_t kSoundArrows = 4030002, kSoundHorn = 2010001;

void arm_with_archers(BattleObj& object, int32_t unit, double factor) {
    const ArcherInfo archers = get_archer_obj_inf();
    object.add_temp_prop(PROP_MaxHP, archers.mHpMax * factor);
    object.add_temp_prop(PROP_CrrHP, archers.mHpMax * factor);
    object.add_temp_prop(PROP_Attack, archers.mAttack * factor);
    object.add_temp_prop(PROP_Power, cal_unit_power(archers.mCurLv, OBJT_ARCHER, unit) * factor);
    object.add_temp_prop(PROP_Armor, 1);
}

void arm_with_army(BattleObj& object, const QvBagHERO& army, double factor) {
    add_auto_life(object);
    object.add_temp_prop(PROP_CallId, army.get_cfg_id());
    apply_army_props(object, army, {.factor = factor});
    for (const Vec2 offset : kTdArmyOffsets) object.push_call_off(offset);
}

}  // namespace

void apply_td_skill(BattleWorld& world, const QvTeamTd& team, TdSkill& skill, Vec2 place) {
    const QvBagHERO* army = skill.mCall > 0 ? team.get_army_data() : nullptr;
    if (skill.mCall > 0 && !army) return;
    BattleObj* object = world.create_battle_obj(true, skill.mUnit);
    if (!object) return;

    const double factor = skill.use(get_td_const("InitPer").mVa1);
    if (army) arm_with_army(*object, *army, factor);
    if (skill.mbArch) arm_with_archers(*object, skill.mUnit, factor);
    const JXUnitDT* row = get_td_unit_data(skill.mUnit);
    if (const TdUpCsv* first = row ? get_td_up_prop(row->mTdUpCfg, 1) : nullptr)
        object->ref_cfg_props(first->build_prop_value());
    object->change_flag(true, BOF_GOD);
    object->initPosition(place);
    object->apply_obj_init(OBJ_ST_IDLE);
    if (row && row->mbGather) object->set_gather_pos(place);
    play_sfx_audio(skill.mbArch ? kSoundArrows : kSoundHorn);
}
