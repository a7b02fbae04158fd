#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>

#include "protocol/records.h"
#include "standin/deeds.h"

struct Account;

/// How often the player has done what, in some stretch of time.
class Tally {
public:
    void add(Deed deed, int64_t times = 1, int64_t what = 0);
    int64_t of(Deed deed, int64_t what = 0) const;  // 0: whatever it was about

private:
    std::map<std::pair<Deed, int64_t>, int64_t> counts_;
};

/// What the player has done for his tasks, and what he has had for it.
struct TaskBook {
    struct Period {
        Tally done;
        std::set<int32_t> taken;  // tasks
    };
    Period today, this_week, ever;  // the last one for main tasks; the journey counts by it too
    std::set<int32_t> milestones;

    int32_t chapter = 1;
    bool chapter_taken = false;  // only the last one stays when it is
    std::set<int32_t> missions;  // taken
};

/// How far the player is with a task, a main task or a mission. What each counts is a table of the servers' own.
int64_t progress_of(StandIn& servers, int32_t goal, const Tally& done);

inline RewardState reward_state(bool reached, bool taken) {
    return taken ? REWARD_TAKEN : reached ? REWARD_READY : REWARD_NOT_YET;
}
