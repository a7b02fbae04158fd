#pragma once

#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/small_activities.h"

class QvMsgNode;

/// What is on offer today only.
struct DailyDeals {
    std::vector<DailyDeal> deals;
    double change_at = 0;  // by the game's steady clock
};
inline DailyDeals& daily_deals() { return session().get<DailyDeals>(); }

/// How often the player has bought one; 0 for one that isn't on offer.
int32_t get_daily_buy_times(int32_t gift);
/// One more of it is paid for.
void count_daily_deal(int32_t gift);
/// Asks for the deals while none are known.
void try_send_daily_buy_msg();
void hear_daily_deals(QvMsgNode& world);

inline constexpr EventKey<> EVN_BUY_DAILY{"RefBuyDaily"};
