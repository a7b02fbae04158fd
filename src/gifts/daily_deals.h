#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/small_activities.h"

class Node;

/// What is on offer today only.
struct DailyDeals {
    std::vector<DailyDeal> deals;
    int64_t end = 0;  // by `get_local_time`; 0: the server doesn't say
};
inline DailyDeals& daily_deals() { return session().get<DailyDeals>(); }

/// How often the player has bought one; 0 for one that isn't on offer.
int32_t get_daily_buy_times(int32_t gift);
/// For the purchase road: a deal is on sale until the next ones are due.
std::optional<std::string> get_deal_offer(int32_t product);
/// One more of it is paid for.
void count_daily_deal(int32_t gift);
/// Asks for the deals while none are known.
void try_send_daily_buy_msg();
/// Their countdown ends when the server's day begins. Below a minute it says nothing about the day.
void hear_daily_deals(Node& world);

inline constexpr EventKey<> EVN_BUY_DAILY{"RefBuyDaily"};
