#pragma once

#include <cstdint>

struct Account;

/// It follows from the VIP points in the bag; the veteran's is 6.
int32_t vip_level_of(const Account& account);
/// The value of a privilege at the player's level; 0 where he lacks it.
int32_t vip_privilege_of(const Account& account, int32_t number);
