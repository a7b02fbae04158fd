#include "hall/menu_buttons.h"

#include <algorithm>
#include <utility>

#include "base/clock.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/server_day.h"
#include "common/popups/in_turn.h"
#include "gifts/menu_news.h"
#include "gifts/windows.h"
#include "hall/menu_items.h"
#include "player/battle_bag.h"
#include "tables/activity/ids.h"
#include "tables/gifts/ids.h"
#include "tables/module_rules.h"

namespace {

constexpr int32_t kShowAsNew = 1;  // the page of the limited gifts that says so

/// Both menus want to know it in the same moment, and once more when the server's day has come. On the way into the
/// hall the level and the stage come first; the menus are built after them, and ask then.
void ask_once(int32_t system) {
    if (!is_data_update()) return;
    struct AskedNews {
        std::map<int32_t, double> at;  // when each may be asked for again, by the steady clock
    };
    constexpr double kMoment = 1;  // second
    const double now = game_clock().steady();
    double& next = session().get<AskedNews>().at[system];
    if (now < next) return;
    next = now + kMoment;
    ask_menu_news(system);
}

bool runs(int32_t system) { return check_menu_system_open(system) && !check_menu_system_close(system); }

}  // namespace

bool MenuButtons::add_menu_item(int32_t system) {
    const CfgMenuITM* entry = get_item_menu(system);
    if (!entry || std::ranges::any_of(entry->mDelNd, [this](const auto& name) { return holds(name); })) return false;
    return held_.emplace(entry->mNodeN, system).second;
}

void MenuButtons::add(int32_t system) {
    if (add_menu_item(system)) changed_();
}

void MenuButtons::remove(std::string_view name) {
    if (held_.erase(std::string(name)) > 0) changed_();
}

// When the buttons are looked at --------------------------------------------------------------------------------------

void MenuButtons::build() {
    server_day = get_server_day();
    const auto changed = std::exchange(changed_, [] {});
    const auto before = std::exchange(held_, {});
    for (const CfgMenuITM* entry : get_order_menu_items()) {
        const CfgMenuITM::Built built = entry->menu_init_check_show();
        if (built == CfgMenuITM::Built::Yes) add_menu_item(entry->mSysID);
        if (built == CfgMenuITM::Built::Ask) ask_once(entry->mSysID);
    }
    // What the server said last holds until it has answered, so that no button blinks.
    for (const CfgMenuITM* entry : get_order_menu_items()) {
        if (!before.contains(entry->mNodeN) || holds(entry->mNodeN)) continue;
        updateGiftBtn(entry->mSysID == G_MRCZ_SYS_ID ? SID_SCHD : entry->mSysID);
    }
    changed_ = changed;
    changed_();
}

void MenuButtons::add_more_btns() {
    for (const int32_t system : {SID_DAILY_BUY, ACT_HDYX_ID}) {
        const CfgMenuITM* entry = get_item_menu(system);
        if (entry && entry->check_menu_is_show()) add(system);
    }
}

void MenuButtons::updateGiftBtn(int32_t system) {
    switch (system) {
        case G_SLZX_SYS_ID: return updateSLZXGiftBtn();
        case G_ZSJL_SYS_ID: return updateOnlineGiftBtn();
        case SID_SCHD: return updateRechargeGiftBtn();
        case SID_SXLB: return updateLimitGiftBtn();
        case SID_ACT_7DAY: return update7DaySignInBtn();
        case ACT_KFQH_ID: return updateKfqhActBtn();
        case G_XSLB_SYS_ID: return updateNoviceBtn();
        default: return;
    }
}

void MenuButtons::updateBtnByLevel() {
    const int32_t before = std::exchange(level, get_battle_bag().mPlyLvl);
    for (const CfgMenuITM* entry : get_order_menu_items()) {
        if (has_just_reached(module_opens_at(entry->mSysID, RULE_ID_13), before, level)) getGiftData(entry->mSysID);
    }
}

void MenuButtons::updateBtnByBatCount() {
    const int32_t before = std::exchange(count, get_battle_bag().get_main_cur_wave());
    const auto appears = [&](int32_t system) {
        return has_just_reached(module_shows_at(system, RULE_ID_12), before, count);
    };
    for (const CfgMenuITM* entry : get_order_menu_items()) {
        const int32_t system = entry->mSysID;
        if (system == SID_ACT ? std::ranges::any_of(kActivityKinds, appears) : appears(system)) getGiftData(system);
    }
}

void MenuButtons::getGiftData(int32_t system) {
    if (system == SID_ACT) return updateActivityBtn();
    if (system == ACT_HLXZ_ID) return updateHLXZBtn();
    if (system == F_FULI_ID && check_menu_system_open(system)) add(system);
    // These two wait for their turn, behind the online rewards and the first payment.
    if (system != G_SLZX_SYS_ID && system != G_MRCZ_SYS_ID) ask_once(system);
}

