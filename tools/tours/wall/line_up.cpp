// The line-up's editor over the campaign's castle, and the race bonus.

#include "battle/course/race_bonus.h"
#include "player/battle_bag.h"
#include "tools/tours/tour.h"

namespace {

// Nothing is opened first: a visit starts at the campaign's tab, where the guards can be tapped at
// once.
void change_a_hero() {
    tap("guard06");
    pass(1);
    take_picture("line_up_heroes");
    tap("race/btn_4");
    tap("guard02");
    pass(0.2);
    take_picture("line_up_hero_out");
    std::vector<const QvBagHERO*> heroes = get_battle_bag().get_units_by_kind(OBJT_HERO);
    // Leaves only heroes of race 4, the race whose button was tapped above, so that the one chosen
    // is among those shown. If the bag has none, first_of ends the visit.
    std::erase_if(heroes, [](const QvBagHERO* hero) { return hero->get_unit_race() != 4; });
    const std::string joins = "TeamChange/hero_" + std::to_string(first_of(heroes)->get_db_id());
    tap(joins);
    take_picture("line_up_hero_joined");  // the title introduces him
    // The same widget is tapped a second time, after the picture of him joining, and then the race
    // filter goes back to button 0.
    tap(joins);
    tap("race/btn_0");
    tap_at({0.5f, 0.22f});
}

const bool line_up_visits[] = {
    tour.visit("line_up_changed", change_a_hero),
    tour.visit("line_up_leader", [] { tap("MyLead"); }),
    tour.visit("line_up_armies", [] { tap("ArmY02"); }),
    tour.visit("line_up_buildings", [] { tap("build02"); }),
    tour.visit("line_up_empty_race",
               [] {
                   tap("build02");
                   pass(0.3);
                   tap("race/btn_2");
               }),
    tour.visit_as_newcomer("line_up_newcomer", [] { tap("guard06"); }),
    tour.visit("line_up_race_bonus",
               [] {
                   // The bonus is worked out from four fixed values, three of them alike, so the
                   // window doesn't depend on the account's own line-up.
                   create_bat_team_atr(race_bonus_of({1, 1, 1, 5}));
               }),
};

}  // namespace
