#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/random.h"
#include "battle/sim/book.h"
#include "battle/sim/fighter.h"
#include "battle/sim/grid.h"
#include "battle/sim/ground.h"
#include "battle/sim/tower_map.h"
#include "tables/battle_config.h"
#include "tables/status.h"

/// A blow on its way: it was struck, and lands at its step, whether as an arrow, a spell or a fist.
struct BattleShot {
    int32_t from = 0, target = 0;
    int32_t lands = 0;  // step
    BattlePoint start, aim;
    int16_t plan = -1, hits = 1;
    uint8_t side = 0;  // that it is meant for
    bool own = false;  // what a skill does to its caster
    int32_t cast = 0;
};

/// What an onlooker sees happen. The world turns these into pictures and sounds; headless runs don't collect them.
struct BattleCue {
    enum Kind : uint8_t {
        enter,
        swing,
        cast,
        shoot,
        hit,
        crit,
        miss,
        heal,
        shield,
        status,
        interrupt,
        fall,
        leave,
        energy,
        land
    };
    Kind kind = enter;
    int32_t fighter = 0, other = 0;
    int32_t skill = 0;
    double value = 0;  // of a cast: 1 when it cost energy
    BattlePoint at;
    float seconds = 0;
};

/// How one kind of unit did.
struct BattleRecord {
    int32_t unit = 0, level = 1, grade = 0;
    int64_t db_id = 0;
    int32_t attacks = 0, kills = 0;
    double attack_damage = 0, skill_damage = 0, siege_damage = 0, healing = 0, power = 0;
    double damage() const { return attack_damage + skill_damage + siege_damage; }
};

struct BattleSide {
    float castle_y = 0;  // where its castle is attacked,
    float move_y = 0;    // and how far back units can walk
    int32_t castle = 0;
    bool keeps = false;  // its castle can't fall
    AttrOperations bonus;
    std::array<int16_t, 7> races{};  // heroes of each race and job, for bonuses that count them
    std::array<int16_t, 5> jobs{};
    int32_t kills = 0;
    std::vector<BattleRecord> records;
    BattleGrid grid;
};

/// Against a dragon the player's heroes of one race hit harder.
struct FavouredRace {
    int32_t race = 0;
    double percent = 0;
};

/// Everything that a fight consists of. The files beside this one each hold one rule over it.
struct BattleField {
    BattleBook book;
    BattleGround ground;
    Random random;
    int32_t now = 0;            // steps since the start
    bool fighting = false;      // false while both sides still wait
    bool peace = false;         // nobody attacks, for those who look for faults
    bool players = false;       // between players
    bool marching = false;      // the player's own field units attack too
    int32_t tired = INT32_MAX;  // the step from which blows grow
    bool tower = false;         // tower defence: monsters follow routes, and there is no castle
    TowerMap map;
    struct TowerNews {                  // of the last step
        int32_t reward = 0, lives = 0;  // lives 0: it was killed
        int32_t caller = 0;             // or a fighter that calls others, which come in so many
        double seconds = 0;
    };
    std::vector<TowerNews> tower_news;
    float top_of_attack = 1e9f;  // enemies above this can't be reached yet
    double coefficient = 1;      // of the enemies' strength
    FavouredRace favoured;

    BattleSide sides[2];
    // All places that were ever taken. Room for the others is set aside, so that nobody moves when somebody comes.
    std::vector<Fighter> fighters;
    std::vector<Loadout> loadouts;
    std::vector<std::vector<SkillOn>> skill_room;  // for them
    int32_t used = 0;                              // no fighter stands at or behind this place,
    int32_t first_free = 0;                        // and before this one none is free
    int32_t alive = 0;
    int32_t serial = 0;
    double boss_damage = 0, monster_damage = 0;  // that bosses, and all enemies, have taken
    int32_t bosses_fallen = 0;
    int32_t casts = 0, casting = 0;  // uses of active skills so far, and the one whose effects are at work
    std::vector<BattleShot> shots;
    bool watched = false;
    std::vector<BattleCue> cues;

    BattleField() : skill_room(BatRule::kFighters) {
        fighters.reserve(BatRule::kFighters);
        loadouts.reserve(BatRule::kFighters);
        for (auto& room : skill_room) room.reserve(Fighter::kRowSkills);
        shots.reserve(BatRule::kShots);
        cues.reserve(BatRule::kShots);
        tower_news.reserve(BatRule::kFighters);
        for (BattleSide& side : sides) side.records.reserve(256);
    }
    BattleField(const BattleField&) = delete;

