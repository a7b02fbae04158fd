#pragma once

#include <variant>

#include "social/friends/friends_model.h"

/// What the one key does: it gives to as many friends as the day still allows and takes all points, or says why not.
std::variant<JxOneKeyFriendsShipMsg, std::string> plan_one_key(const std::vector<FriendItemStruct>& friends,
                                                               const FriendPoints& today);

/// What the player is told when points have gone or come; "" when none have.
std::string points_news(bool given, bool taken);
