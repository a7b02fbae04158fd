#pragma once

#include <set>

#include "protocol/good_gift.h"
#include "protocol/week_card.h"
#include "standin/refusals.h"

class StandIn;
struct Account;

// What the festival has once more.

/// A week card through one cycle.
struct OwnWeekCard {
    bool owned = false;
    std::set<int32_t> free_taken, owners_taken;

    WeekCard tell(WeekCardType type, int32_t period) const;
    WeekCardTaken take(StandIn& servers, const WeekCardTake& ask, int32_t period, int32_t today);
};

/// A gift for each day, which is lost when the day is missed.
struct DailyGifts {
    std::set<int32_t> taken;

    GoodGift tell(int32_t today) const;
    GoodGiftTaken take(StandIn& servers, int32_t day, int32_t today);
};

/// The gift of this week, or of one so many weeks ahead.
ChaosGift chaos_gift_of_week(StandIn& servers, int32_t ahead = 0);

/// When the festival is over; 0: it begins anew every Monday. Nobody is told beforehand.
struct FestivalEnd {
    int64_t time = 0;
};
int32_t festival_code(Account& account);  // of its replies

inline constexpr int32_t kFestivalsHero = 2;    // weeks ahead of the event's own
inline constexpr int32_t kFestivalPeriod = 51;  // of its card, in the table of week cards
