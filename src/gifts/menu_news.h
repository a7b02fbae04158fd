#pragma once

#include <cstdint>
#include <optional>
#include <set>

#include "base/event.h"
#include "common/hub/calendar.h"
#include "protocol/gift.h"
#include "protocol/opening_chest.h"
#include "protocol/opening_week.h"
#include "protocol/recharge.h"
#include "tables/activity/ids.h"

class QvMsgNode;

/// What the server said last of the offers that have a button in the hall: the left menus and the offers' own
/// windows read the same. None: it hasn't yet.
struct MenuNews {
    std::optional<JexMsgRechargeGiftDataMsgAck> first_recharge;
    std::optional<JexMsgLimitGiftDataMsgAck> limited;
    std::optional<JexMsgSLZXDataMsgAck> ten_draws;
    std::optional<JexMsgOnlineDataMsgAck> online;
    std::optional<JexMsgActSevenDayGiftMsgAck> seven_days;
    std::optional<JexMsgActKFQHOpMsgAck> hundred_draws;
    double limited_at = 0, online_at = 0;  // by the steady clock: their seconds count from there
    std::set<int32_t> seen_gifts;          // of the limited ones
};
MenuNews& menu_news();

/// The server has answered about this system, with news or with a refusal.
inline constexpr EventKey<int32_t> EVN_MENU_GIFT{"LeftMenuGift"};
inline void update_left_menu_gift(int32_t system) { events().raise(EVN_MENU_GIFT, system); }

void hear_menu_news(QvMsgNode& world);
void ask_menu_news(int32_t system);  // nothing where there is nothing to ask

// Limited gifts
struct RunningGift {
    double left = 0;  // seconds
    int32_t id = 0;
    auto operator<=>(const RunningGift&) const = default;
};
std::vector<RunningGift> get_limit_gifts();  // the one that ends first, first
double get_limit_gift_left();                // of that one; below 0: none runs
bool see_limit_gifts();                      // whether one of those that run is new; it isn't from now on
void close_limit_gift(int32_t id);           // it is paid for, though the server's list doesn't say so yet

// Rewards for being online
double get_seconds_online();
bool checkOnlineGiftGetState(size_t step);  // from 1: it is taken
bool is_online_gift_ready();
double get_online_wait();       // seconds until the next one; 0: one is ready
double getOnlineGiftActTime();  // seconds in which they can still be taken
bool is_last_online_gift_taken();
void take_last_online_gifts();  // their time is over; asks once, however many menus say so

// Events
inline constexpr int32_t kActivityKinds[] = {SID_ACT_KFQD, SID_ACT_TIMED, SID_ACT_DAILY};
bool getActOpenState();  // some kind of them runs
inline bool checkIsGiftGiveActTime() { return is_in_its_time(ACT_HLXZ_ID); }
