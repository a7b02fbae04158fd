#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "base/event.h"
#include "tables/module_rules.h"

// When activities and offers run. Tabs, countdowns and dots all ask here.

/// By the server's clock. Without a word of its feature, what the table of systems says; none where that has no time.
std::optional<TimeWindow> getActTime(int32_t system);

/// For an event that goes by the week, by another one, or by what the server says:
///
///     set_act_time(ACT_YJTH_ID, [] { return getActTime(ACT_YJXB_ID); });
void set_act_time(int32_t system, std::function<std::optional<TimeWindow>()> window);

/// The system is shown, and now lies between its start and its end.
bool is_in_its_time(int32_t system);

/// For what has no time of its own: a category of activities, a page of the welfare.
inline bool is_open_and_not_closed(int32_t system) {
    return get_modoule_openSt(system) && !get_modoule_CloseSt(system);
}

/// The player is led elsewhere: the activity window closes, and so do the treasure hunt, the exchange and the patrol.
inline constexpr EventKey<> CLOSE_ACTIVITY_WINDOWS{"CloseActivityWindows"};
