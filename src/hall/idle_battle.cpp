#include "hall/idle_battle.h"

#include <cstdio>

#include "base/log.h"
#include "battle/world/land.h"
#include "battle/world/world.h"
#include "device/settings.h"
#include "engine/image.h"
#include "player/battle_bag.h"
#include "tables/battle_copy.h"
#include "tables/growth.h"

namespace {

constexpr const char* kWorld = "batAuto";
constexpr float kWall = 640;      // where the castle is attacked, above the hall's bar and the start button
constexpr double kFirstWave = 3;  // seconds after the start
constexpr int32_t kDrops = 30;    // percent of the enemies leave gold behind
constexpr int kHeroZ = 5600, kArcherPlace = 20;

Vec2 hero_place(int32_t slot) { return {110 + 172.f * static_cast<float>(slot - 1), kWall - 40}; }
Vec2 archer_place(int32_t i) {
    return {84 + 101.f * static_cast<float>(i % 10), kWall - 145 - 84.f * static_cast<float>(i / 10)};
}

std::string format_hero_name(int32_t slot) {
    char name[16];
    std::snprintf(name, sizeof name, "guard%02d", slot);
    return name;
}

/// Who stands on the wall can't be hurt: the castle takes the blows.
void put_on_wall(BattleObj& object, Vec2 place, int32_t wall) {
    object.change_flag(true, BOF_GOD);
    object.set_place_slot(wall);
    object.setLocalZOrder(kHeroZ - wall / kArcherPlace);
    object.set_face_dir({0, 1});
    object.initPosition(place);
    object.apply_obj_init(OBJ_ST_IDLE);
}

}  // namespace

IdleBattle::IdleBattle(Size seen) : seen_(seen), field_(&add(make_node<Node>())) {
    set_size(seen);
    field_->set_position({(seen.w - kDesignSize.w) / 2, 0});
}

BattleWorld* IdleBattle::world() const { return GetBattleWorld(kWorld); }

void IdleBattle::onCleanup() {
    if (BattleWorld* battle = world()) battle->destroy_battle_world();
}

void IdleBattle::prepaire() {
    const int32_t passed = get_battle_bag().get_main_cur_wave();
    const MainBatCsv* row = get_bat_view_data();
    const CopyBatCsv* copy = row ? row->get_main_copy(passed) : nullptr;
    if (!copy) return log_line("lostGJCopy", {{"Wave", passed}});

    if (BattleWorld* before = world()) before->destroy_battle_world();
    field_->remove_children();
    add_battle_land(*field_, {.scene = copy->get_data_scene(), .wall = kWall, .seen = seen_});
    for (int32_t slot = 1; slot <= MAX_GUARD; ++slot) {
        Image& place = field_->add(NtfCreateSprite("battle/disc_own.png"), kHeroZ - 1);
        place.set_name(format_hero_name(slot));
        place.set_anchor({0.5f, 0.5f});
        place.set_scale(0.7f);
        place.set_opacity(0.45f);
        place.set_position(hero_place(slot));
    }

    BattleWorld& battle = *CreateBattleWorld(BAT_KND_AUTO, kWorld);
    battle.set_bat_mode(BMODE_AUTO);
    battle.attach_battle_scene(field_);
    battle.set_castleY(true, kWall);
    battle.set_moveY(true, kWall);
    battle.set_castleY(false, seen_.h - 260);
    battle.set_moveY(false, seen_.h - 160);
    battle.attach_event_call([this](int32_t event, double, double, const std::string& text) {
        Vec2 place;
        if (event == BEID_DROP_ITEM && on_drop_ && std::sscanf(text.c_str(), "%f,%f", &place.x, &place.y) == 2) {
            on_drop_(field_->position() + place);
        }
    });
    add_castle();
    for (const TeamMemberType group : kTeamGroups) update_members(group);
    update_archers();

    battle.prepaire_battle_world("battle/");
    battle.set_world_prop_coef(row->get_prop_coef(passed, get_battle_bag().mPower).mRndDif);
    battle.push_wave_ctrl(copy->mCpyDiff, copy->mMonsterNum, copy->get_monster_wave("main/"));
    battle.prepaire_battle_end();
    battle.set_bat_delay(kFirstWave);
    battle.set_public_drop(kDrops);
    battle.set_back_ground(!visible());
    if (LCGetUserCfgBool("ArchOn", true) && LCGetUserCfgBool("BatAutoOn", true)) battle.start_battle_world();
}

void IdleBattle::set_bat_background(bool on) {
    set_visible(!on);
    if (BattleWorld* battle = world()) battle->set_back_ground(on);
}
void IdleBattle::pause(bool on) {
    set_visible(!on);
    if (BattleWorld* battle = world()) battle->pause_battle_world(on);
}

// Who defends the castle ----------------------------------------------------------------------------------------------

void IdleBattle::add_castle() {
    BattleObj* castle = world()->create_battle_obj(true, UNIT_CASTLE);
    if (!castle) return;
    const int32_t level = get_battle_bag().get_castle_level();
    castle->add_temp_prop(PROP_MaxHP, static_cast<double>(get_castle_life_value(level)));
    castle->add_temp_prop(PROP_Armor, static_cast<double>(get_castle_defense_Value(level)));
    castle->initPosition({kDesignSize.w / 2, kWall});
    castle->apply_obj_init(OBJ_ST_IDLE);
}

void IdleBattle::clear(int32_t unit_kind) {
    BattleWorld& battle = *world();
    std::vector<int32_t> gone;
    for (const Fighter& fighter : battle.sim().field.fighters) {
        const BattleObj* object = fighter.side == OWN_SIDE ? battle.get_battle_obj(fighter.id) : nullptr;
        if (object && object->is_unit_kind(unit_kind)) gone.push_back(fighter.id);
    }
    for (const int32_t id : gone) battle.remove_battle_obj(id);
}

void IdleBattle::update_members(TeamMemberType group) {
    if (!world() || group != TEAM_TYPE_HERO) return;
    clear(OBJT_HERO);
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    if (!team) return;
    for (const auto& [slot, member] : team->mHero) {
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(member.mDbID);
        if (hero && slot >= 1 && slot <= MAX_GUARD) add_hero(*hero, slot);
    }
}

void IdleBattle::add_hero(const QvBagHERO& hero, int32_t slot) {
    BattleObj* object = world()->create_battle_obj(true, hero.get_cfg_id());
    if (!object) return;
    object->add_temp_prop(PROP_CrrLvl, hero.get_hero_UseLv());
    object->add_temp_prop(PROP_Color, hero.get_hero_color());
    object->add_temp_prop(PROP_WakeLv, hero.get_wake_lv());
    BattleGear gear;
    hero.attach_equips_to_cpp(gear);
    hero.attach_temple_to_cpp(gear, get_battle_bag());
    object->apply_gear(gear);
    put_on_wall(*object, hero_place(slot), slot);
}

void IdleBattle::update_archers() {
    if (!world()) return;
    clear(OBJT_ARCHER);
    const ArcherInfo archers = get_archer_obj_inf();
    for (int32_t i = 0; i < archers.mCount; ++i) {
        BattleObj* object = world()->create_battle_obj(true, UNIT_ARCHER);
        if (!object) return;
        object->add_temp_prop(PROP_Attack, archers.mAttack);
        put_on_wall(*object, archer_place(i), kArcherPlace + i);
    }
}

Node* IdleBattle::get_empty_hero_slot() const {
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    const int32_t slot = team ? team->get_member_slot(TEAM_TYPE_HERO, 0) : 0;
    return slot > 0 ? field_->child(format_hero_name(slot)) : nullptr;
}
