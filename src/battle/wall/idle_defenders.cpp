#include "battle/wall/idle_defenders.h"

#include <algorithm>

#include "base/log.h"
#include "battle/wall/idle_slots.h"
#include "battle/world/world.h"
#include "device/settings.h"
#include "player/battle_bag.h"
#include "player/temple_atr.h"
#include "tables/building.h"
#include "tables/building_tech.h"
#include "tables/castle_stage.h"
#include "tables/growth.h"
#include "tables/race_job.h"
#include "tables/training.h"

namespace {

constexpr int kBuildingZ = 5550, kHeroZ = 5600, kArcherZ = 5610;
constexpr int32_t kBuildingPlace = 10, kArcherPlace = 20;  // on the wall, after the heroes'
constexpr float kSoldierSize = 0.85f;
constexpr float kAlongTheWall = 950;
constexpr float kFoot = 40;  // of a figure above the lower edge of its slot

// In front of the wall and round the treasure: the leader and the first army ahead of it, the others on its flanks.
constexpr Vec2 kLeaderPost{540, kIdleWall + 550};
constexpr Vec2 kArmyPosts[MAX_ARMY] = {{540, kIdleWall + 510}, {270, kIdleWall + 410}, {790, kIdleWall + 410}};
constexpr int32_t kFile = 5, kMostSoldiers = 10;  // side by side, and in all

Vec2 soldier_post(int32_t slot, int32_t i, int32_t count) {
    const int32_t rank = i / kFile, beside = std::min(count - rank * kFile, kFile);
    const float across = static_cast<float>(i % kFile) - static_cast<float>(beside - 1) / 2;
    return kArmyPosts[slot - 1] + Vec2{across * 56, -56 * static_cast<float>(rank)};
}

Vec2 archer_place(int32_t i) {
    const int32_t row = i / 10;
    return {72 + 100.f * static_cast<float>(i % 10) + 36.f * static_cast<float>(row),
            kIdleWall - 142 - 66.f * static_cast<float>(row)};
}

void set_attributes(BattleObj& object, int64_t life, int64_t attack, int64_t armour, int64_t armour_break) {
    object.add_temp_prop(PROP_MaxHP, static_cast<double>(life));
    object.add_temp_prop(PROP_Attack, static_cast<double>(attack));
    object.add_temp_prop(PROP_Armor, static_cast<double>(armour));
    object.add_temp_prop(PROP_ArmorB, static_cast<double>(armour_break));
}

/// What it wears, and what runes and temple give to its kind.
BattleGear gear_of(const QvBagHERO& unit) {
    const BatOBJBag& bag = get_battle_bag();
    const int32_t kind = unit.get_unit_kind();
    BattleGear gear{.db_id = unit.get_db_id()};
    if (kind == OBJT_HERO) {
        unit.attach_equips_to_cpp(gear);
        unit.attach_temple_to_cpp(gear, bag);
    } else {
        add_star_temple_atr(unit.get_hero_cfg(), gear, bag);
    }
    if (kind == OBJT_LEAD) add_shenx_atr_to_cobj(SHENX_LEAD, gear, bag);
    if (kind == OBJT_YJUN) add_shenx_atr_to_cobj(SHENX_ARMY, gear, bag);
    if (kind == OBJT_BUILD) add_shenx_atr_to_cobj(SHENX_BULD, gear, bag);
    apply_slot_rune_atrs(kind, gear);
    return gear;
}

void apply_build_tech(BattleObj& object, const QvBagHERO& building) {
    for (const auto& [talent, level] : building.mTechInfoList) {
        const JXTchOBJ* tech = get_tech_obj(talent);
        const JXBldTchCsv* row = tech ? tech->get_tech_data(level) : nullptr;
        if (!row) continue;
        object.push_expend_atr("buildTech", row->mTchAttr);
        object.add_new_skill(row->mTchSkl);
    }
}

void stand(BattleObj& object, Vec2 place) {
    object.enable_guaj_attack(true);
    object.set_face_dir({0, 1});
    object.initPosition(place);
    object.apply_obj_init(OBJ_ST_IDLE);
}

/// Who stands on the wall can't be hurt: the castle takes the blows.
void stand_on_wall(BattleObj& object, Vec2 place, int32_t wall, int z) {
    object.change_flag(true, BOF_GOD);
    object.set_place_slot(wall);
    object.setLocalZOrder(z);
    object.show_bars(false);
    stand(object, place);
}

/// Who falls in front of it is soon back at his post.
void stand_guard(BattleObj& object, Vec2 post) {
    object.change_flag(true, BOF_RELIFE);
    stand(object, post);
}

}  // namespace

BattleObj* IdleDefenders::make(TeamMemberType group, const QvBagHERO& unit, const std::string& dress) {
    BattleObj* object = world_.create_battle_obj(true, unit.get_cfg_id(), dress);
    if (!object) {
        log_line("IdleBattle", {{"Unit", unit.get_cfg_id()}}, "lostUnit");
        return nullptr;
    }
    objects_[group].push_back(object->get_obj_id());
    object->add_temp_prop(PROP_CrrLvl, group == TEAM_TYPE_HERO ? unit.get_hero_UseLv() : unit.get_base_level());
    object->apply_gear(gear_of(unit));
    return object;
}

void IdleDefenders::clear(TeamMemberType group) {
    for (const int32_t id : std::exchange(objects_[group], {})) {
        world_.clear_call_group(id);
        world_.remove_battle_obj(id);
    }
}

