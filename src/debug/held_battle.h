#pragma once

#include <string>

#include "battle/world/world.h"

/// Keeps a battle still for a while. The battle may end meanwhile.
class HeldBattle {
public:
    explicit HeldBattle(BattleWorld& world) : name_(world.name()), held_(&world), still_(world.hold_still()) {}

    BattleWorld* world() const { return GetBattleWorld(name_) == held_ ? held_ : nullptr; }  // none once it is gone
    void let_go() { still_.end(); }

private:
    std::string name_;
    BattleWorld* held_;
    Subscription still_;
};