    Fighter* find(int32_t id) {
        const auto place = static_cast<size_t>(id % BatRule::kFighters);
        return id > 0 && place < fighters.size() && fighters[place].id == id ? &fighters[place] : nullptr;
    }
    const Fighter* find(int32_t id) const { return const_cast<BattleField*>(this)->find(id); }
    Loadout& loadout(const Fighter& of) { return loadouts[static_cast<size_t>(of.place())]; }
    const Loadout& loadout(const Fighter& of) const { return loadouts[static_cast<size_t>(of.place())]; }
    const FighterPlan& plan(const Fighter& of) const { return book.fighter_plan(of.plan); }
    bool is_castle(const Fighter& one) const { return one.id == sides[one.side].castle; }

    void cue(const BattleCue& what) {
        if (watched && cues.size() < cues.capacity()) cues.push_back(what);
    }
    void tell(const TowerNews& news) {
        if (tower_news.size() < tower_news.capacity()) tower_news.push_back(news);
    }
    bool happens(double chance) { return chance >= 1 || (chance > 0 && random.fraction() < chance); }
    BattleRecord* record(const Fighter& of) {
        return of.record < 0 ? nullptr : &sides[of.side].records[static_cast<size_t>(of.record)];
    }
};

// Who stands there (muster.cpp)
Fighter* add_fighter(BattleField& field, int16_t plan, uint8_t side);  // none when the field is full
void learn(const BattleField& field, Fighter& fighter, int16_t skill);
void remove_fighter(BattleField& field, Fighter& fighter);
void work_out_attributes(BattleField& field, Fighter& fighter);       // all of them, from its loadout
void let_in(BattleField& field, Fighter& guest, int32_t caller = 0);  // into a fight that is under way
void open_record(BattleField& field, Fighter& fighter);

// What they decide (mind.cpp)
void think(BattleField& field, Fighter& fighter, bool by_hand);  // by hand: its active skill waits for the player
void begin_skills(BattleField& field, Fighter& fighter);
void fire(BattleField& field, Fighter& by, SkillWhen when, Fighter* other);  // the skills that wait for this
bool can_cast_active(const Fighter& fighter);
bool cast_active(BattleField& field, Fighter& fighter);
/// False when there is nobody to use it on, within its own reach or the one given.
bool use_skill(BattleField& field, Fighter& fighter, int16_t skill, float reach = 0);
Fighter* seek_instead(BattleField& field, Fighter& by, const SkillPlan& skill, BattlePoint at);
// A castle is as wide as the field.
float distance_to(const BattleField& field, const Fighter& from, const Fighter& to);  // between their bodies
BattlePoint place_of(const BattleField& field, const Fighter& to, const Fighter& by);

// Blows on their way (strike.cpp)
void strike(BattleField& field, Fighter& by, int16_t skill, const Fighter* target);  // none: where it stands
void strike_own(BattleField& field, const Fighter& by, int16_t skill);
void land_shots(BattleField& field);

// What they do where they land (effect.cpp)
void apply_effects(BattleField& field, Fighter& by, Fighter& to, EffectRange effects, float growth);
void apply_own_effects(BattleField& field, Fighter& by, EffectRange effects, float growth);
double right_value(const BattleField& field, const JXAttrExe& operation, const Fighter& by, const Fighter& to);
double amount_of(const BattleField& field, const JXAttrExe& operation, const Fighter& by, const Fighter& to,
                 float growth);
int calls_of(const Fighter& master, int count);                  // how many come when its skill calls so many
int called_by(const BattleField& field, const Fighter& master);  // who still stand

// Life and energy (blow.cpp)
Fighter& body_of(BattleField& field, Fighter& fighter);  // who is out of reach lives by its castle's life
void deal(BattleField& field, Fighter& by, Fighter& to, const JXAttrExe& operation, float growth);
double hurt(BattleField& field, Fighter* by, Fighter& to, double amount);  // gives the life that it took
void fall(BattleField& field, Fighter& fighter, const Fighter* by);
void heal(BattleField& field, Fighter* by, Fighter& to, double amount);
void shield(BattleField& field, Fighter& by, Fighter& to, double amount, int32_t steps);
void gain_energy(BattleField& field, Fighter& fighter, double amount);

// What clings to them (status.cpp)
void give_status(BattleField& field, Fighter& by, Fighter& to, int16_t status, float growth);
void lift_statuses(BattleField& field, Fighter& from, int32_t which);     // a status, or all of a `StatusProfit`
void lift_statuses_of(BattleField& field, Fighter& from, int32_t giver);  // giver 0: all
bool prepares_blow(const BattleField& field, const Fighter& fighter);
void interrupt(BattleField& field, Fighter& fighter);  // in the blow that it prepares, if any
void run_statuses(BattleField& field, Fighter& fighter);
void apply_statuses(BattleField& field, Fighter& fighter);  // from `ready` to `now`

// Where they go (walk.cpp)
void sort_into_cells(BattleField& field);
void walk(BattleField& field);
