#pragma once

#include "protocol/player_info.h"
#include "standin/account.h"

// People whom the player meets again and again: friends, opponents, who leads the rankings.

constexpr int32_t kNeighbours = 40;  // of the player's own server
constexpr int64_t kFirstNeighbour = 11'000'101;
constexpr int32_t kHighestNeighbourLevel = 90;  // the first one's; each of the others has one less
constexpr int32_t kTravellers = 6;              // of the next one; they are met in the cross-server chat
constexpr int64_t kFirstTraveller = 12'000'101;

/// All neighbours, the strongest first.
const std::vector<FriendsInfoStruct>& neighbours(Account& account);

/// The card of a neighbour or a traveller, also to change it: a guild takes him in. None for anybody else.
FriendsInfoStruct* find_person(Account& account, int64_t id);
/// Somebody else whom `find_person` knows from now on, such as a robot.
void introduce(Account& account, FriendsInfoStruct card);
