#pragma once

#include <vector>

#include "base/cells.h"
#include "protocol/territory_city.h"
#include "tables/territory/bounties.h"

class Label;
struct QvBagHERO;

/// Those that are done, then those on offer, then those under way; among them the best first. What is claimed or
/// unknown is left out.
std::vector<JxStructRewardTask> in_board_order(std::vector<JxStructRewardTask> tasks);

int64_t seconds_left_of(const JxStructRewardTask& task, const JXRwdTaskCsv& row, int64_t now);

/// What a new list costs the player now.
struct RefreshPrice {
    enum By { Free, Item, Gems } by = Free;
    ItemCount listed;
    int64_t charged = 0;  // half of the diamonds while bounties are doubled
};
RefreshPrice get_refresh_price(int32_t free_times, bool doubled);

/// The least heroes that do for all of a bounty's slots; none where there aren't enough. Who fights, governs or is
/// locked goes only where nobody else can.
std::vector<int64_t> check_quick_dispatch(const JXRwdTaskCsv& task, std::vector<const QvBagHERO*> heroes);

void show_bounty_name(Label& name, const JXRwdTaskCsv& task);  // in the colour of its quality, on paper

// Their windows, for the board
void show_dispatch_window(const JxStructRewardTask& task, int32_t warrants);
void show_bounty_level(int32_t level);
