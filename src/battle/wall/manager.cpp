#include "battle/wall/manager.h"

#include "app/events.h"
#include "app/shared_values.h"
#include "base/log.h"
#include "battle/course/recipe.h"
#include "battle/course/unit_grid.h"
#include "battle/wall/editing.h"
#include "battle/wall/hero_slot.h"
#include "battle/wall/lessons.h"
#include "battle/wall/skill_banners.h"
#include "battle/wall/slots.h"
#include "battle/wall/strength.h"
#include "battle/world/world.h"
#include "player/battle_bag.h"
#include "tables/battle_copy.h"

namespace {

bool has_main_team(int32_t kind) { return kind == BAT_KND_MAIN || kind == BAT_KND_AUTO; }

/// A copy's first formation is the main stage's, without those who may not come.
void add_first_team(int32_t kind, const CopyBatCsv* copy) {
    const QvBatTeam* main = get_battle_bag().get_main_bat_team();
    QvBatTeam first = create_new_team(TEAM_FOR_ATACK, kind);
    if (main) first.clone_remove_limit(*main, copy);
    if (add_bat_team(std::move(first)) && main)
        change_bat_team(TEAM_FOR_ATACK, kind, [](QvBatTeam& stored) { stored.send_team_to_server(); });
}

}  // namespace

QvBatMgr::QvBatMgr(WallScene& scene) : mMainBat(scene) {
    choose_team();
    Node& field = scene.get_battle_ui();
    slots_ = std::make_unique<WallSlots>(*this);
    banners_ = std::make_unique<SkillBanners>(field);
    strength_ = std::make_unique<CastleStrength>(*this);
    editing_ = std::make_unique<LineUpEditing>(*this);
    if (is_guaj_mode()) lessons_ = &field.add(make_line_up_lessons(*this));
}

QvBatMgr::~QvBatMgr() {
    if (lessons_) lessons_->remove();
}

// The formation -------------------------------------------------------------------------------------------------------

void QvBatMgr::choose_team() {
    const int32_t kind = mMainBat.get_sysid_bat();
    const CopyBatCsv* copy = mMainBat.get_copy_data();
    if (!has_main_team(kind)) {
        if (!get_battle_bag().get_battle_team(kind)) add_first_team(kind, copy);
        own_team_ = create_new_team(TEAM_FOR_ATACK, kind);
        change_bat_team(TEAM_FOR_ATACK, kind, [&](QvBatTeam& stored) {
            stored.clear_lost_members(copy);
            own_team_ = clone_team_from(stored);
        });
        own_team_.lock_send_to(true);
    } else if (!change_main_team([](QvBatTeam& main) { main.clear_lost_members(); })) {
        log_line("QvBatMgr", ">>>>> self.mTeam = nil, tKind = " + std::to_string(BAT_KND_MAIN));
        add_bat_team(create_new_team(TEAM_FOR_ATACK, BAT_KND_MAIN));
        events().raise(EVN_JOIN_ERR);
    }
}

const QvBatTeam& QvBatMgr::get_my_team() const {
    const QvBatTeam* main = has_main_team(mMainBat.get_sysid_bat()) ? get_battle_bag().get_main_bat_team() : nullptr;
    return main ? *main : own_team_;
}

void QvBatMgr::change_my_team(const TeamEdit& change) {
    if (!has_main_team(mMainBat.get_sysid_bat()) || !change_main_team(change)) change(own_team_);
}

void QvBatMgr::ref_server_team() {
    change_my_team([](QvBatTeam& team) {
        const bool locked = team.is_send_lock();
        team.lock_send_to(false);
        team.send_team_to_server();
        team.lock_send_to(locked);
    });
}

bool QvBatMgr::is_race_limit(int32_t race) const {
    const CopyBatCsv* copy = mMainBat.get_copy_data();
    return copy && copy->is_lmt_race(race);
}

bool QvBatMgr::is_unit_limit(const QvBagHERO& unit) const {
    return is_cpy_unit_limit(unit.get_cfg_id(), unit.get_hero_color(), mMainBat.get_copy_data());
}

// Set-up and battle ---------------------------------------------------------------------------------------------------

void QvBatMgr::man_castle() {
    clear_all_evns();
    strength_->init_expend_atrs();
    add_self_castle_obj();
    for (const TeamMemberType group : kTeamGroups) show_members(group);
    update_battle_archer();
}

void QvBatMgr::show_members(TeamMemberType group) {
    for (int32_t number = 1; WallSlot* slot = slots_->at(group, number); ++number) {
        const QvBagHERO* unit = get_my_team().get_team_hero(number, group);
        slot->init_obj_from(unit ? unit->get_db_id() : 0);
    }
}

void QvBatMgr::add_self_castle_obj() {
    BattleWorld* world = mMainBat.get_cpp_world();
    if (!world) return;
    if (castle_) world->remove_battle_obj(castle_->get_obj_id());
    castle_ = create_self_castle_obj(*world, mMainBat.get_wall_y());
    if (castle_) castle_->apply_obj_init(OBJ_ST_IDLE);
}

void QvBatMgr::arm_for_battle() {
    clear_all_evns();
    add_self_castle_obj();
    entries_.init_batctrl_evn(get_my_team());
    for (const auto& slot : slots_->all()) slot->prepaire_for_battle();
}

void QvBatMgr::update_bat_ctrl(double dt) {
    if (mMainBat.is_battle_run()) entries_.update_bat_evn(dt, mMainBat.get_cpp_world());
    banners_->update_all_skill_show(dt * mMainBat.battle_speed());
}

void QvBatMgr::ref_mp_prog(int32_t object) {
    for (QvMainHero* hero : slots_->heroes()) {
        if (hero->get_obj_id() == object) hero->ref_mp_prog();
    }
}

void QvBatMgr::run_qvobj_stop() {
    clear_all_evns();
    for (const auto& slot : slots_->all()) slot->stop_for_battle();
}

// What the store has changed ------------------------------------------------------------------------------------------

void QvBatMgr::update_battle_member(TeamMemberType group) {
    change_my_team([group](QvBatTeam& team) {
        if (team.remove_lost_members(group)) team.send_team_to_server();
    });
    show_members(group);
}

void QvBatMgr::update_battle_archer() { slots_->archers().create_cpp_archer(mMainBat); }

void QvBatMgr::hide_other_slots() {
    for (const int32_t kind : {OBJT_LEAD, OBJT_BUILD, OBJT_YJUN})
        slots_->show_group(to_team_type(kind), get_battle_bag().get_unit_by_kind(kind));
}

Node* QvBatMgr::get_empty_hero_slot() {
    const WallSlot* slot = slots_->at(TEAM_TYPE_HERO, get_my_team().get_member_slot(TEAM_TYPE_HERO, 0));
    return slot && slot->get_bag_id() == 0 ? &slot->get_my_node() : nullptr;
}
