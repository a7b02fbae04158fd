#include "battle/course/recipe.h"

#include "base/log.h"
#include "battle/world/world.h"
#include "player/battle_bag.h"
#include "player/temple_atr.h"
#include "tables/bare_power.h"
#include "tables/building.h"
#include "tables/building_tech.h"
#include "tables/castle_stage.h"
#include "tables/growth.h"
#include "tables/power.h"
#include "tables/training.h"

namespace {

const BonusSource& source_of(const Recipe& recipe) { return recipe.source ? *recipe.source : get_battle_bag(); }

void add_props(BattleObj& object, const UnitProps& props) {
    for (const auto& [property, value] : props) object.add_temp_prop(property, value);
}

/// Runes are known of the player alone.
void hand_over(BattleObj& object, const QvBagHERO& unit, BattleGear gear, const Recipe& recipe) {
    if (!recipe.source) apply_slot_rune_atrs(unit.get_unit_kind(), gear);
    gear.db_id = unit.get_db_id();
    object.apply_gear(gear);
}

/// What those who wear nothing have of the temple: their constellation, and their statue if there is one.
BattleGear temple_gear(const QvBagHERO& unit, std::optional<StatueKind> statue, const Recipe& recipe) {
    BattleGear gear;
    add_star_temple_atr(unit.get_hero_cfg(), gear, source_of(recipe));
    if (statue) add_shenx_atr_to_cobj(*statue, gear, source_of(recipe));
    return gear;
}

void add_hero_growth(BattleObj& object, const QvBagHERO& hero, const Recipe& recipe) {
    object.add_temp_prop(PROP_CrrLvl, hero.get_hero_UseLv());
    object.add_temp_prop(PROP_Color, hero.get_hero_color());
    object.add_temp_prop(PROP_WakeLv, hero.get_wake_lv());
    BattleGear gear;
    hero.attach_equips_to_cpp(gear);
    hero.attach_temple_to_cpp(gear, source_of(recipe));
    hand_over(object, hero, std::move(gear), recipe);
}

/// Life and attack are the same for all of them, and whoever lines them up sets those.
void apply_archer_props(BattleObj& object, const QvBagHERO& archer, const Recipe& recipe) {
    const int32_t level = archer.get_base_level();
    object.change_flag(true, BOF_GOD);
    object.lock_face_dir(FACE_TO_FF);
    object.add_temp_prop(PROP_CrrLvl, level);
    object.add_temp_prop(PROP_Color, archer.get_hero_color());
    object.add_temp_prop(PROP_Power, cal_unit_power(level, OBJT_ARCHER, archer.get_cfg_id()));
    hand_over(object, archer, temple_gear(archer, {}, recipe), recipe);
}

const char* word_for_lost(int32_t kind) {
    switch (kind) {
        case OBJT_LEAD: return "lostLead = ";
        case OBJT_YJUN: return "lostArmY = ";
        case OBJT_BUILD: return "lostBuild = ";
        case OBJT_ARCHER: return "lostArch = ";
        default: return "lostHero = ";
    }
}

}  // namespace

UnitProps leader_props(int32_t unit, int32_t command, int32_t level) {
    const auto life = static_cast<double>(get_lead_life_value(unit, command, level));
    return {{PROP_MaxHP, life},
            {PROP_CrrHP, life},
            {PROP_Power, cal_unit_power(level, OBJT_LEAD, unit, command)},
            {PROP_Attack, static_cast<double>(get_lead_att_value(unit, command, level))},
            {PROP_Armor, static_cast<double>(get_lead_defence_value(unit, command, level))}};
}

UnitProps army_props(int32_t unit, int32_t level, double factor) {
    const auto times = [factor](int64_t value) { return static_cast<double>(value) * factor; };
    const double life = times(get_army_life_value(unit, level));
    return {{PROP_MaxHP, life},
            {PROP_CrrHP, life},
            {PROP_Power, cal_unit_power(level, OBJT_YJUN, unit) * factor},
            {PROP_Attack, times(get_army_att_value(unit, level))},
            {PROP_Armor, times(get_army_defence_value(unit, level))},
            {PROP_ArmorB, times(get_army_ab_value(unit, level))}};
}

void apply_hero_props(BattleObj& object, const QvBagHERO& hero, const Recipe& recipe) {
    object.add_temp_prop(PROP_Power, hero.get_unit_power());
    add_hero_growth(object, hero, recipe);
}

void reload_hero_equips(BattleObj& object, const QvBagHERO& hero) {
    add_hero_growth(object, hero, {});
    object.update_obj_props();
}

void apply_leader_props(BattleObj& object, const QvBagHERO& leader, const Recipe& recipe) {
    const int32_t unit = leader.get_cfg_id(), command = leader.get_leader_cmdlv(), level = leader.get_base_level();
    object.add_temp_prop(PROP_CrrLvl, level);
    add_props(object, leader_props(unit, command, level));
    object.add_temp_prop(PROP_ArmorB, static_cast<double>(get_lead_ab_value(unit, command, level)));
    BattleGear gear = temple_gear(leader, SHENX_LEAD, recipe);
    add_temple_magic_atr(leader.get_hero_cfg(), gear, source_of(recipe));
    hand_over(object, leader, std::move(gear), recipe);
}

