#pragma once

#include <cstdint>
#include <string>

struct QvBagHERO;

/// The formations, the office and the bounty that would lose him, in words; "" for one who is free.
std::string duties_of(const QvBagHERO& hero);
/// Unlocked and free: he may be given for others without the player's touch, and only he is counted on.
bool is_spare_hero(int64_t hero);
