#include "battle/sim/match.h"
#include "bench.h"
#include "content.h"
#include "tables/load_steps.h"

namespace {

/// A three-minute battle in which so many fight all the time: the player's heroes, archers, leader and armies against
/// monsters that never become fewer.
void three_minutes(int own, int monsters) {
    static const bool loaded = (use_game_content(), load_all_tables(), true);
    keep(loaded);
    Battle battle;
    battle.setup.kind = BAT_KND_AUTO;  // its castle stands whatever comes
    place_team(battle, OWN_SIDE, {.heroes = {{10101}, {10102}, {10103}, {10104}, {10305}, {10407}}, .archers = 20});
    battle.prepare();
    battle.start();
    battle.enter({.unit = 2001});
    while (battle.field.alive < own + 1) {
        battle.enter({.unit = 4001 + battle.field.alive % 3});
        Fighter& soldier = battle.field.fighters[static_cast<size_t>(battle.field.used - 1)];
        soldier.at = soldier.home = {60 + static_cast<float>(battle.field.alive * 67 % 960),
                                     700 + static_cast<float>(battle.field.alive * 53 % 300)};
    }
    for (int step = 0; step < 180 * BatRule::kStepsPerSecond; ++step) {
        // Who falls is replaced at once, so that the field stays full.
        while (battle.field.alive < own + 1 + monsters) {
            const int32_t id = battle.make(FOE_SIDE, 30001 + battle.field.serial % 12);
            Fighter* monster = battle.field.find(id);
            monster->at = {60.f + static_cast<float>(battle.field.serial * 97 % 960),
                           900.f + static_cast<float>(battle.field.serial * 61 % 860)};
            monster->guest = monster->marches = true;
            battle.settle(id);
        }
        battle.step();
    }
    keep(battle.field.now);
}

}  // namespace

const bool battle_grows = add_figure(
    "battle: 80 against 300 / 40 against 150", 2.5, [] { three_minutes(80, 300); }, [] { three_minutes(40, 150); });
