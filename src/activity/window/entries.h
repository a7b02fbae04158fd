#pragma once

#include <cstdint>
#include <optional>
#include <vector>

/// An activity's picture in the daily or the limited-time tab. A touch opens its system by the hub, so the tabs know no
/// window; when it is listed, the calendar says.
struct ActivityEntry {
    int32_t category;  // SID_ACT_DAILY or SID_ACT_TIMED
    int32_t system;
    int32_t page;  // a week card's type
    const char *name, *line;
    int32_t picture;  // its number
    const char* animation;
    int32_t red;  // 0: none
};

/// Those that run now, in the order in which their tabs list them.
std::vector<const ActivityEntry*> running_entries(std::optional<int32_t> category = {});

/// The categories that the activity window offers now. One without anything to show isn't.
std::vector<int32_t> getSubActList();
