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
    double change_at = 0;  // by the game's steady clock; 0: the server doesn't say
};
inline DailyDeals& daily_deals() { return session().get<DailyDeals>(); }

/// How often the player has bought one; 0 for one that isn't on offer.
int32_t get_daily_buy_times(int32_t gift);
/// For the purchase road: a deal is on sale until the next ones are due.
std::optional<std::string> get_deal_offer(int32_t product);
/// One more of it is paid for.
void count_daily_deal(int32_t gift);
/// Asks for the deals while none are on sale: none have come yet, or the question of the new day was refused.
void try_send_daily_buy_msg();
/// Their countdown ends when the server's day begins. Below a minute it says nothing about the day, and only the deals
/// are asked for again.
void hear_daily_deals(Node& world);

inline constexpr EventKey<> EVN_BUY_DAILY{"RefBuyDaily"};
