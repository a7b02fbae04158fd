// Week cards, the good gift, the chaos hero and the chest of the opening.

#include "standin/activity/events/offers.h"

#include "protocol/festival.h"
#include "protocol/opening_chest.h"
#include "standin/activity/events/events.h"
#include "standin/activity/rounds.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/activity/ids.h"
#include "tables/events/offers.h"

namespace {

constexpr int32_t kCardPeriods = 3;
constexpr int32_t kOpeningChest = 108025;

struct CardCycle {
    int32_t period = 1, today = 1;
    std::map<int32_t, OwnWeekCard> by_type;
};

CardCycle& card_cycle(StandIn& servers) {
    const int32_t age = get_week_card_age(day_of_server(servers.account)).value_or(0);
    CardCycle& cycle = servers.account.of<ByRound<CardCycle>>().in(age / kEventDays);
    cycle.period = age / kEventDays % kCardPeriods + 1;
    cycle.today = age % kEventDays + 1;
    return cycle;
}

struct ChaosWeek {
    std::set<int64_t> bought;
};
ChaosWeek& chaos_week(StandIn& servers) {
    return servers.account.of<ByRound<ChaosWeek>>().in(start_of_round(ACT_HDYX_ID));
}

struct OpeningChest {
    bool taken = false;
};

Refusal take_opening_chest(StandIn& servers) {
    if (servers.account.main_stage < get_opening_chest_stage()) return NOT_REACHED;
    if (std::exchange(servers.account.of<OpeningChest>().taken, true)) return ALREADY_TAKEN;
    give(servers, {{kOpeningChest, 1}}, GETWAY_GIFTGO);
    return GRANTED;
}

void answer_week_cards(StandIn& servers) {
    sell(servers, [&](const Payment& paid) {
        const ActCsvWeekCard* card = get_week_crd_cfg(paid.product);
        if (!card || card->mWeek == kFestivalPeriod) return false;
        return card_cycle(servers).by_type[card->mType].owned = true;
    });
    servers.on([&](const JexMsgActZKDataMsg& ask) {
        CardCycle& cycle = card_cycle(servers);
        return JexMsgActZKDataMsgAck{cycle.by_type[ask.mWeekTpye].tell(ask.mWeekTpye, cycle.period)};
    });
    servers.on([&](const JexMsgActZKGetMsg& ask) {
        CardCycle& cycle = card_cycle(servers);
        return JexMsgActZKGetMsgAck{cycle.by_type[ask.mWeekTpye].take(servers, ask, cycle.period, cycle.today)};
    });
}

void answer_good_gift(StandIn& servers) {
    const auto gifts = [&]() -> DailyGifts& {
        return servers.account.of<ByRound<DailyGifts>>().in(start_of_round(ACT_HLXZ_ID));
    };
    servers.on([gifts](const JexMsgActGoodGiftDataMsg&) {
        if (const Refusal why = check_event_time(ACT_HLXZ_ID)) return JexMsgActGoodGiftDataMsgAck{{why}};
        return JexMsgActGoodGiftDataMsgAck{gifts().tell(day_of_round(ACT_HLXZ_ID))};
    });
    servers.on([&servers, gifts](const JexMsgActGoodGiftGetMsg& ask) {
        if (const Refusal why = check_event_time(ACT_HLXZ_ID)) return JexMsgActGoodGiftGetMsgAck{{why}};
        return JexMsgActGoodGiftGetMsgAck{gifts().take(servers, ask.mDay, day_of_round(ACT_HLXZ_ID))};
    });
}

}  // namespace

WeekCard OwnWeekCard::tell(WeekCardType type, int32_t period) const {
    WeekCard card{0, type, period};
    for (int32_t day = 1; day <= kEventDays; ++day) {
        const WeekCardState open = owned ? WEEK_CARD_OPEN : WEEK_CARD_LOCKED;
        card.mItemList.push_back({day, free_taken.contains(day) ? WEEK_CARD_TAKEN : WEEK_CARD_OPEN,
                                  owners_taken.contains(day) ? WEEK_CARD_TAKEN : open});
    }
    return card;
}

