#pragma once

#include <vector>

#include "battle/course/race_bonus.h"
#include "battle/course/recipe.h"
#include "battle/placement/ground.h"

struct QvPlayerTeam;

// What both sides bring onto the field, and the whole of the opponent's.

/// The objects of one unit, not yet initialised, and where each stands from the unit's own place.
struct UnitFigures {
    std::vector<Weak<BattleObj>> objects;
    std::vector<Vec2> offsets;
};
/// One for a hero, leader or building, one for each soldier of an army. None at all where one of them can't be made.
UnitFigures make_unit_figures(BattleWorld& world, const QvBagHERO& unit, Recipe recipe = {});

/// Puts a building on its slot, and initialises it.
void stand_on_slot(BattleObj& building, const PlacementGround& ground, bool own, int32_t slot);
/// Race, grade and level over a hero's head.
void add_race_color(const QvBagHERO& hero, BattleObj& object, float raise = 0);

std::vector<Weak<BattleObj>> load_my_archer(BattleWorld& world, const PlacementGround& ground);

/// His castle, archers and defence stand at the far end. Who is unknown or outside the field is left out; a member
/// without a place ends the loading.
struct LoadedOpponent {
    std::vector<Weak<BattleObj>> heroes;
    RaceBonus bonus;
};
LoadedOpponent load_target_pvp_team(const QvPlayerTeam& opponent, int32_t battle_kind, BattleWorld& world,
                                    const PlacementGround& ground);

struct TeamKind {
    TeamMemberType group;
    int32_t kind;  // OBJT_*
};
/// In the order in which they take the field.
extern const TeamKind kPlacedKinds[4];
int32_t get_pvp_member_max(int32_t kind);
