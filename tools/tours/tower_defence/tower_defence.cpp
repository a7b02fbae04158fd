/*
 * Registers visits to the tower defence, from its entry to a battle won or lost. The helpers build
 * on one another: open_td_team opens a level, open_td_battle fills the team there and starts the
 * fight, and end_td_battle cuts that fight short with a chosen result.
 */
#include "device/settings.h"
#include "tests/tower_defence/td_hands.h"
#include "tools/tours/tour.h"

namespace {

using namespace td_hands;

void open_td_team(int level) {
    // Overwrites the stored setting before the system is opened, so that a team page doesn't start
    // from what an earlier visit left in it.
    LCSetUserCfgStr("TdMbr", "");
    open_system(BAT_KND_TOWERD);
    open_level(level);
}

void open_td_battle(int level) {
    open_td_team(level);
    fill_team();
    tap("fold");
    start_battle();
}

void end_td_battle(bool won) {
    open_td_battle(5);
    // If no battle is running there is nothing to finish, and the visit goes on to its picture as
    // it is.
    if (BattleWorld* battle = world()) battle->ntf_debug_finish(won);
}

const bool tower_defence_visits[] = {
    tour.visit("td_entry", [] { open_system(BAT_KND_TOWERD); }),
    tour.visit("td_ranking", [] { open_system(BAT_KND_TOWERD), tap("btnRank"); }),
    tour.visit(
        "td_chapter", [] { open_system(BAT_KND_TOWERD), tap("tdlsts/#0"); }, 2),
    tour.visit("td_level_info", [] { open_td_team(5), tap("btnInfo"); }),
    tour.visit("td_team",
               [] {
                   open_td_team(5);
                   fill_team();
                   tap("heroB/@英雄");
                   take_picture("td_pool");
                   tap("fold");
               }),
    tour.visit("td_battle",
               [] {
                   open_td_battle(4);
                   build("a2", 0);
                   // This tap brings up the cards for a3, which have to be there before one is
                   // chosen. Counting starts at #0, so #4 is the fifth card.
                   tap("ScnTdBat/a3");
                   take_picture("td_battle_cards");
                   tap("tdCrdPut/cards/#4");
                   hurry(24);
                   drag("SklIcn2", "ScnTdBat/a1");
                   tap("ScnTdBat/a2");
               }),
    tour.visit(
        "td_won", [] { end_td_battle(true); }, 6),
    tour.visit(
        "td_lost", [] { end_td_battle(false); }, 6),
};

}  // namespace
