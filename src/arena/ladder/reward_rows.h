#pragma once

#include "common/cells/reward_row.h"
#include "ranking/rank_parts.h"
#include "tables/arena/rewards.h"

/// What some ranks are paid: "rank_reward" of the arenas' pieces.
struct RankRewardRow {
    static constexpr auto kTemplate = "rank_reward";
    RankPlace place;
    RewardRow* rewards;
    void bind(Binder& b) { b("", place)("rewards", rewards); }

    void show(int32_t rank, std::string_view band, const std::vector<ItemCount>& items);
};

/// A row for each range. Medals go to the first three rows, or with `by_rank` to ranges that begin with ranks 1 to 3.
void list_rank_rewards(List& list, RankRanges ranges, bool by_rank = false);
