#include "hall/menu_items.h"

#include <algorithm>
#include <array>
#include <functional>

#include "base/text.h"
#include "base/times.h"
#include "common/server_day.h"
#include "hall/menu_news.h"
#include "player/offers.h"
#include "tables/module_rules.h"
#include "tables/system_ids.h"

namespace {

bool runs(int32_t system) { return get_modoule_openSt(system) && !get_modoule_CloseSt(system); }

bool in_its_time(int32_t system) {
    const auto window = get_modoule_act_time(system);
    return window && window->start <= get_local_time() && get_local_time() < window->end;
}

/// The gifts for a first payment, and after them those for every day.
bool first_gifts_are_taken(bool taken) {
    const auto& gifts = menu_news().first_recharge;
    return gifts && !gifts->mGiftList.empty() &&
           std::ranges::all_of(gifts->mGiftList, [](const auto& gift) { return gift.second >= REWARD_TAKEN; }) == taken;
}

/// The seventh login's gift can be taken for the rest of that day.
bool seven_days_run() {
    MenuNews& news = menu_news();
    if (!news.seven_days || news.seven_days->mLoginDay > 7) return false;
    if (news.seven_days->mLoginDay < 7) return true;
    if (news.last_day == 0) news.last_day = get_server_day();
    return get_server_day() <= news.last_day;
}

/// Besides being open, some features have a button only while there is something to get.
bool has_something(int32_t system) {
    const MenuNews& news = menu_news();
    switch (system) {
        case SID_SCHD: return first_gifts_are_taken(false);
        case G_MRCZ_SYS_ID: return first_gifts_are_taken(true);
        case SID_SXLB: return get_limit_gift_left() >= 0;
        case G_SLZX_SYS_ID: return news.ten_draws && news.ten_draws->mPaidTime <= 0;
        case G_ZSJL_SYS_ID: return get_online_wait().has_value();
        case SID_ACT_7DAY: return seven_days_run();
        case SID_ACT: return std::ranges::any_of(std::array{SID_ACT_KFQD, SID_ACT_TIMED, SID_ACT_DAILY}, runs);
        case ACT_KFQH_ID: return news.hundred_draws && news.hundred_draws->mState == 0;
        case SID_DAILY_BUY: return !offers().deals.empty();
        case ACT_HLXZ_ID: return in_its_time(ACT_HLXZ_ID);
        case G_ZHULI_SYS_ID: return false;  // nobody runs a boost yet
        default: return true;
    }
}

bool is_wanted(const CfgMenuITM& entry) {
    if (entry.mbShow) return true;
    const bool open = get_modoule_openSt(entry.mSysID) || entry.mSysID == ACT_HDYX_ID;  // that one is announced before
    return open && get_modoule_ShowSt(entry.mSysID) && !get_modoule_CloseSt(entry.mSysID) &&
           has_something(entry.mSysID);
}

}  // namespace

void CfgMenuITM::read(const CsvRow& row) {
    mbShow = row.flag("IsShow");
    mWhere = row.integer("where");
    mSysID = row.integer("sysID");
    mRedID = row.integer("redId");
    mNodeN = row.text("itmNm");
    mbOnce = row.flag("isTk");
    const std::string barred_by = row.text("itmOnly");
    for (const std::string_view name : string_split(barred_by, '|')) {
        if (!name.empty()) mDelNd.emplace_back(name);
    }
    mIcnRs = row.text("icnRes");
}

void load_menu_items() { table_of<CfgMenuITM>().load(); }

std::vector<const CfgMenuITM*> get_menu_show_items() {
    const auto& table = table_of<CfgMenuITM>();
    std::vector<const CfgMenuITM*> wanted;
    for (const CfgMenuITM& entry : table.rows()) {
        if (table.find(entry.mSysID) == &entry && is_wanted(entry)) wanted.push_back(&entry);
    }
    const auto barred = [&](const CfgMenuITM* entry) {
        return std::ranges::any_of(entry->mDelNd, [&](const std::string& name) {
            return std::ranges::any_of(wanted, [&](const CfgMenuITM* other) { return other->mNodeN == name; });
        });
    };
    std::vector<const CfgMenuITM*> shown;
    std::ranges::copy_if(wanted, std::back_inserter(shown), std::not_fn(barred));
    return shown;
}

std::string get_menu_clock(const CfgMenuITM& entry) {
    if (entry.mSysID == SID_SXLB) return to_hh_mm_ss(std::max(get_limit_gift_left(), 0.0));
    if (entry.mSysID != G_ZSJL_SYS_ID) return "";
    const double wait = get_online_wait().value_or(0);
    return wait > 0 ? format_seconds(wait) : "可领取";
}
