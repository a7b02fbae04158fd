#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/geometry.h"
#include "protocol/formation.h"

class BattleObj;
class BattleWorld;
class IdleSlots;
struct QvBagHERO;

/// Puts what the player owns into the idle battle, as strong as he has made it. Each call takes those away that it
/// brought the last time, so the show goes on while the line-up changes.
class IdleDefenders {
public:
    IdleDefenders(BattleWorld& world, const IdleSlots& slots) : world_(world), slots_(slots) {}

    void put_group(TeamMemberType group);  // of the main stage's line-up
    void put_archers();
    /// How hard those on the wall strike; 1 is a wall of fresh heroes. Combat power also counts what kills nobody.
    double strength() const;

    struct Castle {
        double life = 0, armour = 0;  // with what the heroes on its wall add
    };
    Castle put_castle();

private:
    void put_hero(const QvBagHERO& hero, int32_t slot);
    void put_building(const QvBagHERO& building, int32_t slot);
    void put_leader(const QvBagHERO& leader);
    void put_army(const QvBagHERO& army, int32_t slot);

    BattleObj* make(TeamMemberType group, const QvBagHERO& unit, const std::string& dress = {});
    void clear(TeamMemberType group);
    Vec2 foot_in(TeamMemberType group, int32_t slot) const;

    BattleWorld& world_;
    const IdleSlots& slots_;
    std::map<TeamMemberType, std::vector<int32_t>> objects_;  // the castle's under TEAM_TYPE_NONE
};
