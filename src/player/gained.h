#pragma once

#include <vector>

#include "player/things.h"
#include "protocol/gained_items.h"

/// What a message announces, as windows and cells show it.
Reward reward_of(const GainedItemRecord& record);

/// Rewards come message by message until a whole gain is there; then they are shown, each kind of gain in its own way.
/// While gems are merged one after the other they are held back.
struct GainedRewards {
    std::vector<Reward> waiting;
    bool held_back = false;
};
GainedRewards& gained_rewards();

/// Shows what was held back.
void try_show_reward_items();
