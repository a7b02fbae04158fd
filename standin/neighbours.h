#pragma once

#include "protocol/player_info.h"
#include "standin/account.h"

// People whom the player meets again and again: friends, opponents, who leads the rankings.

constexpr int32_t kNeighbours = 40;
constexpr int64_t kFirstNeighbour = 2'000'001;

/// All of them, the strongest first.
const std::vector<FriendsInfoStruct>& neighbours(Account& account);
