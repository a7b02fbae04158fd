#include "tables/module_rules.h"

#include <cmath>

#include "base/cells.h"
#include "base/text.h"
#include "base/times.h"
#include "tables/activity/ids.h"
#include "tables/game_text.h"
#include "tables/shop/ids.h"
#include "tables/system.h"

namespace {

constexpr int64_t kHour = 3600, kDay = 24 * kHour;

int64_t number_of(const std::string& para, int64_t fallback = 0) {
    const auto number = to_number(para);
    return number ? static_cast<int64_t>(std::floor(*number)) : fallback;
}

/// What a condition compares its parameter with; none for kinds that compare nothing.
std::optional<int64_t> reached(int32_t kind, const ModuleFacts& facts) {
    switch (kind) {
        case RULE_ID_11: return facts.server_day;
        case RULE_ID_12: return facts.stage;
        case RULE_ID_13: return facts.player_level;
        case RULE_ID_14: return facts.cities;
        case RULE_ID_15: return facts.spirit_level;
        default: return std::nullopt;
    }
}

bool is_met(int32_t kind, const std::string& para, const ModuleFacts& facts) {
    const auto value = reached(kind, facts);
    return !value || number_of(para) <= *value;
}

struct WeekTime {
    int32_t day = 0;      // Monday 1 to Sunday 7
    int64_t seconds = 0;  // since its midnight

    explicit WeekTime(int64_t time) : day(get_week_day(time)), seconds(seconds_of_day(time)) {}
};

/// The hour that a list such as "1,10|6,8" has for a weekday: only its first entry counts.
std::optional<int64_t> hour_of_day(const std::string& list, int32_t day) {
    for (const ItemCount& entry : get_id_count_arry(list)) {
        if (entry.mCfgID == day) return entry.mCount;
    }
    return std::nullopt;
}

/// Open from an hour on to the end of the day, or from the day's beginning up to one.
bool is_in_week_hours(const SystemCsv& row, const ModuleFacts& facts) {
    const WeekTime now(facts.server_time);
    const int64_t hour = now.seconds / kHour;
    const auto opens = hour_of_day(row.mOpenPara, now.day), closes = hour_of_day(row.mClosePara, now.day);
    return (opens && *opens <= hour) || (closes && *closes > hour);
}

bool is_open(const SystemCsv& row, const ModuleFacts& facts) {
    return row.mOpenCdt == RULE_ID_3 ? is_in_week_hours(row, facts) : is_met(row.mOpenCdt, row.mOpenPara, facts);
}

int64_t next_daily(int64_t time, int64_t hour) {
    const int64_t wait = hour * kHour - WeekTime(time).seconds;
    return time + (wait > 0 ? wait : wait + kDay);
}

int64_t next_weekly(int64_t time, int64_t day, int64_t hour) {
    const WeekTime now(time);
    const int64_t wait = (day - now.day) * kDay + hour * kHour - now.seconds;
    return time + (wait > 0 ? wait : wait + 7 * kDay);
}

/// The moment of the next reset, 0 without one.
int64_t next_reset(const SystemCsv& row, int64_t now, bool midnight_ends_day) {
    if (row.mResetCdt == RULE_ID_4) return next_daily(now, number_of(row.mResetPara));
    if (row.mResetCdt != RULE_ID_3) return 0;
    const auto when = split_strs_to_number(row.mResetPara, '|');
    const auto day = static_cast<int64_t>(number_at(when, 0));
    auto hour = static_cast<int64_t>(number_at(when, 1));
    if (hour == 0 && midnight_ends_day) hour = 24;
    return day == 0 ? 0 : next_weekly(now, day, hour);
}

}  // namespace

bool get_modoule_open_sta(int32_t system, const ModuleFacts& facts) {
    if (facts.debug) return true;
    const SystemCsv* row = get_system_cfg(system);
    return row && is_open(*row, facts);
}

bool get_modoule_openSt(int32_t system, const ModuleFacts& facts) {
    constexpr int64_t kStageOf100Draws = 13;
    const SystemCsv* row = get_system_cfg(system);
    if (facts.debug || !row || system != ACT_KFQH_ID) return get_modoule_open_sta(system, facts);
    return facts.stage >= number_of(row->mShowPara, kStageOf100Draws);
}

bool get_modoule_ShowSt(int32_t system, const ModuleFacts& facts) {
    if (facts.debug) return true;
    const SystemCsv* row = get_system_cfg(system);
    return row && is_met(row->mShowCdt, row->mShowPara, facts);
}

bool get_modoule_CloseSt(int32_t system, const ModuleFacts& facts) {
    const SystemCsv* row = get_system_cfg(system);
    return !row || (row->mCloseCdt == RULE_ID_11 && is_met(row->mCloseCdt, row->mClosePara, facts));
}

std::optional<int32_t> module_opens_at(int32_t system, ModuleRule rule) {
    const SystemCsv* row = get_system_cfg(system);
    return row && row->mOpenCdt == rule ? std::optional(static_cast<int32_t>(number_of(row->mOpenPara))) : std::nullopt;
}

