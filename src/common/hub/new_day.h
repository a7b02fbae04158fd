#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "base/event.h"
#include "base/game_day.h"

class Node;

// Hours of the day at which the server starts something anew. They are noticed also when the app slept through them.

/// A game day has begun, and the server has had a moment for its own reset. Raised once, however many days have passed,
/// and only once where the server's clock swings around that hour. What only asks the server then, says so to
/// `keep_known` (questions.h).
inline constexpr EventKey<> EVN_NEW_DAY{"NewGameDay"};

/// The first moment after `time` at which it is one of these whole hours; 0 without any.
int64_t next_time_of_day(int64_t time, const std::vector<int32_t>& hours);

/// The same as EVN_NEW_DAY for other hours, for as long as the node lives.
void on_hours_passed(Node& node, std::vector<int32_t> hours, std::function<void()> callback);

/// The server has said when its next day begins, which is the device's 04:00 in one time zone only.
void expect_new_day(int64_t seconds);

void add_new_day();