void apply_army_props(BattleObj& object, const QvBagHERO& army, const Recipe& recipe) {
    object.add_temp_prop(PROP_Color, army.get_hero_color());
    object.add_temp_prop(PROP_CrrLvl, army.get_base_level());
    add_props(object, army_props(army.get_cfg_id(), army.get_base_level(), recipe.factor));
    hand_over(object, army, temple_gear(army, SHENX_ARMY, recipe), recipe);
}

void apply_build_tech(BattleObj& object, const QvBagHERO& building) {
    object.remove_expend_atr("buildTech");
    for (const auto& [talent, level] : building.mTechInfoList) {
        const JXTchOBJ* tech = get_tech_obj(talent);
        const JXBldTchCsv* row = tech ? tech->get_tech_data(level) : nullptr;
        if (!row) continue;
        object.push_expend_atr("buildTech", row->mTchAttr);
        object.add_new_skill(row->mTchSkl);
    }
}

void init_cpp_build(BattleObj& object, const QvBagHERO& building, const Recipe& recipe) {
    const int32_t unit = building.get_cfg_id(), level = building.get_base_level();
    apply_build_tech(object, building);
    object.change_flag(true, BOF_GOD);
    object.lock_face_dir(FACE_TO_FF);
    add_props(object, {{PROP_CrrLvl, level},
                       {PROP_MaxHP, static_cast<double>(get_building_life_value(unit, level))},
                       {PROP_Attack, static_cast<double>(get_building_att_value(unit, level))},
                       {PROP_Armor, static_cast<double>(get_building_defence_value(unit, level))},
                       {PROP_ArmorB, static_cast<double>(get_building_ab_value(unit, level))},
                       {PROP_Power, cal_unit_power(level, OBJT_BUILD, unit)}});
    hand_over(object, building, temple_gear(building, SHENX_BULD, recipe), recipe);
}

void apply_castle_props(BattleObj& castle, int32_t level, double power) {
    add_props(castle, {{PROP_CrrLvl, level},
                       {PROP_Power, power},
                       {PROP_MaxHP, static_cast<double>(get_castle_life_value(level))},
                       {PROP_Armor, static_cast<double>(get_castle_defense_Value(level))},
                       {PROP_ArmorB, static_cast<double>(get_castle_ab_Value(level))}});
}

BattleObj* make_battle_unit(BattleWorld& world, const QvBagHERO& unit, const Recipe& recipe) {
    BattleObj* object = world.create_battle_obj(recipe.own, unit.get_cfg_id(), recipe.dress);
    if (!object) {
        const char* word = recipe.lost ? recipe.lost : word_for_lost(unit.get_unit_kind());
        log_line("Battle", word + std::to_string(unit.get_cfg_id()));
        return nullptr;
    }
    switch (unit.get_unit_kind()) {
        case OBJT_LEAD: apply_leader_props(*object, unit, recipe); break;
        case OBJT_YJUN: apply_army_props(*object, unit, recipe); break;
        case OBJT_BUILD: init_cpp_build(*object, unit, recipe); break;
        case OBJT_ARCHER: apply_archer_props(*object, unit, recipe); break;
        default: apply_hero_props(*object, unit, recipe);
    }
    const int32_t kind = unit.get_unit_kind();
    if (recipe.source && kind != OBJT_HERO)  // the player's temple and runes are no strength of somebody else's
        object->add_temp_prop(PROP_Power, recipe.factor * bare_unit_power(unit.get_base_level(), kind,
                                                                          unit.get_cfg_id(), unit.get_leader_cmdlv()));
    object->set_face_dir({0, recipe.own ? 1.f : -1.f});
    return object;
}

std::vector<BattleObj*> make_own_archers(BattleWorld& world) {
    const ArcherInfo archers = get_archer_obj_inf();
    const QvBagHERO* unit = archers.mArch ? get_battle_bag().get_bag_hero(archers.mArch->get_db_id()) : nullptr;
    std::vector<BattleObj*> made;
    for (int32_t i = 0; unit && i < std::min<int32_t>(archers.mCount, MAX_ARCHER); ++i) {
        // With each level one more of them gets the next dress.
        const int32_t dress = i < archers.mUpNum ? archers.mDress : archers.mDress - 1;
        BattleObj* archer = make_battle_unit(world, *unit, {.dress = get_archer_res(dress)});
        if (!archer) break;
        archer->add_temp_prop(PROP_MaxHP, archers.mHpMax);
        archer->add_temp_prop(PROP_Attack, archers.mAttack);
        made.push_back(archer);
    }
    return made;
}

BattleObj* create_self_castle_obj(BattleWorld& world, float wall) {
    BattleObj* castle = world.create_battle_obj(true, UNIT_CASTLE);
    if (!castle) return nullptr;
    const int32_t level = get_battle_bag().get_castle_level();
    castle->set_face_dir({0, 1});
    castle->initPosition({kDesignSize.w / 2, wall});
    castle->setMoveOffset({0, -90});
    castle->enable_guaj_attack(true);
    apply_castle_props(*castle, level, cal_my_castle_battle_power());
    const QvBagHERO unit(UNIT_CASTLE, UNIT_CASTLE);
    hand_over(*castle, unit, temple_gear(unit, {}, {}), {});
    return castle;
}
