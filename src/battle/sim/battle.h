#pragma once

#include <string>
#include <vector>

#include "battle/sim/boss_rounds.h"
#include "battle/sim/entry.h"
#include "battle/sim/field.h"
#include "battle/sim/waves.h"

/// How a battle is to be fought; set before it is prepared.
struct BattleSetup {
    int32_t kind = BAT_KND_MAIN;
    int32_t ends = BATEND_CLEAR;
    double clock = 180;      // seconds
    double delay = 0;        // before the first enemies come and the first blow falls
    double coefficient = 1;  // of the enemies' strength
    bool players = false;    // between players
    bool challenge = false;  // one can't lose it: what counts is how far one gets
    FavouredRace favoured;
    bool luck = true;  // without it the enemies are always in the same form
    uint64_t seed = 1;
};

enum class BattleResult : int32_t { lose = 0, win = 1, left = 2, over = 3, none = -1 };

/// A whole battle without a picture, a clock or a network. The same set-up, seed and commands give the same fight, bit
/// for bit, however fast it runs:
///
///     Battle battle;
///     battle.setup.seed = 7;
///     int32_t hero = battle.make(OWN_SIDE, 10101);
///     battle.put_on_wall(hero, 1, {180, 560});
///     battle.settle(hero);
///     battle.prepare();
///     battle.waves.add(battle.field, read_wave_file("tables/cfgPVE/waves/main/w1.csv"), 1);
///     battle.start();
///     while (battle.running()) battle.step();
class Battle {
public:
    Battle();

    BattleSetup setup;
    BattleField field;
    BattleWaves waves;
    BossRounds boss;

    // Units. An id that isn't there is harmless everywhere.
    int32_t make(uint8_t side, int32_t unit);  // 0 when there is no such unit or no room
    void settle(int32_t id,
                FighterState state = FighterState::ready);  // works out what it can do, and puts it on the field
    void refresh(int32_t id);                               // after its loadout has changed
    void remove(int32_t id);
    void put_on_wall(int32_t id, int32_t place, BattlePoint at);
    void enter(const BattleEntry& entry);

    /// What a side's heroes add to their castle.
    struct Supply {
        double health = 0, armour = 0;
    };
    Supply heroes_supply(uint8_t side = OWN_SIDE) const;

    void set_bonus(uint8_t side, const std::vector<std::string>& attributes);

    // The run
    void prepare();  // clears enemies, called and entered units, waves and statistics; whom somebody made stays
    void restart();  // the same without anybody; the bonus of the line-up stays
    void start();
    void step();
    void finish(BattleResult result);  // at once
    bool release(int32_t id);  // an active skill by hand, now or at the first target; false while it isn't ready
    bool use_trigger(int32_t id, int32_t trigger);  // a skill that it needn't have; before the fight it learns it
    bool auto_skills = true;                        // the player's heroes use theirs by themselves

    bool running() const { return running_; }
    bool begun() const { return field.fighting; }
    BattleResult result() const { return result_; }
    double seconds() const { return field.now * BatRule::kStep; }
    double castle_share(uint8_t side) const;  // 0 to 1; 1 without a castle
    double boss_share() const;                // of the strongest boss on the field; 0 without one

private:
    void begin_fight();
    void strengthen_castle(Fighter& castle);
    void take_part(Fighter& fighter);
    void count_heroes();
    int32_t first_tired_step() const;
    void clear_fallen(Fighter& fighter);
    void regain(Fighter& fighter);
    BattleResult judge() const;

    bool running_ = false;
    BattleResult result_ = BattleResult::none;
    int32_t last_ = 0;  // step at which time is up
};
