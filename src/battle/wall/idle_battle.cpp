#include "battle/wall/idle_battle.h"

#include "app/screen.h"
#include "battle/wall/editing.h"
#include "battle/wall/strength.h"
#include "battle/world/land.h"
#include "battle/world/world.h"
#include "engine/touch_catcher.h"
#include "tables/battle_copy.h"

namespace {

constexpr double kFirstWave = 3;  // seconds after the start
constexpr int32_t kDrops = 100;   // percent of the enemies leave gold behind
constexpr float kComeAt = 130;    // below the screen's upper edge: enemies come out from under the top bar
constexpr float kFoughtAt = 680;  // from the wall: they march well into view before the first blow falls
constexpr float kIdleWall = 640;  // where the castle is attacked, above the hall's bar and the yard

/// How hard those on the wall strike; 1 is a wall of fresh heroes. Combat power also counts what kills nobody, and
/// leader and armies may fall.
double strength_of_wall(const BattleField& field) {
    constexpr double kFreshAttack = 280, kLeast = 0.1;
    double attack = 0;
    for (const Fighter& fighter : field.fighters) {
        if (fighter.fights() && fighter.wall > 0) attack += fighter.now[PROP_Attack];
    }
    return std::max(attack / kFreshAttack, kLeast);
}

}  // namespace

Owned<IdleBattle> create_model_battle(int32_t kind, std::string name, BattleHost& host) {
    return make_node<IdleBattle>(kind, std::move(name), host);
}

IdleBattle::IdleBattle(int32_t kind, std::string world, BattleHost& host)
    : kind_(kind), world_(std::move(world)), host_(host), field_(&add(make_node<Node>())) {
    set_size(screen().whole());
    field_->set_position({screen().dw / 2, 0});
}
IdleBattle::~IdleBattle() = default;

BattleWorld* IdleBattle::get_cpp_world() const { return GetBattleWorld(world_); }

float IdleBattle::get_wall_y() const { return kIdleWall; }

void IdleBattle::onCleanup() {
    mBatMgr.reset();
    if (BattleWorld* world = get_cpp_world()) world->destroy_battle_world();
}

void IdleBattle::prepaire_battle_model(const CopyBatCsv& copy, const StageStrength& strength) {
    BattleWorld& world = *CreateBattleWorld(kind_, world_);
    add_battle_land(*field_, {.scene = copy.get_data_scene(), .kind = copy.mCpyScn, .wall = kIdleWall, .seen = size()});
    world.attach_battle_scene(field_);
    world.attach_event_call([this](const BattleNews& news) { host_.on_battle_evn(news); });
    world.lay_out({.own = {kIdleWall, kIdleWall},
                   .other = {size().h - kComeAt, size().h - kComeAt},
                   .reach = kIdleWall + kFoughtAt});

    if (!mBatMgr) mBatMgr = create_qv_bat_mgr(*this);
    mBatMgr->hide_other_slots();
    mBatMgr->man_castle();
    mBatMgr->strength().update_castle_atr(false);

    const double match = strength_of_wall(world.sim().field);  // always a fight, and always theirs
    world.prepare({.delay = kFirstWave,
                   .strength = strength.mRndDif * match,
                   .waves = {{copy.mCpyDiff, copy.mMonsterNum, copy.get_monster_wave("main/")}},
                   .drops = kDrops,
                   .records = false});
    rest();
}

void IdleBattle::start_auto_model() {
    if (BattleWorld* world = get_cpp_world()) world->start_battle_world();
}

// Who defends the castle ----------------------------------------------------------------------------------------------

void IdleBattle::update_battle_member(TeamMemberType group) {
    if (!mBatMgr) return;
    mBatMgr->hide_other_slots();
    mBatMgr->update_battle_member(group);
}

void IdleBattle::update_battle_archer() {
    if (mBatMgr) mBatMgr->update_battle_archer();
}

void IdleBattle::update_castle_atr() {
    if (!mBatMgr) return;
    mBatMgr->strength().update_castle_atr(false);
    mBatMgr->add_self_castle_obj();
}

void IdleBattle::remove_unit_change() {
    if (mBatMgr) mBatMgr->editing().remove_unit_change(false);
}

void IdleBattle::change_line_up() {
    if (mBatMgr) mBatMgr->editing().create_unit_change(OBJT_HERO);
}

void IdleBattle::take_no_touch(double seconds) {
    if (shield_) shield_->remove();
    shield_ = &add(make_node<TouchCatcher>(), 1);
    shield_->after(seconds, [this] { shield_->remove(); });
}

void IdleBattle::hide_other_slots() {
    if (mBatMgr) mBatMgr->hide_other_slots();
}

/// While the line-up is edited, the field covers the buttons that its tab lays over it.
void IdleBattle::on_edit_mask(bool up) {
    constexpr int kOverButtons = 1000;
    if (std::exchange(lifted_, up) != up) set_z(z() + (up ? kOverButtons : -kOverButtons));
}

// While nobody watches ------------------------------------------------------------------------------------------------

void IdleBattle::set_bat_background(bool on) {
    background_ = on;
    if (on) remove_unit_change();
    rest();
}

void IdleBattle::pause_battle_world(bool on) {
    paused_ = on;
    if (on) remove_unit_change();
    rest();
}

void IdleBattle::rest() {
    set_visible(!background_ && !paused_);
    BattleWorld* world = get_cpp_world();
    if (!world) return;
    world->set_back_ground(background_);
    still_ = paused_ ? world->hold_still() : Subscription();
}
