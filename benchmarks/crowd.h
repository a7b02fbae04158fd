#pragma once

#include "battle/sim/battle.h"

/// Sends in so many of a side that it has this number on its feet again.
inline void fill_up(Battle& battle, uint8_t side, int wanted) {
    BattleField& field = battle.field;
    const int on_the_wall = side == OWN_SIDE ? 26 : 0;
    for (int there = field.sides[side].grid.size() + on_the_wall; there < wanted; ++there) {
        const int32_t some = field.serial;
        Fighter* fighter = field.find(battle.make(side, side == OWN_SIDE ? 4001 + some % 4 : 30001 + some % 12));
        if (!fighter) return;
        fighter->at = {60 + static_cast<float>(some * 97 % 960),
                       static_cast<float>(side == OWN_SIDE ? 700 + some * 53 % 300 : 900 + some * 61 % 860)};
        field.loadout(*fighter).strength = 5;
        battle.settle(fighter->id);
    }
}
