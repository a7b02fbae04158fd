// Worlds, their rules and their run.

#include "battle/world/world.h"

#include <algorithm>
#include <cmath>

#include "app/debug.h"
#include "engine/schedule.h"
#include "tables/formation.h"

namespace {

struct BattleWorlds {
    std::vector<std::unique_ptr<BattleWorld>> list;
};

std::vector<std::unique_ptr<BattleWorld>>& worlds() { return session().get<BattleWorlds>().list; }

constexpr double kMostAhead = 0.25;  // seconds that a slow frame may catch up

std::vector<WaveItem> read_waves(const std::string& file, double after) {
    const std::string folder = "battle/";  // its layouts come before others of the same name
    std::vector<WaveItem> items = read_wave_file(file);
    for (WaveItem& item : items) {
        item.time += after;
        if (!item.layout.empty() && load_born_points(folder + item.layout)) item.layout.insert(0, folder);
    }
    return items;
}

}  // namespace

BattleWorld* CreateBattleWorld(int32_t kind, const std::string& name, int32_t mode) {
    if (BattleWorld* other = GetBattleWorld(name)) other->destroy_battle_world();
    return worlds().emplace_back(std::make_unique<BattleWorld>(kind, name, mode)).get();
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

BattleWorld::BattleWorld(int32_t kind, std::string name, int32_t mode)
    : kind_(kind), mode_(mode), name_(std::move(name)), shelf_(make_node<Node>()) {
    battle_.setup.kind = kind;
    battle_.field.tower = mode == BMODE_TOWER;
    battle_.field.book.use(battle_.field.tower ? SkillSet::tower
                           : places_freely()   ? SkillSet::players
                                               : SkillSet::field);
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
    take_down();
}

// What is fought ------------------------------------------------------------------------------------------------------

void BattleWorld::prepare(const WorldSetup& setup) {
    if (destroyed_) return;
    clear();
    BattleSetup& rules = battle_.setup;
    rules.ends = setup.ends;
    rules.clock = setup.clock;
    rules.delay = setup.delay;
    rules.coefficient = setup.strength;
    rules.players = setup.players;
    rules.challenge = setup.challenge;
    rules.favoured = setup.favoured;
    drop_ = setup.drops;
    records_ = setup.records;
    stage_ = setup.stage;

    if (!setup.map.empty()) load_map(setup.map);
    battle_.boss.load(setup.boss.rounds, setup.boss.round, setup.boss.value);
    battle_.boss.load_behaviour(setup.boss.behaviour);
    std::vector<int32_t> coming;
    const auto add = [&](std::vector<WaveItem> items, double difficulty, int32_t count) {
        for (const WaveItem& item : items) coming.push_back(item.unit);
        if (setup.challenge) return battle_.waves.add_round(battle_.field, std::move(items), difficulty, count);
        battle_.waves.add(battle_.field, std::move(items), difficulty, count);
    };
    add(setup.enemies, 1, 0);
    for (const auto& [difficulty, count, file] : setup.waves)
        add(read_waves(file, setup.waves_after), difficulty > 0 ? difficulty : 1, count);
    if (spectacle_) spectacle_->expect(coming);
}

/// Back to before the start. Whoever was placed by hand stays.
void BattleWorld::clear() {
    battle_.setup.seed = seed_ ? seed_ : static_cast<uint64_t>(LCRandAB(1, INT32_MAX));
    battle_.prepare();
    battle_.field.cues.clear();
    ++run_;
    state_ = BAT_IDLE;
    result_ = BattleResult::none;
    ahead_ = over_in_ = 0;
    told_ = {};
    told_.casts_before = battle_.field.casts;
    if (spectacle_) spectacle_->clear();
    remove_lost_objects();
    for (const auto& [id, object] : objects_) {
        if (object) object->force_update_once();  // back at its post
    }
}

/// Heroes who stand there already have it at once: the castle's share of them is asked for next.
void BattleWorld::set_team_atrs(bool own, const std::vector<std::string>& attributes) {
    const uint8_t side = own ? OWN_SIDE : FOE_SIDE;
    battle_.set_bonus(side, attributes);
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

void BattleWorld::start_battle_world() {
    if (state_ != BAT_IDLE) return;
    battle_.start();
    state_ = BAT_RUN;
    emit(StrengthNews{battle_.setup.coefficient});
}

void BattleWorld::resart_battle_world() {
    if (destroyed_) return;
    battle_.finish(BattleResult::left);  // says nothing: the same battle begins anew
    battle_.restart();
    clear();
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
