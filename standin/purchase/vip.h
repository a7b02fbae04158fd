#pragma once

#include <cstdint>

struct Account;

/// The privileges that only the server applies, by their numbers in content/game/vip_privileges.csv.
inline constexpr int32_t VIP_IDLE_GOLD = 1, VIP_IDLE_HERO_EXP = 2;  // percent more
inline constexpr int32_t VIP_FAST_IDLES = 4, VIP_SHAKES = 5, VIP_ARENA_TRIES = 7, VIP_IDLE_HOURS = 14;

/// It follows from the VIP points in the bag; the veteran's is 6.
int32_t vip_level_of(const Account& account);
/// The value of a privilege at the player's level; 0 where he lacks it.
int32_t vip_privilege_of(const Account& account, int32_t number);
