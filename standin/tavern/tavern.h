#pragma once

#include <map>

#include "base/random.h"
#include "protocol/tavern.h"

/// What the servers keep of the tavern.
struct Tavern {
    static constexpr int32_t kHopesAWeek = 3, kHighDrawsForWish = 30;

    Random dice{20};
    std::map<int32_t, PubRecruitData> today;  // by draw
    std::map<int32_t, int32_t> wished;        // by draw: a unit
    int32_t hopes_left = kHopesAWeek;
    int32_t high_draws = 0, high_draws_left = kHighDrawsForWish;

    struct Offer {
        int64_t hero = 0;
        int32_t unit = 0;
    } offer;  // of the exchange; a new one takes the place of one that was never answered
};

/// A hero of this race, 0 for any, whose highest grade is `rank`; never `but`. 0 where there is none.
int32_t roll_hero(Random& dice, int32_t race, int32_t rank, int32_t but = 0);

class StandIn;
void answer_hero_exchange(StandIn& servers);
