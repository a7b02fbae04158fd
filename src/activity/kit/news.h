#pragma once

#include <cstdint>
#include <initializer_list>

#include "base/event.h"
#include "common/hub/questions.h"

// Activities keep what the server says whether a window is open or not, and tell of it by one event.

/// The record of the activity with this system id has changed.
///
///     listen(EVN_ACTIVITY, [this](const int32_t& activity) { if (activity == ACT_SMMZ_ID) updateView(); });
inline constexpr EventKey<int32_t> EVN_ACTIVITY{"Activity"};
/// Raises it, and has these dots asked anew.
void tell_of_activity(int32_t system, std::initializer_list<int32_t> reds = {});

/// An event has begun, ended or come to another day: what depends on its time looks different.
inline constexpr EventKey<> EVN_EVENT_TIMES{"EventTimes"};

/// A category has opened, or an event begun: time to ask the server.
inline constexpr EventKey<> EVN_ASK_ACTIVITIES{"AskActivities"};
/// All activities ask then and on the usual occasions, while some category is open; those of an event while it runs:
///
///     keep_known(JexMsgActTarotDataMsg{}, with_activities(0.4, ACT_MYTL_ID));
AskWhen with_activities(double seconds, int32_t event = 0);
