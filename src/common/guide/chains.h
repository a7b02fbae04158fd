#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>

#include "tables/guide.h"

// What the guide's tables mean together. A guide is a chain of steps; what lies between two recorded ones is a stretch,
// which begins anew when the player loses his way in it.

/// How far a player has been led.
struct GuideRecord {
    int32_t step = 0;         // where he goes on; below 2: no guide is under way
    std::set<int32_t> marks;  // the guides, and the single steps, that he has seen

    friend bool operator==(const GuideRecord&, const GuideRecord&) = default;
};

std::set<int32_t> read_guide_marks(std::string_view text);
std::string write_guide_marks(const std::set<int32_t>& marks);

/// The guide whose chain has this step; none for steps that stand for themselves.
const SystemGuideCsv* get_guide_with(int32_t step);
/// Where this player goes on: none when no guide is under way, or when the tables have changed since.
const GuideCsv* get_step_under_way(const GuideRecord& record);

/// Two devices, or a device and the server: the marks of both hold, and the step of the one that is further.
GuideRecord join_guide_records(const GuideRecord& here, const GuideRecord& server);

/// The first guide that may begin after so many main stages; `event` is what has just happened, "" for nothing.
const SystemGuideCsv* find_due_guide(const GuideRecord& record, int32_t passed, std::string_view event = {});

/// Ends when the screen or a message says so, and then a number in it is a place on the wall.
bool waits_for_screen(const GuideCsv& step);
bool waits_for_battle(const GuideCsv& step);
int32_t stage_before(const GuideCsv& step);  // the main stage that must have been won; 0: none
/// The last one of its stretch.
const GuideCsv& end_of_stretch(const GuideCsv& step);