std::optional<int32_t> module_shows_at(int32_t system, ModuleRule rule) {
    const SystemCsv* row = get_system_cfg(system);
    return row && row->mShowCdt == rule ? std::optional(static_cast<int32_t>(number_of(row->mShowPara))) : std::nullopt;
}

namespace {

std::vector<int32_t> shown_pages(const ModuleFacts& facts) {
    std::vector<int32_t> pages;
    int32_t page = 0;
    for (const int32_t tab : get_system_shops()) {
        ++page;
        if (get_modoule_ShowSt(tab, facts)) pages.push_back(page);
    }
    return pages;
}

const ModuleNode* node_of(const SystemCsv& row) {
    const auto& modules = get_system_map();
    const auto big = modules.find(row.mRoot1);
    if (big == modules.end() || row.mRoot1 == 0 || row.mRoot3 != 0) return nullptr;
    if (row.mRoot2 == 0) return &big->second;
    const auto module = big->second.subTab.find(row.mRoot2);
    return module == big->second.subTab.end() ? nullptr : &module->second;
}

}  // namespace

std::vector<int32_t> get_module_sub_show(int32_t system, const ModuleFacts& facts) {
    const SystemCsv* row = get_system_cfg(system);
    if (!row) return {};
    if (system == SID_SHOP) return shown_pages(facts);
    std::vector<int32_t> shown;
    if (const ModuleNode* node = node_of(*row)) {
        for (const auto& [number, child] : node->subTab) {
            if (get_modoule_ShowSt(child.mSystemId, facts)) shown.push_back(number);
        }
    }
    return shown;
}

LockedTip module_unopen_tip(int32_t system) {
    const SystemCsv* row = get_system_cfg(system);
    if (!row) return {LockedTip::Plain, get_game_text(1302, "敬请期待"), ""};
    const auto text = [&](int32_t id, std::string_view fallback) {
        return format_game_text(id, fallback, {row->mSystemNa, row->mOpenPara});
    };
    if (row->mTipsType > 0) {
        return {LockedTip::Panel, text(93000001, "%s未开放，请通关主线{0x00FF00%s关}"), row->mSubDesc};
    }
    switch (row->mOpenCdt) {
        case RULE_ID_12: return {LockedTip::Rich, text(2194, "%s未开放，请通关主线{0x00FF00%s关}"), ""};
        case RULE_ID_13: return {LockedTip::Rich, text(2195, "%s未开放，等级要求:{0x00FF00%s级}"), ""};
        case RULE_ID_14: return {LockedTip::Rich, text(35000118, "%s未开放，占领城市要求:{0x00FF00%s座}"), ""};
        default:
            if (row->mSubTipsID > 0) return {LockedTip::Rich, row->mSystemNa + "未开放\n" + row->mSubDesc, ""};
            return {LockedTip::Rich, text(2196, "%s未开放，敬请期待"), ""};
    }
}

bool is_modoule_time_show(int32_t system) {
    const SystemCsv* row = get_system_cfg(system);
    return !row || !row->mHideTime;
}

int64_t get_module_remain_refreshTime(int32_t system, const ModuleFacts& facts) {
    const SystemCsv* row = get_system_cfg(system);
    const int64_t next = row ? next_reset(*row, facts.server_time, true) : 0;
    return next == 0 ? 0 : next - facts.server_time;
}

int64_t get_module_remain_refreshTime1(int32_t system, const ModuleFacts& facts) {
    const SystemCsv* row = get_system_cfg(system);
    return row ? next_reset(*row, facts.server_time, false) : 0;
}

std::optional<TimeWindow> get_modoule_act_time(int32_t system, const ModuleFacts& facts) {
    const SystemCsv* row = get_system_cfg(system);
    if (!row) return std::nullopt;
    const int64_t open = row->mOpenCdt == RULE_ID_PERIOD ? number_of(row->mOpenPara) : 0;
    const int64_t close = row->mCloseCdt == RULE_ID_PERIOD ? number_of(row->mClosePara) : 0;
    const int64_t period = number_of(row->mResetPara) * kDay;
    const int64_t past = facts.server_time - open;
    const int64_t round = period > 0 ? (past >= 0 ? past / period : -((-past + period - 1) / period)) : 0;
    return TimeWindow{open + round * period, close + round * period};
}

std::optional<TimeWindow> get_modoule_week_time(int32_t system, const ModuleFacts& facts) {
    const SystemCsv* row = get_system_cfg(system);
    if (!row || row->mOpenCdt != RULE_ID_3 || row->mCloseCdt != RULE_ID_3) return std::nullopt;
    const WeekTime now(facts.server_time);
    const auto moment = [&](const std::string& para) {
        const auto when = split_strs_to_number(para.substr(0, para.find('|')), ',');  // more are for the days between
        const auto day = static_cast<int64_t>(number_at(when, 0)), hour = static_cast<int64_t>(number_at(when, 1));
        return facts.server_time + (day - now.day) * kDay - now.seconds + hour * kHour;
    };
    return TimeWindow{moment(row->mOpenPara), moment(row->mClosePara)};
}
