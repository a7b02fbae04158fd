// The goddess: a draw for every coin, and milestones for the number of draws.

#include "protocol/goddess.h"

#include <set>

#include "standin/activity/event_gifts.h"
#include "standin/activity/events/events.h"
#include "standin/activity/rounds.h"
#include "standin/deeds.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/activity/ids.h"
#include "tables/events/draws.h"

namespace {

struct Blessings {
    int32_t count = 0;
    std::set<int32_t> taken;
    GiftCounter gifts;

    RewardState state_of(const ActCsvGoddessTask& step) const {
        return taken.contains(step.mIdx) ? REWARD_TAKEN : count >= step.mPara ? REWARD_READY : REWARD_NOT_YET;
    }
};

Blessings& blessings(StandIn& servers) {
    return servers.account.of<ByRound<Blessings>>().in(start_of_round(ACT_NSZF_ID));
}

Refusal bless(StandIn& servers, JexMsgActGoddessOpMsgAck& reply) {
    std::vector<const ActCsvGoddessReward*> pool;
    for (const ActCsvGoddessReward& row : table_of<ActCsvGoddessReward>().rows()) pool.push_back(&row);
    if (pool.empty() || (reply.mNum != 1 && reply.mNum != 10)) return REFUSED;
    if (const Refusal why = take_price(servers, {{kBlessingCoin, reply.mNum}}, GETWAY_GODDESS)) return why;
    std::vector<ItemCount> drawn;
    for (int32_t each = 0; each < reply.mNum; ++each) {
        const ActCsvGoddessReward* row = draw_by_weight(pool);
        drawn.push_back({row->mItemID, row->mItemNum});
    }
    reply.mProg = blessings(servers).count += reply.mNum;
    reply.mItemList = pay_out(servers, drawn, GETWAY_GODDESS);
    did(servers, Deed::EventDraw, reply.mNum, ACT_NSZF_ID);
    return GRANTED;
}

Refusal take_milestones(StandIn& servers, const std::vector<int32_t>& steps) {
    Blessings& held = blessings(servers);
    for (const int32_t step : steps) {
        const ActCsvGoddessTask* row = get_act_goddess_task(step);
        if (!row || held.state_of(*row) == REWARD_NOT_YET) return NOT_REACHED;
        if (!held.taken.insert(step).second) return ALREADY_TAKEN;
        give(servers, {{row->mItemID, row->mItemNum}}, GETWAY_GODDESS);
    }
    return GRANTED;
}

}  // namespace

void answer_goddess(StandIn& servers) {
    servers.for_veteran([&] { servers.account.items[kBlessingCoin] = 14; });
    on_new_day(servers, [&] { blessings(servers).gifts.begin_day(); });
    sell(servers, [&](const Payment& paid) {
        const ActCsvGift* gift = get_act_goddess_gift(static_cast<int32_t>(paid.product));
        return blessings(servers).gifts.deliver_paid(servers, gift, GETWAY_GODDESS);
    });
    sell_event_gifts(servers, ACT_NSZF_ID, [&](int32_t gift, int32_t) {
        if (const Refusal why = check_event_time(ACT_NSZF_ID)) return why;
        return blessings(servers).gifts.sell_for_gems(servers, get_act_goddess_gift(gift), GETWAY_GODDESS);
    });

    servers.on([&](const JexMsgActGoddessDataMsg& ask) {
        const Blessings& held = blessings(servers);
        JexMsgActGoddessDataMsgAck all{check_event_time(ACT_NSZF_ID), ask.mActID, held.count, held.gifts.bought};
        for (const ActCsvGoddessTask& step : cfg_goddess_task()) all.mItemList[step.mIdx] = held.state_of(step);
        return all;
    });
    servers.on([&](const JexMsgActGoddessOpMsg& ask) {
        JexMsgActGoddessOpMsgAck reply{check_event_time(ACT_NSZF_ID), ask.mOp, ask.mActID, ask.mNum, ask.mList};
        if (reply.mRet == 0)
            reply.mRet = ask.mOp == GODDESS_BLESS ? bless(servers, reply) : take_milestones(servers, ask.mList);
        return reply;
    });
}
