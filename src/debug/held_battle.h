#pragma once

#include <string>

#include "battle/world/world.h"

/// Keeps a battle still for a while, and gives it back as it found it. The battle may end meanwhile.
class HeldBattle {
public:
    explicit HeldBattle(BattleWorld& world) : name_(world.name()), held_(&world), was_paused_(world.is_paused()) {
        world.pause_battle_world(true);
    }
    ~HeldBattle() { let_go(); }
    HeldBattle(const HeldBattle&) = delete;
    HeldBattle& operator=(const HeldBattle&) = delete;

    /// None once it is gone, or was let go.
    BattleWorld* world() const { return held_ && GetBattleWorld(name_) == held_ ? held_ : nullptr; }

    void let_go() {
        if (BattleWorld* held = world()) held->pause_battle_world(was_paused_);
        held_ = nullptr;
    }

private:
    std::string name_;
    BattleWorld* held_;
    bool was_paused_;
};
