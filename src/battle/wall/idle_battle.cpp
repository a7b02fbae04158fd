#include "battle/wall/idle_battle.h"

#include "battle/wall/idle_defenders.h"
#include "battle/wall/idle_slots.h"
#include "battle/world/land.h"
#include "battle/world/world.h"
#include "player/battle_bag.h"
#include "tables/battle_copy.h"

namespace {

constexpr double kFirstWave = 3;  // seconds after the start
constexpr int32_t kDrops = 100;   // percent of the enemies leave gold behind
constexpr float kComeAt = 130;    // below the screen's upper edge: enemies come out from under the top bar
constexpr float kFoughtAt = 680;  // from the wall: they march well into view before the first blow falls
constexpr int kSlotsZ = 5500;     // over the wall, under who stands on it

}  // namespace

Owned<IdleBattle> create_model_battle(int32_t kind, std::string name, BattleHost& host) {
    return make_node<IdleBattle>(kind, std::move(name), host);
}

IdleBattle::IdleBattle(int32_t kind, std::string world, BattleHost& host)
    : kind_(kind), world_(std::move(world)), host_(host), field_(&add(make_node<Node>())) {
    set_size(screen().whole());
    field_->set_position({screen().dw / 2, 0});
    slots_ = &field_->add(make_node<IdleSlots>(), kSlotsZ);
}
IdleBattle::~IdleBattle() = default;

BattleWorld* IdleBattle::get_cpp_world() const { return GetBattleWorld(world_); }

void IdleBattle::onCleanup() {
    defenders_.reset();
    if (BattleWorld* world = get_cpp_world()) world->destroy_battle_world();
}

void IdleBattle::load_battle_scene(const CopyBatCsv& copy) {
    Owned<Node> slots = slots_->detach();
    field_->remove_children();
    field_->add(std::move(slots));
    add_battle_land(*field_, {.scene = copy.get_data_scene(), .kind = copy.mCpyScn, .wall = kIdleWall, .seen = size()});
}

void IdleBattle::prepaire_battle_model(const CopyBatCsv& copy, const StageStrength& strength) {
    BattleWorld& world = *CreateBattleWorld(kind_, world_);
    load_battle_scene(copy);
    world.set_bat_mode(BMODE_AUTO);
    world.attach_battle_scene(field_);
    world.attach_event_call([this](int32_t event, double first, double second, const std::string& text) {
        host_.on_battle_evn(event, first, second, text);
    });
    world.set_castleY(true, kIdleWall);
    world.set_moveY(true, kIdleWall);
    world.set_castleY(false, size().h - kComeAt);
    world.set_moveY(false, size().h - kComeAt);
    world.update_atk_y(kIdleWall + kFoughtAt);

    defenders_ = std::make_unique<IdleDefenders>(world, *slots_);
    for (const TeamMemberType group : kTeamGroups) update_battle_member(group);
    update_battle_archer();
    update_castle_atr();

    world.set_bat_inf(false);
    world.prepaire_battle_world("battle/");
    world.set_public_drop(kDrops);
    world.set_world_prop_coef(strength.mRndDif * defenders_->strength());  // always a fight, and always theirs
    world.push_wave_ctrl(copy.mCpyDiff, copy.mMonsterNum, copy.get_monster_wave("main/"));
    world.prepaire_battle_end();
    world.set_bat_delay(kFirstWave);
    rest();
}

void IdleBattle::start_auto_model() {
    if (BattleWorld* world = get_cpp_world()) world->start_battle_world();
}

// Who defends the castle ----------------------------------------------------------------------------------------------

void IdleBattle::update_battle_member(TeamMemberType group) {
    if (!defenders_) return;
    defenders_->put_group(group);
    slots_->show_group(group);
}

void IdleBattle::update_battle_archer() {
    if (defenders_) defenders_->put_archers();
}

void IdleBattle::update_castle_atr() {
    if (!defenders_) return;
    const auto [life, armour] = defenders_->put_castle();
    slots_->show_castle(life, armour);
}

void IdleBattle::hide_other_slots() { slots_->hide_other_slots(); }

Node* IdleBattle::get_empty_hero_slot() const {
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    return team ? slots_->node_of(TEAM_TYPE_HERO, team->get_member_slot(TEAM_TYPE_HERO, 0)) : nullptr;
}

// While nobody watches ------------------------------------------------------------------------------------------------

void IdleBattle::set_bat_background(bool on) {
    background_ = on;
    rest();
}

void IdleBattle::pause_battle_world(bool on) {
    paused_ = on;
    rest();
}

void IdleBattle::rest() {
    set_visible(!background_ && !paused_);
    BattleWorld* world = get_cpp_world();
    if (!world) return;
    world->set_back_ground(background_);
    world->pause_battle_world(paused_);
}
