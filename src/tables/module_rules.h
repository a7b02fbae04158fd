#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "tables/player_facts.h"

/// Whether the systems of the game are shown, open, over or about to start anew for this player. An entry is listed
/// when it is shown, and offered when it is open and not closed. An unknown system is hidden, locked and over.

enum ModuleRule : int32_t {
    RULE_ID_NONE = 0,
    RULE_ID_3 = 3,        // by weekday and hour
    RULE_ID_4 = 4,        // daily
    RULE_ID_11 = 11,      // days since the server opened
    RULE_ID_12 = 12,      // main stages cleared
    RULE_ID_13 = 13,      // the player's level
    RULE_ID_14 = 14,      // castle cities held
    RULE_ID_15 = 15,      // spirit level of the hall of valour
    RULE_ID_PERIOD = 16,  // between two moments
};

bool get_modoule_openSt(int32_t system, const ModuleFacts& facts = player_facts().module_facts());
/// The same without the extra threshold that the event of 100 draws sets for its entry.
bool get_modoule_open_sta(int32_t system, const ModuleFacts& facts = player_facts().module_facts());
bool get_modoule_ShowSt(int32_t system, const ModuleFacts& facts = player_facts().module_facts());
bool get_modoule_CloseSt(int32_t system, const ModuleFacts& facts = player_facts().module_facts());

/// The stage, level, day … from which a system is open, or shown; none where it is so by another rule.
std::optional<int32_t> module_opens_at(int32_t system, ModuleRule rule);
std::optional<int32_t> module_shows_at(int32_t system, ModuleRule rule);
/// Whether what was `before` has just come to that.
constexpr bool has_just_reached(std::optional<int32_t> threshold, int32_t before, int32_t now) {
    return threshold && before < *threshold && *threshold <= now;
}

/// Numbers of what is shown below a big module or one of its parts, 0 for the module's own row. The shop answers with
/// its pages' numbers.
std::vector<int32_t> get_module_sub_show(int32_t system, const ModuleFacts& facts = player_facts().module_facts());

/// Why a system can't be entered yet, as it is told to the player who touches it.
struct LockedTip {
    enum Form { Plain, Rich, Panel } form = Plain;  // Rich: words in {0xRRGGBB…} are coloured
    std::string text;
    std::string detail;  // of a panel
};
LockedTip module_unopen_tip(int32_t system);

bool is_modoule_time_show(int32_t system);

/// Seconds until the next reset, 0 without one. On a weekly reset hour 0 is the end of its day,
int64_t get_module_remain_refreshTime(int32_t system, const ModuleFacts& facts = player_facts().module_facts());
/// and here the moment of the next reset, where hour 0 is the day's beginning.
int64_t get_module_remain_refreshTime1(int32_t system, const ModuleFacts& facts = player_facts().module_facts());

struct TimeWindow {
    int64_t start = 0, end = 0;
};
/// When an event runs, or ran or will run next where it comes again every so many days.
std::optional<TimeWindow> get_modoule_act_time(int32_t system,
                                               const ModuleFacts& facts = player_facts().module_facts());
/// When a weekly event runs in this week.
std::optional<TimeWindow> get_modoule_week_time(int32_t system,
                                                const ModuleFacts& facts = player_facts().module_facts());