Vec2 IdleDefenders::foot_in(TeamMemberType group, int32_t slot) const {
    const Rect box = slots_.node_of(group, slot)->bounding_box();
    return {box.x + box.w / 2, box.y + kFoot};
}

void IdleDefenders::put_group(TeamMemberType group) {
    clear(group);
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    for (int32_t slot = 1; team && slots_.node_of(group, slot); ++slot) {
        const QvBagHERO* unit = team->get_team_hero(slot, group);
        if (!unit) continue;
        switch (group) {
            case TEAM_TYPE_HERO: put_hero(*unit, slot); break;
            case TEAM_TYPE_BUILD: put_building(*unit, slot); break;
            case TEAM_TYPE_LEAD: put_leader(*unit); break;
            default: put_army(*unit, slot);
        }
    }
}

double IdleDefenders::strength() const {
    constexpr double kFreshAttack = 280, kLeast = 0.1;
    double attack = 0;
    for (const auto& [group, ids] : objects_) {
        if (group == TEAM_TYPE_LEAD || group == TEAM_TYPE_EXFORCE) continue;  // they may fall
        for (const int32_t id : ids) {
            if (const BattleObj* object = world_.get_battle_obj(id)) attack += object->get_obj_prop(PROP_Attack);
        }
    }
    return std::max(attack / kFreshAttack, kLeast);
}

void IdleDefenders::put_hero(const QvBagHERO& hero, int32_t slot) {
    BattleObj* object = make(TEAM_TYPE_HERO, hero);
    if (!object) return;
    object->add_temp_prop(PROP_Color, hero.get_hero_color());
    object->add_temp_prop(PROP_WakeLv, hero.get_wake_lv());
    stand_on_wall(*object, foot_in(TEAM_TYPE_HERO, slot), slot, kHeroZ);
    // No clock ends this battle: a lone hero must reach the wall's other end, or who gets there would stay for ever.
    Fighter& fighter = *world_.sim().field.find(object->get_obj_id());
    fighter.reach = std::max(fighter.reach, kAlongTheWall);
}

void IdleDefenders::put_building(const QvBagHERO& building, int32_t slot) {
    BattleObj* object = make(TEAM_TYPE_BUILD, building);
    if (!object) return;
    const int32_t id = building.get_cfg_id(), level = building.get_base_level();
    set_attributes(*object, get_building_life_value(id, level), get_building_att_value(id, level),
                   get_building_defence_value(id, level), get_building_ab_value(id, level));
    apply_build_tech(*object, building);
    object->update_shadow_scale(0);  // its tower is its ground
    object->lock_face_dir(FACE_TO_FF, slot > MAX_BUILD / 2);
    stand_on_wall(*object, foot_in(TEAM_TYPE_BUILD, slot), kBuildingPlace + slot, kBuildingZ);
}

void IdleDefenders::put_leader(const QvBagHERO& leader) {
    BattleObj* object = make(TEAM_TYPE_LEAD, leader);
    if (!object) return;
    const int32_t id = leader.get_cfg_id(), command = leader.get_leader_cmdlv(), level = leader.get_base_level();
    set_attributes(*object, get_lead_life_value(id, command, level), get_lead_att_value(id, command, level),
                   get_lead_defence_value(id, command, level), get_lead_ab_value(id, command, level));
    stand_guard(*object, kLeaderPost);
}

void IdleDefenders::put_army(const QvBagHERO& army, int32_t slot) {
    const int32_t id = army.get_cfg_id(), level = army.get_base_level();
    const int32_t count = std::min(get_army_counts(id), kMostSoldiers);
    for (int32_t i = 0; i < count; ++i) {
        BattleObj* object = make(TEAM_TYPE_EXFORCE, army);
        if (!object) return;
        set_attributes(*object, get_army_life_value(id, level), get_army_att_value(id, level),
                       get_army_defence_value(id, level), get_army_ab_value(id, level));
        object->updateScale(kSoldierSize);
        stand_guard(*object, soldier_post(slot, i, count));
    }
}

void IdleDefenders::put_archers() {
    clear(TEAM_TYPE_ARCH);
    const ArcherInfo archers = get_archer_obj_inf();
    if (!archers.mArch || !LCGetUserCfgBool("ArchOn", true)) return;
    for (int32_t i = 0; i < archers.mCount; ++i) {
        // With each level one more of them gets the next dress.
        const int32_t dress = i < archers.mUpNum ? archers.mDress : archers.mDress - 1;
        BattleObj* object = make(TEAM_TYPE_ARCH, *archers.mArch, get_archer_res(dress));
        if (!object) return;
        object->add_temp_prop(PROP_MaxHP, archers.mHpMax);
        object->add_temp_prop(PROP_Attack, archers.mAttack);
        stand_on_wall(*object, archer_place(i), kArcherPlace + i, kArcherZ + i);
    }
}

IdleDefenders::Castle IdleDefenders::put_castle() {
    clear(TEAM_TYPE_NONE);
    const int32_t level = get_battle_bag().get_castle_level();
    QvBagHERO unit(UNIT_CASTLE, UNIT_CASTLE);
    unit.mHeroLv = level;
    BattleObj* castle = make(TEAM_TYPE_NONE, unit);
    if (!castle) return {};
    set_attributes(*castle, get_castle_life_value(level), 0, get_castle_defense_Value(level),
                   get_castle_ab_Value(level));
    stand(*castle, {kDesignSize.w / 2, kIdleWall});
    const BattleWorld::Supply heroes = world_.get_heroes_supply();
    return {castle->get_obj_prop(PROP_MaxHP) + heroes.mAddHP, castle->get_obj_prop(PROP_Armor) + heroes.mArmor};
}
