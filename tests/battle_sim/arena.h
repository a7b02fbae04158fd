#pragma once

#include <algorithm>
#include <string>

#include "battle/sim/battle.h"

/// A battle that doesn't end, with fighters put down one by one.
struct Arena : Battle {
    Arena() {
        setup.kind = BAT_KND_AUTO;
        setup.luck = false;
    }

    Fighter& put(uint8_t side, int32_t unit, BattlePoint at, const std::string& attributes = {}, int32_t level = 1) {
        Fighter& fighter = *field.find(make(side, unit));
        fighter.at = at;
        field.loadout(fighter).level = level;
        field.loadout(fighter).push("test", attributes);
        settle(fighter.id);
        return fighter;
    }

    /// In peace nobody does anything of their own accord.
    void begin(bool peace) {
        field.peace = peace;
        start();
        field.sides[OWN_SIDE].keeps = false;
        step();
    }

    void run(double seconds) {
        for (int i = 0; i < steps_of(seconds); ++i) step();
    }

    void give(Fighter& by, Fighter& to, int32_t status, float growth = 1) {
        give_status(field, by, to, field.book.status(status, 1), growth);
    }

    bool use(Fighter& by, int32_t skill) { return use_trigger(by.id, skill); }

    int count(int32_t unit) const {
        return static_cast<int>(std::ranges::count_if(
            field.fighters, [&](const Fighter& one) { return one.fights() && field.plan(one).unit == unit; }));
    }
};

inline double wounds(const Fighter& fighter) { return fighter.max_hp() - fighter.hp; }
