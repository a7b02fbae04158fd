#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

class BattleObj;
class BattleWorld;
class BonusSource;
struct QvBagHERO;

/// How somebody of the store, or of an opponent's team, comes into a battle.
struct Recipe {
    bool own = true;
    const BonusSource* source = nullptr;  // whose temple and statues help it; none: the player's, with his runes
    double factor = 1;                    // of an army's strength
    std::string dress;                    // an archer's
    const char* lost = nullptr;           // the log's word for one that can't be made; none: the usual one
};

/// A hero, leader, soldier, building or archer as strong as its owner has made it. It still needs its place and
/// `apply_obj_init`. None, and a line in the log, where the world doesn't know such a unit.
///
///     if (BattleObj* hero = make_battle_unit(world, unit)) {
///         hero->initPosition(place);
///         hero->apply_obj_init(OBJ_ST_IDLE);
///     }
BattleObj* make_battle_unit(BattleWorld& world, const QvBagHERO& unit, const Recipe& recipe = {});

/// The player's archers, as many as their level says and in its dresses. They too still need their places.
std::vector<BattleObj*> make_own_archers(BattleWorld& world);

/// The player's castle, with its wall at `wall`; like a unit it is still to be initialised.
BattleObj* create_self_castle_obj(BattleWorld& world, float wall = 530);

// The same for an object that is there already

void apply_hero_props(BattleObj& object, const QvBagHERO& hero, const Recipe& recipe = {});
void apply_leader_props(BattleObj& object, const QvBagHERO& leader, const Recipe& recipe = {});
void apply_army_props(BattleObj& object, const QvBagHERO& army, const Recipe& recipe = {});
void init_cpp_build(BattleObj& object, const QvBagHERO& building, const Recipe& recipe = {});
void apply_castle_props(BattleObj& castle, int32_t level, double power);
void apply_build_tech(BattleObj& object, const QvBagHERO& building);
/// All that his owner has made of him since, while he stands in the battle.
void reload_hero_equips(BattleObj& object, const QvBagHERO& hero);

/// What the level tables make of a leader or a soldier, as properties with their values.
using UnitProps = std::vector<std::pair<int32_t, double>>;
UnitProps leader_props(int32_t unit, int32_t command, int32_t level);  // without armour break
UnitProps army_props(int32_t unit, int32_t level, double factor = 1);
