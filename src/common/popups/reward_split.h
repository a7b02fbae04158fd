#pragma once

#include <vector>

#include "player/things.h"

/// Why some of a gain went to the mail instead of the bag.
enum RewardMail : int32_t {
    RDATA_NORMAL = 0,    // all is in the bag
    RDATA_HBAG_MAX = 1,  // no room for heroes
    RDATA_IBAG_MAX = 2,  // no room for things
    RDATA_INUM_MAX = 3,  // more of one thing than a stack holds
    RDATA_BAG_MAX = 4,   // no room for either
};

/// A gain as screens list it: what doesn't stack has a cell for each one.
struct ShownRewards {
    std::vector<Reward> bag, mailed;
    RewardMail dataType = RDATA_NORMAL;
};
ShownRewards reward_filter_data(const std::vector<Reward>& rewards);
