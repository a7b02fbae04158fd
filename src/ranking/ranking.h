#pragma once

#include <cstdint>
#include <functional>

/// Who leads, in anything that can be counted. A feature with a ranking of its own takes collector.h and rank_parts.h.
void add_ranking();

/// The whole leaderboard of a type. One that the monument doesn't know has a plain title and plain scores.
void createRackDetailUI(int32_t type);

/// Where a feature knows the player's own score on a board better than the server's reply does.
void set_own_score(int32_t type, std::function<int64_t()> score);