WeekCardTaken OwnWeekCard::take(StandIn& servers, const WeekCardTake& ask, int32_t period, int32_t today) {
    const ActCsvWeekCard* row = get_act_week_card(period, ask.mDay, ask.mWeekTpye);
    const bool free = ask.mType != WEEK_CARD_OWNER, owners = ask.mType != WEEK_CARD_FREE;
    if (!row || ask.mDay > today || (owners && !owned)) return {NOT_REACHED};
    if ((free && free_taken.contains(ask.mDay)) || (owners && owners_taken.contains(ask.mDay))) return {ALREADY_TAKEN};
    std::vector<ItemCount> rewards;
    if (free) {
        free_taken.insert(ask.mDay);
        rewards = row->mReward1;
    }
    if (owners) {
        owners_taken.insert(ask.mDay);
        rewards.insert(rewards.end(), row->mReward2.begin(), row->mReward2.end());
    }
    give(servers, rewards, GETWAY_GIFTGO);
    return {0, ask.mWeekTpye, ask.mDay, ask.mType, WEEK_CARD_TAKEN};
}

GoodGift DailyGifts::tell(int32_t today) const {
    GoodGift days{0, today, {{today, REWARD_READY}}};
    for (const int32_t day : taken) days.mStates[day] = REWARD_TAKEN;
    return days;
}

GoodGiftTaken DailyGifts::take(StandIn& servers, int32_t day, int32_t today) {
    const ActCsvGoodGift* row = get_act_good_gift(day);
    if (!row || day != today) return {NOT_REACHED, day};
    if (!taken.insert(day).second) return {ALREADY_TAKEN, day};
    give(servers, row->mReward, GETWAY_GOODGIFT);
    return {0, day};
}

ChaosGift chaos_gift_of_week(StandIn& servers, int32_t ahead) {
    const auto& gifts = table_of<ActCsvChaosGift>().rows();
    if (gifts.empty()) return {};
    const auto week = static_cast<size_t>(start_of_round(ACT_HDYX_ID) / (7 * 86'400) + ahead);
    const int32_t gift = gifts[week % gifts.size()].mGiftID;
    return {0, gift, chaos_week(servers).bought.contains(gift)};
}

void answer_event_offers(StandIn& servers) {
    answer_week_cards(servers);
    answer_good_gift(servers);
    sell_only_while(servers, [&](const Payment& paid) -> std::optional<bool> {
        if (!get_act_chaos_gift(static_cast<int32_t>(paid.product))) return {};
        if (paid.product == chaos_gift_of_week(servers).mGiftID) return event_runs(ACT_HDYX_ID);
        return paid.product == chaos_gift_of_week(servers, kFestivalsHero).mGiftID &&
               festival_code(servers.account) == FESTIVAL_RUNS;
    });
    sell(servers, [&](const Payment& paid) {
        const ActCsvChaosGift* gift = get_act_chaos_gift(static_cast<int32_t>(paid.product));
        if (!gift) return false;
        chaos_week(servers).bought.insert(paid.product);
        give(servers, gift->mReward, GETWAY_CHAOSHERO);
        return true;
    });
    servers.on([&](const JexMsgActChaosGiftMsg&) {
        return JexMsgActChaosGiftMsgAck{event_runs(ACT_HDYX_ID) ? chaos_gift_of_week(servers) : ChaosGift{}};
    });
    servers.for_veteran([&] { servers.account.items.erase(kOpeningChest); });
    servers.on([&](const JexMsgActKFQHOpMsg& ask) {
        const Refusal why = ask.mOp == OPT_TAKE ? take_opening_chest(servers) : GRANTED;
        return JexMsgActKFQHOpMsgAck{why, ask.mActID, ask.mOp, servers.account.of<OpeningChest>().taken};
    });
}
