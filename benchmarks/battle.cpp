#include "battle/sim/match.h"
#include "bench.h"
#include "content.h"
#include "crowd.h"
#include "plain_work.h"
#include "tables/load_steps.h"

namespace {

/// Three minutes in which so many fight all the time: heroes with all their skills, archers, a leader and soldiers
/// against monsters of all kinds. What an onlooker would draw is noted and taken after each step.
void three_minutes(int own, int monsters) {
    static const bool loaded = (use_game_content(), load_all_tables(), true);
    keep(loaded);
    Battle battle;
    battle.setup.kind = BAT_KND_AUTO;  // its castle stands whatever comes
    battle.field.watched = true;
    BattleTeam team;
    for (const int32_t hero : {10101, 10102, 10103, 10104, 10305, 10407}) team.heroes.push_back({hero, 40});
    place_team(battle, OWN_SIDE, team);
    battle.prepare();
    battle.start();
    battle.enter({.unit = 2001, .revives = true});
    for (int step = 0; step < 180 * BatRule::kStepsPerSecond; ++step) {
        battle.step();
        battle.field.cues.clear();
        fill_up(battle, OWN_SIDE, own);
        fill_up(battle, FOE_SIDE, monsters);
    }
    keep(battle.field.now);
}

}  // namespace

const bool battle_is_fast = add_figure(
    "battle: three minutes / ten frames", 1, [] { three_minutes(40, 150); }, [] { do_plain_work(10); });

const bool battle_grows = add_figure(
    "battle: 80 against 300 / 40 against 150", 2.5, [] { three_minutes(80, 300); }, [] { three_minutes(40, 150); });
