// Worlds, their rules and their run.

#include "battle/world/world.h"

#include <algorithm>
#include <cmath>

#include "app/debug.h"
#include "engine/schedule.h"
#include "tables/battle_copy.h"
#include "tables/formation.h"

namespace {

struct BattleWorlds {
    std::vector<std::unique_ptr<BattleWorld>> list;
};

std::vector<std::unique_ptr<BattleWorld>>& worlds() { return session().get<BattleWorlds>().list; }

constexpr double kMostAhead = 0.25;  // seconds that a slow frame may catch up

}  // namespace

BattleWorld* CreateBattleWorld(int32_t kind, const std::string& name) {
    if (BattleWorld* other = GetBattleWorld(name)) other->destroy_battle_world();
    return worlds().emplace_back(std::make_unique<BattleWorld>(kind, name)).get();
}

BattleWorld* GetBattleWorld(const std::string& name) {
    for (const auto& world : worlds()) {
        if (world->name() == name && !world->destroyed()) return world.get();
    }
    return nullptr;
}

void clear_battle_worlds() {
    for (size_t i = 0; i < worlds().size(); ++i) worlds()[i]->destroy_battle_world();
}

BattleWorld::BattleWorld(int32_t kind, std::string name)
    : kind_(kind), name_(std::move(name)), shelf_(make_node<Node>()) {
    battle_.setup.kind = kind;
    far_ = {battle_.field.sides[FOE_SIDE].castle_y, battle_.field.sides[FOE_SIDE].move_y};
    schedule_ = RegistSchedule([this](double dt) {
        if (!destroyed_) return tick(dt);
        std::erase_if(worlds(), [this](const auto& world) { return world.get() == this; });
    });
}

BattleWorld::~BattleWorld() {
    UnRegistScheduleOf(schedule_);
    take_down();
}

void BattleWorld::destroy_battle_world() {
    if (std::exchange(destroyed_, true)) return;
    ++run_;
    state_ = BAT_END;
    on_event_ = nullptr;
    on_check_ = nullptr;
    take_down();
}

// The rules -----------------------------------------------------------------------------------------------------------

void BattleWorld::set_bat_mode(int32_t mode) {
    battle_.setup.mode = mode;
    battle_.field.tower = mode == BMODE_TOWER;
    if (mode == BMODE_TOWER) battle_.field.book.use(SkillSet::tower);
}
void BattleWorld::use_pk_skill(bool on) { battle_.field.book.use(on ? SkillSet::players : SkillSet::field); }

void BattleWorld::set_cd_off(bool on) {
    at_once_ = on;
    set_bat_delay(battle_.setup.delay);
}

void BattleWorld::add_world_prop(int32_t property, double value) {
    if (property == PRW_PLY_PWR) strength_.power = value;
}

double BattleWorld::coefficient() const {
    if (strength_.given) return *strength_.given;
    const MainBatCsv* row = strength_.rule == ART_MAIN ? get_bat_main_data(strength_.stage) : nullptr;
    return row ? row->get_prop_coef(strength_.stage, strength_.power).mRndDif : 1;
}

void BattleWorld::push_wave_ctrl(double difficulty, int32_t count, const std::string& file) {
    std::vector<WaveItem> items = read_wave_file(file);
    for (WaveItem& item : items) {
        item.time += offset_;
        if (!item.layout.empty() && load_born_points(layouts_ + item.layout)) item.layout.insert(0, layouts_);
    }
    add_waves(std::move(items), difficulty > 0 ? difficulty : 1, count);
}

void BattleWorld::push_wave_item(double time, int32_t unit, int32_t count, int32_t percent, const std::string& layout,
                                 const std::string& speed) {
    const WaveItem item{.time = time,
                        .unit = unit,
                        .count = count,
                        .strength = percent > 0 ? percent / 100.0 : 1,
                        .speed = read_speed(speed),
                        .layout = layout};
    add_waves({item}, 1, 0);
}

void BattleWorld::add_waves(std::vector<WaveItem> items, double difficulty, int32_t count) {
    for (const WaveItem& item : items) coming_.push_back(item.unit);
    if (battle_.setup.challenge) return battle_.waves.add_round(battle_.field, std::move(items), difficulty, count);
    battle_.waves.add(battle_.field, std::move(items), difficulty, count);
}

