#pragma once

#include <map>
#include <optional>
#include <string>

#include "base/owner.h"
#include "protocol/good_gift.h"
#include "protocol/week_card.h"
#include "tables/module_rules.h"

class Node;

/// What the player has taken of one week card in this cycle.
struct CardDays {
    int32_t mWeek = 1;                   // the period
    std::vector<WeekCardDay> mItemList;  // from day 1 on

    WeekCardDay day(int32_t day) const;  // one that the server left out is untouched
    bool is_locked() const { return day(1).mState2 == WEEK_CARD_LOCKED; }
    /// The first day up to `today` on which something waits.
    std::optional<int32_t> first_open(int32_t today) const;
};

inline constexpr WeekCardType kWeekCardTypes[] = {WEEK_CRD_T1, WEEK_CRD_T2, WEEK_CRD_T3};

/// The three week cards. Changes are told as ACT_ZKHD_ID.
class WeekCards {
public:
    void hear(Node& world);
    const CardDays* getActWeekCardData(WeekCardType type) const;  // none before its first reply
    bool getActWeekCardRedState() const;

private:
    std::map<WeekCardType, CardDays> cards_;
};
inline WeekCards& week_cards() { return session().get<WeekCards>(); }

/// For the purchase road: what an owner gets at once changes with the day, and everything with the cycle. The festival
/// has such a card, too.
std::optional<std::string> get_week_card_offer(int32_t product);
int32_t get_week_card_day();  // 1 to 7; days and cycles turn at 04:00
std::optional<TimeWindow> getActWeekCardTime();

/// The gift for each day. Changes are told as ACT_HLXZ_ID.
class GoodGiftState {
public:
    void hear(Node& world);
    const std::optional<GoodGift>& getActGoodGiftData() const { return days_; }
    bool getActGoodGiftRedState() const;

private:
    std::optional<GoodGift> days_;
};
inline GoodGiftState& good_gift() { return session().get<GoodGiftState>(); }

/// The chaos hero of this week. Changes are told as ACT_HDYX_ID.
class ChaosGiftState {
public:
    void hear(Node& world);
    const std::optional<ChaosGift>& getActChaosGiftData() const { return gift_; }
    std::optional<TimeWindow> getChaosGiftActTime() const;  // none in a week without one
    bool sells(int32_t product) const;

private:
    std::optional<ChaosGift> gift_;
    int64_t told_ = 0;  // when, by `get_local_time`
};
inline ChaosGiftState& chaos_gift() { return session().get<ChaosGiftState>(); }
/// The same; the festival has a hero of its own.
std::optional<std::string> get_chaos_offer(int32_t product);
