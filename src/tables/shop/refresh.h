#pragma once

#include <cstdint>

/// The diamonds for which a shop, by the server's id, gets new goods when the player has had it do so that often: a few
/// times none, then more each time.
int64_t get_shop_refresh_cost(int32_t shop, int32_t refreshed);