void BattleWorld::clear_team_atrs(bool own) {
    bonus_[own ? OWN_SIDE : FOE_SIDE].clear();
    apply_bonus(own ? OWN_SIDE : FOE_SIDE);
}

void BattleWorld::push_team_atrs(bool own, const std::string& attributes) {
    bonus_[own ? OWN_SIDE : FOE_SIDE].push_back(attributes);
    apply_bonus(own ? OWN_SIDE : FOE_SIDE);
}

/// Heroes who stand there already have it at once: the castle's share of them is asked for next.
void BattleWorld::apply_bonus(uint8_t side) {
    battle_.set_bonus(side, bonus_[side]);
    for (const Fighter& fighter : battle_.field.fighters) {
        const bool placed = fighter.fights() && fighter.side == side && !fighter.guest;
        if (placed && battle_.field.plan(fighter).kind == OBJT_HERO) battle_.refresh(fighter.id);
    }
}

BattleWorld::Supply BattleWorld::get_heroes_supply() const {
    const Battle::Supply supply = battle_.heroes_supply();
    return {supply.health, supply.armour};
}

// The run -------------------------------------------------------------------------------------------------------------

void BattleWorld::prepaire_battle_world(const std::string& folder) {
    if (destroyed_) return;
    battle_.setup.seed = seed_ ? seed_ : static_cast<uint64_t>(LCRandAB(1, INT32_MAX));
    battle_.setup.clock = BattleSetup{}.clock;
    battle_.prepare();
    battle_.field.cues.clear();
    ++run_;
    state_ = BAT_IDLE;
    result_ = BattleResult::none;
    ahead_ = over_in_ = 0;
    layouts_ = folder;
    coming_.clear();
    told_ = {};
    told_.casts_before = battle_.field.casts;
    if (spectacle_) spectacle_->clear();
    remove_lost_objects();
    for (const auto& [id, object] : objects_) {
        if (object) object->force_update_once();  // back at its post
    }
}

void BattleWorld::prepaire_battle_end() {
    if (spectacle_) spectacle_->expect(coming_);
}

void BattleWorld::start_battle_world() {
    if (state_ != BAT_IDLE) return;
    battle_.setup.coefficient = coefficient();
    battle_.start();
    state_ = BAT_RUN;
    emit(StrengthNews{battle_.setup.coefficient});
}

void BattleWorld::resart_battle_world() {
    if (destroyed_) return;
    battle_.finish(BattleResult::left);  // says nothing: the same battle begins anew
    battle_.restart();
    prepaire_battle_world(layouts_);
    emit(RestartNews());
}

Subscription BattleWorld::hold_still() {
    ++*holds_;
    return when_ended([holds = holds_] { --*holds; });
}

int32_t BattleWorld::release_active_skill(int32_t object) {
    return state_ == BAT_RUN && battle_.release(object) ? 0 : 1;
}

bool BattleWorld::awaits_target(int32_t object) const {
    const Fighter* fighter = battle_.field.find(object);
    return fighter && fighter->asked;
}

void BattleWorld::enter_army(const BattleEntry& entry) {
    if (state_ == BAT_IDLE || state_ == BAT_RUN) battle_.enter(entry);
}

void BattleWorld::stop_battle_world() {
    if (state_ == BAT_IDLE || destroyed_) return;
    const int run = run_ + (state_ == BAT_RUN);
    // Who walks away from a field where units are placed has lost it. A last blow that has fallen already counts.
    const BattleResult left = places_freely() ? BattleResult::lose : BattleResult::left;
    finish(battle_.running() ? left : battle_.result());
    if (run == run_) tell_end(Ending::all);
}

void BattleWorld::tick(double dt) {
    if (state_ == BAT_OVER && (over_in_ -= dt) <= 0) return tell_end(Ending::all);
    if (background_) return;
    battle_.field.peace = is_debug_of(DBST_PEACE);
    battle_.field.watched = static_cast<bool>(scene_);
    if (state_ == BAT_RUN && !is_paused()) {
        ahead_ = std::min(ahead_ + dt * speed_, kMostAhead);
        while (ahead_ >= BatRule::kStep && !is_paused() && !background_) {
            ahead_ -= BatRule::kStep;
            if (!step()) return;
        }
    }
    if (scene_) show_objects(dt);
}

bool BattleWorld::step() {
    battle_.step();
    show_step();
    if (!report()) return false;
    if (battle_.running()) return true;
    finish(battle_.result());
    return false;
}
