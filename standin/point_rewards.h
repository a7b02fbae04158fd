#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "base/cells.h"

class StandIn;
struct Account;

// The rewards that open when points of a kind (PKIND_*) reach a threshold. Tasks, the handbook, the arena and the
// rankings all claim theirs by the same messages.

/// Says how many points of a kind the player has. Of a kind that nobody counts, every reward can be taken.
void count_points(StandIn& servers, int32_t kind, std::function<int64_t()> points);

bool is_point_reward_taken(const Account& account, int32_t reward);
void renew_point_rewards(StandIn& servers, int32_t kind);  // they can be taken again: a new day, a new week

/// What an event puts into the chests while it runs; `more` is asked with a chest's id.
void add_to_point_rewards(StandIn& servers, std::function<std::vector<ItemCount>(int32_t reward)> more);
