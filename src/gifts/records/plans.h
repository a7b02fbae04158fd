#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "base/event.h"
#include "protocol/records.h"

class Node;
struct GiftCsvFund;

// The growth fund and the two investments: bought once, they pay for a long time. None: the server hasn't told yet, and
// nothing is offered.

struct Fund {
    bool bought = false;
    std::map<int32_t, int32_t> giftList;  // by milestone: other than 0 is taken

    /// A milestone is ready by the player's progress alone; taking it needs the fund.
    RewardState state_of(const GiftCsvFund& milestone) const;
};
const std::optional<Fund>& getFundGiftData();
bool checkFundTaskIsCompleted(const GiftCsvFund& milestone);

struct Investment {
    int32_t stage = 0;
    bool bought = false;
    std::vector<RewardState> stateList;  // from day 1 on

    RewardState state_of(size_t place) const { return place < stateList.size() ? stateList[place] : REWARD_NOT_YET; }
    bool day_waits() const;
};
const Investment* getTouZiGiftData(int32_t plan);

/// What waits behind a purchase calls the player only until he has looked at it once.
bool is_fund_calling();
bool is_investment_calling(int32_t plan);
/// What he has paid for also calls him from outside the shop.
bool has_paid_reward_waiting();
void see_fund();
void see_investment(int32_t plan);

void sendFundDataMsg();
void sendTouZiDataMsg(int32_t plan);
/// Also keeps the privileges of purchase/privileges.h up with payments and days.
void hear_plans(Node& world);

inline constexpr EventKey<> EVN_FUND{"Fund"};
inline constexpr EventKey<int32_t> EVN_INVESTMENT{"Investment"};  // of this plan
