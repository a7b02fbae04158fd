#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "base/event.h"
#include "protocol/recharge.h"

class Node;

// The events that count what the player pays, whatever he buys. Sums are whole yuan. None: the server hasn't told yet.

/// Marks by id, as several events keep them: above 0 is taken.
inline bool is_marked(const std::map<int32_t, int32_t>& marks, int32_t id) {
    const auto mark = marks.find(id);
    return mark != marks.end() && mark->second > 0;
}

/// Days with a payment, and a box that is free on every day.
struct TopUpDays {
    int32_t stage = 0, dayNum = 0;
    int64_t lastTime = 0, lastGetTime = 0;  // when a day was last counted, and the box last taken
    std::map<int32_t, int32_t> giftList;    // by day

    RewardState state_of(int32_t day) const;
    bool box_waits() const;
    bool counts_next(int32_t day) const;  // a payment now would earn this day
    bool something_waits() const;
};
const std::optional<TopUpDays>& getLCHLGiftData();

/// What is paid during one week of the server.
struct Carnival {
    int32_t stage = 0, count = 0;
    std::map<int32_t, int32_t> giftList;  // by tier

    RewardState state_of(int32_t tier, int32_t yuan) const;
    bool something_waits() const;
};
const std::optional<Carnival>& getKFKHGiftData();
int64_t get_carnival_end();

/// What is paid today.
struct DailyTopUp {
    int32_t count = 0;
    std::vector<RechargeGift> giftList;  // of RECH_TYPE_DAILY the first one is the free box
    int32_t mRebate = 0;                 // of RECH_TYPE_PAYFAN: diamonds so far,
    int64_t mEndTM = 0;                  // and its end, by `get_local_time`; 0: it doesn't run

    bool something_waits() const;
};
const DailyTopUp* getDailyRechargeData(RechargeType kind = RECH_TYPE_DAILY);
/// Of RECH_TYPE_DDPAY: today's sum, a tier's state, and the first tier that waits (0: none).
int32_t get_today_pay();
RewardState get_daily_pay_st(int32_t tier);
int32_t get_daily_pay_pick();
inline bool is_daily_pay_red() { return get_daily_pay_pick() != 0; }
/// For the events' calendar; 0 where no rebate runs.
int64_t getPayFanEndTime();

void sendLCHLDataMsg();
void sendKFKHDataMsg();
void sendDailyRechargeDataMsg(RechargeType kind = RECH_TYPE_DAILY);
void hear_top_ups(Node& world);

inline constexpr EventKey<> EVN_TOP_UPS{"TopUps"};                  // one of these records is another
inline constexpr EventKey<int32_t> EVN_TOP_UP_TAKEN{"TopUpTaken"};  // this day of TopUpDays, or its box (0)
