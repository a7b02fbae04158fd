#include "instances/rules.h"

#include <algorithm>

#include "base/game_text.h"
#include "tables/constant.h"
#include "tables/instances/ids.h"
#include "tables/instances/sky.h"
#include "tables/system.h"

std::string instance_name(int32_t system) {
    const SystemCsv* row = get_system_cfg(system);
    return row ? row->mSystemNa : "";
}

std::string open_days_words(int32_t system, std::string_view between) {
    static constexpr const char* kDays[] = {"一", "二", "三", "四", "五", "六", "日"};
    std::string days;
    for (const OpenDay& open : get_open_days(system)) {
        if (!days.empty()) days += between;
        days += get_game_text(1291 + open.day, kDays[open.day - 1]);
    }
    return days.empty() ? "" : get_game_text(1290, "周") + "{0x00FF00" + days + "}" + get_game_text(1291, "开启");
}

int32_t quick_target(int32_t tower, int32_t current, int32_t cleared_today) {
    const int32_t target = (current + 4) / 5 * 5;
    if (current == 1 || current == target || !get_copy_sky_data(tower, target)) return 0;
    return tower != ENDLESS && target - current + int64_t{cleared_today} >= get_const_value(CBATTLE_SKY) ? 0 : target;
}

NextMilestone next_milestone(int32_t current, std::vector<int32_t> claimed, int32_t step, int32_t last_floor) {
    const int32_t passed = current - 1;
    int32_t floor = step;
    while (std::ranges::count(claimed, floor) > 0) floor += step;
    if (floor <= passed) return {NextMilestone::Waits, floor};
    if (current <= last_floor) return {NextMilestone::Ahead, passed + step - passed % step};
    return {NextMilestone::AllDone, passed};
}

TrialRow trial_row_state(const DailyCsvTrial& stage, int32_t passed, int32_t main_stage) {
    if (main_stage < stage.mUnlockLv) return TrialRow::Locked;
    if (stage.mTrialNum <= passed) return stage.mTrialNum == passed ? TrialRow::Sweep : TrialRow::Swept;
    return stage.mTrialNum - 1 == passed ? TrialRow::Fight : TrialRow::Waiting;
}

SweepsLeft sweeps_left(int32_t used) {
    const double free = get_const_value(TRIAL_FREE) - std::max(used, 0);
    return {free > 0, static_cast<int32_t>(free > 0 ? free : std::max(free + get_const_value(TRIAL_BUY), 0.0))};
}
