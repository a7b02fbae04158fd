#pragma once

#include <cstdint>
#include <string>

struct QvBagHERO;

/// Whatever would lose him, in words: formations, an office, a bounty, the temple, his soul's partner, an exchange that
/// is paid for. "" for one who is free.
std::string duties_of(const QvBagHERO& hero);
/// Unlocked and free: he may be given for others without the player's touch, and only he is counted on.
bool is_spare_hero(int64_t hero);
