#pragma once

#include <cstdint>
#include <map>
#include <set>

class StandIn;

/// What the servers keep of towers, challenges, trials and dragons.
struct Instances {
    struct Tower {
        int32_t floor = 0, today = 0, yesterday = 0;
        std::set<int32_t> claimed;
        bool daily_taken = false;
    };
    struct Challenge {
        int32_t used = 0, wave = 0;
        int64_t harm = 0;
    };
    struct Trial {
        int32_t stage = 0, sweeps = 0;
    };
    std::map<int32_t, Tower> towers;
    std::map<int32_t, Challenge> challenges;
    std::map<int32_t, Trial> trials;
    int32_t dragon_tries = 0;
    int64_t dragon_harm = 0;
};

void answer_towers(StandIn& servers);
void answer_challenges(StandIn& servers);
void answer_trials(StandIn& servers);
void answer_dragons(StandIn& servers);
