#include "activity/events/offer_states.h"

#include <algorithm>

#include "activity/festival.h"
#include "activity/kit/news.h"
#include "app/on_message.h"
#include "base/game_day.h"
#include "base/times.h"
#include "common/hub/calendar.h"
#include "common/hub/server_day.h"
#include "protocol/mall.h"
#include "tables/activity/ids.h"
#include "tables/events/offers.h"
#include "tables/system.h"

// Week cards ----------------------------------------------------------------------------------------------------------

WeekCardDay CardDays::day(int32_t day) const {
    const bool known = day >= 1 && day <= std::ssize(mItemList);
    return known ? mItemList[static_cast<size_t>(day - 1)] : WeekCardDay{.mDay = day};
}

std::optional<int32_t> CardDays::first_open(int32_t today) const {
    for (int32_t each = 1; each <= today && each <= std::ssize(mItemList); ++each) {
        if (day(each).mState1 == WEEK_CARD_OPEN || day(each).mState2 == WEEK_CARD_OPEN) return each;
    }
    return {};
}

void WeekCards::hear(Node& world) {
    on_message(world, [this](const JexMsgActZKDataMsgAck& card) {
        if (card.mRet != 0) return;
        cards_[card.mWeekTpye] = {card.mWeek, card.mItemList};
        tell_of_activity(ACT_ZKHD_ID, {RID_ACT_602280});
    });
    on_message(world, [this](const JexMsgActZKGetMsgAck& taken) {
        if (taken.mRet != 0) return;
        const auto card = cards_.find(taken.mWeekTpye);
        if (card != cards_.end() && taken.mDay >= 1 && taken.mDay <= std::ssize(card->second.mItemList)) {
            WeekCardDay& day = card->second.mItemList[static_cast<size_t>(taken.mDay - 1)];
            if (taken.mType == WEEK_CARD_FREE || taken.mType == WEEK_CARD_BOTH) day.mState1 = taken.mState;
            if (taken.mType == WEEK_CARD_OWNER || taken.mType == WEEK_CARD_BOTH) day.mState2 = taken.mState;
        }
        tell_of_activity(ACT_ZKHD_ID, {RID_ACT_602280});
    });
    on_message(world, [](const JexMsgMallBuyMsgAck& paid) {
        if (const ActCsvWeekCard* card = get_week_crd_cfg(paid.mGiftId))
            JexSendMsgToS(JexMsgActZKDataMsg{{static_cast<WeekCardType>(card->mType)}});
    });
}

const CardDays* WeekCards::getActWeekCardData(WeekCardType type) const {
    const auto card = cards_.find(type);
    return card == cards_.end() ? nullptr : &card->second;
}

bool WeekCards::getActWeekCardRedState() const {
    return std::ranges::any_of(
        cards_, [](const auto& card) { return card.second.first_open(get_week_card_day()).has_value(); });
}

std::optional<std::string> get_week_card_offer(int32_t product) {
    const ActCsvWeekCard* card = get_week_crd_cfg(product);
    if (!card) return {};
    const auto sells = [&](int32_t period) {
        const ActCsvWeekCard* first = get_act_week_card(period, 1, card->mType);
        return first && first->mCardID == product;
    };
    const CardDays* own = week_cards().getActWeekCardData(static_cast<WeekCardType>(card->mType));
    const auto& festivals = festival().card;
    const bool on_sale = (own && sells(own->mWeek) && is_in_its_time(ACT_ZKHD_ID)) ||
                         (festivals.mActSt == OfferState::Running && sells(festivals.mWeek));
    return on_sale ? "day " + std::to_string(game_day_start(get_local_time())) : "";
}

int32_t get_week_card_day() {
    if (!get_system_cfg(ACT_ZKHD_ID)) return get_week_day();
    return get_week_card_age(get_server_day()).value_or(0) % kEventDays + 1;
}

std::optional<TimeWindow> getActWeekCardTime() {
    constexpr int64_t kDayLength = 86'400;
    if (!get_week_card_age(get_server_day())) return get_modoule_week_time(ACT_ZKHD_ID);
    const int64_t start = game_day_start(get_local_time()) - (get_week_card_day() - 1) * kDayLength;
    return TimeWindow{start, start + kEventDays * kDayLength};
}

// The good gift -------------------------------------------------------------------------------------------------------

void GoodGiftState::hear(Node& world) {
    on_message(world, [this](const JexMsgActGoodGiftDataMsgAck& days) {
        if (days.mRet != 0) return;
        days_ = days;
        tell_of_activity(ACT_HLXZ_ID, {RID_LEFT_601090, RID_ACT_602340});
    });
    on_message(world, [this](const JexMsgActGoodGiftGetMsgAck& taken) {
        if (taken.mRet != 0) return;
        if (!days_) days_.emplace();
        days_->mStates[taken.mDay] = REWARD_TAKEN;
        tell_of_activity(ACT_HLXZ_ID, {RID_LEFT_601090, RID_ACT_602340});
    });
}

bool GoodGiftState::getActGoodGiftRedState() const {
    return days_ && entry_or_empty(days_->mStates, days_->mDay) == REWARD_READY;
}

// The chaos hero ------------------------------------------------------------------------------------------------------

namespace {

/// Each hero has a week, which begins at Monday's midnight.
bool is_from_this_week(int64_t told) {
    const auto monday = [](int64_t time) { return time - seconds_of_day(time) - (get_week_day(time) - 1) * 86'400; };
    return monday(told) == monday(get_local_time());
}

}  // namespace

void ChaosGiftState::hear(Node& world) {
    on_message(world, [this](const JexMsgActChaosGiftMsgAck& gift) {
        if (gift.mRet != 0) return;
        gift_ = gift;
        told_ = get_local_time();
        tell_of_activity(ACT_HDYX_ID);
    });
    on_message(world, [this](const JexMsgMallBuyMsgAck& paid) {
        if (!get_act_chaos_gift(static_cast<int32_t>(paid.mGiftId))) return;
        if (gift_ && gift_->mGiftID == paid.mGiftId) gift_->mState = 1;
        tell_of_activity(ACT_HDYX_ID);
        JexSendMsgToS(JexMsgActChaosGiftMsg{});
    });
}

std::optional<TimeWindow> ChaosGiftState::getChaosGiftActTime() const {
    return gift_ && gift_->mGiftID > 0 ? get_modoule_week_time(ACT_HDYX_ID) : std::nullopt;
}

bool ChaosGiftState::sells(int32_t product) const {
    return gift_ && gift_->mGiftID == product && is_from_this_week(told_) && is_in_its_time(ACT_HDYX_ID);
}

std::optional<std::string> get_chaos_offer(int32_t product) {
    if (!get_act_chaos_gift(product)) return {};
    const auto& hero = festival().hero;
    const bool festivals = hero.mGftID == product && hero.mActSt == OfferState::Running && is_from_this_week(hero.told);
    return festivals || chaos_gift().sells(product) ? "this week's" : "";
}