void MenuButtons::look_at_clocks() {
    if (const int32_t today = get_server_day(); std::exchange(server_day, today) != today) begin_day();
    if (menu_news().limited && get_limit_gift_left() < 0) remove("LimitBtn");
    if (online_runs_ && holds("OnlineBtn") && getOnlineGiftActTime() < 0) {
        online_runs_ = false;
        take_last_online_gifts();
    }
}

void MenuButtons::begin_day() {
    updateActivityBtn();
    if (menu_news().seven_days) update7DaySignInBtn();
    updateHLXZBtn();
}

// Each button's rule --------------------------------------------------------------------------------------------------

void MenuButtons::updateActivityBtn() { keep_if(runs(SID_ACT) && getActOpenState(), SID_ACT, "activityBtn"); }

/// The gifts for a first payment, and after them those for every day.
void MenuButtons::updateRechargeGiftBtn() {
    const auto& gifts = menu_news().first_recharge;
    if (!check_menu_system_open(SID_SCHD) || !gifts) return remove("rechargeBtn");
    const bool left =
        std::ranges::any_of(gifts->mGiftList, [](const auto& gift) { return gift.second < REWARD_TAKEN; });
    keep_if(left, SID_SCHD, "rechargeBtn");
    if (!left) updateMRCZBtn();
}

void MenuButtons::updateMRCZBtn() {
    if (!check_menu_system_open(G_MRCZ_SYS_ID)) return remove("mrczBtn");
    if (holds("mrczBtn")) return;
    add(G_MRCZ_SYS_ID);
    ask_once(G_MRCZ_SYS_ID);
}

void MenuButtons::updateLimitGiftBtn() {
    if (!check_menu_system_open(SID_SXLB)) return remove("LimitBtn");
    if (!menu_news().limited) return;
    const bool first = std::exchange(is_first_tag, false);
    keep_if(get_limit_gift_left() >= 0, SID_SXLB, "LimitBtn");
    if (!see_limit_gifts() || first || checkLimitGiftViewIsOpen()) return;
    open_in_turn(Unasked::Offer, "limited_gifts", [] {
        if (get_limit_gift_left() >= 0) get_main_ctrl().open_window(SID_SXLB, kShowAsNew);
    });
}

void MenuButtons::updateSLZXGiftBtn() {
    const auto& gift = menu_news().ten_draws;
    keep_if(runs(G_SLZX_SYS_ID) && gift && gift->mPaidTime <= 0, G_SLZX_SYS_ID, "SLZXBtn");
}

void MenuButtons::updateOnlineGiftBtn() {
    if (!check_menu_system_open(G_ZSJL_SYS_ID) || !menu_news().online) return remove("OnlineBtn");
    if (is_last_online_gift_taken()) {
        remove("OnlineBtn");
        return ask_menu_news(G_SLZX_SYS_ID);
    }
    if (!holds("OnlineBtn")) {
        remove("hdunsBtn");
        remove("chaoZBtn");
        add(G_ZSJL_SYS_ID);
    }
    online_runs_ = getOnlineGiftActTime() > 0;
    if (!online_runs_ && holds("OnlineBtn")) take_last_online_gifts();
}

/// The seventh login's gift can be taken for the rest of that day.
void MenuButtons::update7DaySignInBtn() {
    const int32_t logins = menu_news().seven_days ? menu_news().seven_days->mLoginDay : 0;
    if (!check_menu_system_open(SID_ACT_7DAY) || logins > 7) return remove("7DayBtn");
    if (logins == 7 && seventh_day_ <= 0) seventh_day_ = server_day;
    keep_if(logins < 7 || server_day <= seventh_day_, SID_ACT_7DAY, "7DayBtn");
}

void MenuButtons::updateHLXZBtn() {
    if (!get_modoule_ShowSt(ACT_HLXZ_ID)) return remove("hlxzBtn");
    if (checkIsGiftGiveActTime()) add(ACT_HLXZ_ID);
}

void MenuButtons::updateKfqhActBtn() {
    const auto& chest = menu_news().hundred_draws;
    if (!get_modoule_ShowSt(ACT_KFQH_ID) || !chest || chest->mState > 0) return remove("kfqhBtn");
    if (holds("kfqhBtn")) return;
    remove("DailyBtn");
    add(ACT_KFQH_ID);
}

void MenuButtons::updateNoviceBtn() {
    const CfgMenuITM* entry = get_item_menu(G_XSLB_SYS_ID);
    keep_if(entry && entry->menu_init_check_show() == CfgMenuITM::Built::Yes, G_XSLB_SYS_ID, "xshouBtn");
}
