#pragma once

#include <cstdint>
#include <initializer_list>

#include "base/event.h"

// Activities keep what the server says whether a window is open or not, and tell of it by one event.

/// The record of the activity with this system id has changed.
///
///     listen(EVN_ACTIVITY, [this](const int32_t& activity) { if (activity == ACT_SMMZ_ID) updateView(); });
inline constexpr EventKey<int32_t> EVN_ACTIVITY{"Activity"};
/// Raises it, and has these dots asked anew.
void tell_of_activity(int32_t system, std::initializer_list<int32_t> reds = {});

/// Time to ask the server: when the hall stands, a category has opened, a day has begun or a break is mended, and
/// only while some category is open. Spread the requests by `send_staged`.
inline constexpr EventKey<> EVN_ASK_ACTIVITIES{"AskActivities"};
