// The patrol: steps for tokens, medals for a full bar, the treasury, gifts, and what top-ups earn.

#include "protocol/patrol.h"

#include <algorithm>

#include "standin/activity/events/events.h"
#include "standin/activity/rounds.h"
#include "standin/deeds.h"
#include "standin/point_rewards.h"
#include "standin/resets.h"
#include "standin/territory/land.h"
#include "standin/till.h"
#include "tables/activity/exchange.h"
#include "tables/activity/ids.h"
#include "tables/events/patrol.h"

namespace {

struct PatrolWeek {
    int32_t count = 0;
    std::map<int32_t, int32_t> exchanged;
    GiftCounter gifts;
    int32_t cents = 0;
    std::map<int32_t, int32_t> offers_taken;
};

PatrolWeek& patrol_week(StandIn& servers) {
    return servers.account.of<ByRound<PatrolWeek>>().in(start_of_round(ACT_XUNS_ID));
}

JexMsgActXunShiOpMsgAck walk(StandIn& servers, const JexMsgActXunShiOpMsg& ask) {
    const ActCsvXunShi* patrol = get_act_xunshi_data(ask.mID);
    const auto& pool = get_act_xunshi_reward(servers.account.of<Peerage>().title);
    if (!patrol || pool.empty() || (ask.mNum != 1 && ask.mNum != MAX_PROG)) return {REFUSED, ask.mID};
    if (const Refusal why = check_event_time(ACT_XUNS_ID)) return {why, ask.mID};
    if (const Refusal why = take_price(servers, {{patrol->mCoinID, ask.mNum}}, GETWAY_115)) return {why, ask.mID};

    int32_t& count = patrol_week(servers).count;
    std::vector<ItemCount> found;
    for (int32_t step = 0; step < ask.mNum; ++step) {
        const ActCsvXunShiReward* row = draw_by_weight(pool);
        found.push_back({row->mCfgID, row->mCount});
        if (++count % MAX_PROG == 0) pay_out(servers, {kFullBarPrize}, GETWAY_115);
    }
    did(servers, Deed::EventDraw, ask.mNum, ACT_XUNS_ID);
    return {0, ask.mID, ask.mNum, count % MAX_PROG, pay_out(servers, found, GETWAY_115)};
}

Refusal trade_medals(StandIn& servers, const JexMsgActXunShiBuyMsg& ask) {
    const ActCsvXunShi* patrol = get_act_xunshi_data(ask.mID);
    if (!patrol || ask.mNum < 1) return REFUSED;
    if (const Refusal why = check_event_time(ACT_XUNS_ID)) return why;
    const auto& pool = get_act_ex_item_pool(patrol->mPoolID);
    const auto found = std::ranges::find(pool, ask.mItemID, &ActCsvExItemPool::mRewardID);
    if (found == pool.end()) return REFUSED;
    const ActCsvExItemPool& goods = **found;
    int32_t& exchanged = patrol_week(servers).exchanged[ask.mItemID];
    if (ask.mNum > goods.mExTimes - exchanged) return NO_TRIES_LEFT;
    if (const Refusal why = take_price(servers, {{goods.mCoinID, goods.mCoinNum * ask.mNum}}, GETWAY_116)) return why;
    exchanged += ask.mNum;
    give(servers, {{goods.mRewardID, goods.mRewardNum * ask.mNum}}, GETWAY_116);
    return GRANTED;
}

Refusal take_patrol_offer(StandIn& servers, int32_t id) {
    const ActCsvXunShiTH* tier = table_of<ActCsvXunShiTH>().find(id);
    PatrolWeek& week = patrol_week(servers);
    if (const Refusal why = check_event_time(ACT_XUNS_ID)) return why;
    if (!tier || week.cents < tier->mCount * 100) return NOT_REACHED;
    if (!week.offers_taken.emplace(id, 1).second) return ALREADY_TAKEN;
    give(servers, tier->mReward, GETWAY_PATROL_TOTAL);
    return GRANTED;
}

void answer_patrol_offers(StandIn& servers) {
    on_payment(servers, [&](const Payment& paid) {
        if (!event_runs(ACT_XUNS_ID)) return;
        patrol_week(servers).cents += paid.cents;
        servers.push(JexMsgActXunShiTHNotifyMsgAck{});
    });
    servers.on([&](const JexMsgActXunShiTHDataMsg&) {
        const PatrolWeek& week = patrol_week(servers);
        return JexMsgActXunShiTHDataMsgAck{check_event_time(ACT_XUNS_ID), week.cents, week.offers_taken};
    });
    servers.on([&](const JexMsgActXunShiTHGetMsg& ask) {
        return JexMsgActXunShiTHGetMsgAck{take_patrol_offer(servers, ask.mID)};
    });
}

std::vector<ItemCount> tokens_in_chest(int32_t chest) {
    const ActCsvXunShi* patrol = get_act_xunshi_data(ACT_XUNS_ID);
    if (!patrol || !event_runs(ACT_XUNS_ID) || !patrol->mKeyNum.contains(chest)) return {};
    return {{patrol->mCoinID, patrol->mKeyNum.at(chest)}};
}

}  // namespace

void answer_patrol(StandIn& servers) {
    servers.for_veteran([&] {
        servers.account.items[kFullBarPrize.mCfgID] = 45;
        if (const ActCsvXunShi* patrol = get_act_xunshi_data(ACT_XUNS_ID)) servers.account.items[patrol->mCoinID] = 36;
        patrol_week(servers).count = 7;
    });
    on_new_day(servers, [&] {
        patrol_week(servers).gifts.begin_day();
        if (!cfg_xun_shi_th().empty()) patrol_week(servers).offers_taken.erase(cfg_xun_shi_th().front().mID);
    });
    add_to_point_rewards(servers, tokens_in_chest);
    sell(servers, [&](const Payment& paid) {
        const ActCsvGift* gift = get_act_xunshi_gift(static_cast<int32_t>(paid.product));
        return patrol_week(servers).gifts.deliver_paid(servers, gift, GETWAY_PATROL_GIFT);
    });

    servers.on([&](const JexMsgActXunShiDataMsg& ask) {
        const PatrolWeek& week = patrol_week(servers);
        return JexMsgActXunShiDataMsgAck{
            check_event_time(ask.mID), ask.mID, week.count % MAX_PROG, week.count, week.exchanged, week.gifts.bought};
    });
    servers.on([&](const JexMsgActXunShiOpMsg& ask) { return walk(servers, ask); });
    servers.on([&](const JexMsgActXunShiBuyMsg& ask) {
        return JexMsgActXunShiBuyMsgAck{trade_medals(servers, ask), ask.mID, ask.mItemID, ask.mNum};
    });
    servers.on([&](const JexMsgActXunShiZBuyMsg& ask) {
        Refusal why = check_event_time(ACT_XUNS_ID);
        if (!why)
            why =
                patrol_week(servers).gifts.sell_for_gems(servers, get_act_xunshi_gift(ask.mGiftID), GETWAY_PATROL_GIFT);
        return JexMsgActXunShiZBuyMsgAck{why, ask.mGiftID, ask.mGiftType};
    });
    answer_patrol_offers(servers);
}
