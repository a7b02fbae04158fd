#pragma once

#include <cstdint>
#include <functional>
#include <vector>

// Some of what the server says holds until a time that it names: an offer, a shop's goods, a day's tasks.

/// From that end on, the server is asked until it names a later one: it may begin its day a little late, and each offer
/// has an hour of its own. `end` is by `get_local_time`; 0: never.
void ask_past_end(std::function<int64_t()> end, std::function<void()> ask);

/// The end of what has `seconds` left. With none left, the server hasn't begun the next one: what it had named before
/// still holds.
int64_t named_end(int64_t seconds, int64_t before);
/// Of several, the latest that is over, or else the next; 0 without any.
int64_t end_to_watch(const std::vector<int64_t>& ends);

void add_named_ends();
