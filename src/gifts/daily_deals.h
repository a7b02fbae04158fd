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

void hear_daily_deals(QvMsgNode& world);

inline constexpr EventKey<> EVN_BUY_DAILY{"RefBuyDaily"};
