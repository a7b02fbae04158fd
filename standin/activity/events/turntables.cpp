// The turntables: no prize comes twice until its ring is opened again.

#include <algorithm>

#include "protocol/turntable.h"
#include "standin/activity/event_gifts.h"
#include "standin/activity/events/events.h"
#include "standin/activity/rounds.h"
#include "standin/deeds.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/activity/ids.h"
#include "tables/events/draws.h"

namespace {

constexpr int32_t kWheels[] = {ACT_TCCL_ID, ACT_TCZS_ID};
constexpr int32_t kResetsADay = 2;

struct Wheel {
    int32_t resets = kResetsADay;
    std::vector<int32_t> won;
    GiftCounter gifts;
};

Wheel& wheel_of(StandIn& servers, int32_t system) {
    return servers.account.of<std::map<int32_t, ByRound<Wheel>>>()[system].in(start_of_round(system));
}

Refusal spin(StandIn& servers, JexMsgActTurntableOpMsgAck& reply) {
    std::vector<int32_t>& won = wheel_of(servers, reply.mActID).won;
    std::vector<const ActCsvTurntableReward*> open;
    for (const ActCsvTurntableReward& row : table_of<ActCsvTurntableReward>().rows()) {
        if (row.mActID == reply.mActID && std::ranges::count(won, row.mIdx) == 0) open.push_back(&row);
    }
    const ActCsvTurntable* wheel = get_act_turntable_data(reply.mActID);
    const ActCsvTurntableReward* prize = draw_by_weight(open);
    if (!wheel || !prize) return REFUSED;
    if (const Refusal why = take_price(servers, {{wheel->mKeyID, wheel->mKeyNum}}, GETWAY_LUCKY_TURN)) return why;

    won.push_back(prize->mIdx);
    if (prize->mType == RING_OUTER) std::erase_if(won, is_inner_slot);
    if (prize->is_grand_prize() || (prize->mType == RING_OUTER && std::ssize(won) == kOuterSlots)) won.clear();
    reply.mIdx = prize->mIdx;
    reply.mItemList = pay_out(servers, prize->mReward, GETWAY_LUCKY_TURN);
    did(servers, Deed::EventDraw, 1, reply.mActID);
    return GRANTED;
}

Refusal reset_wheel(Wheel& wheel) {
    if (wheel.resets == 0) return NO_TRIES_LEFT;
    --wheel.resets;
    wheel.won.clear();
    return GRANTED;
}

}  // namespace

void answer_turntables(StandIn& servers) {
    for (const int32_t system : kWheels) {
        servers.for_veteran([&servers, system] {
            if (const auto* wheel = get_act_turntable_data(system))
                servers.account.items[wheel->mKeyID] = 12 * wheel->mKeyNum;
        });
        on_new_day(servers, [&servers, system] {
            wheel_of(servers, system).resets = kResetsADay;
            wheel_of(servers, system).gifts.begin_day();
        });
        sell_event_gifts(servers, system, [&servers, system](int32_t id, int32_t) {
            const ActCsvGift* gift = get_act_turntable_gift_data(id);
            if (const Refusal why = check_event_time(system)) return why;
            if (!gift || gift->mActID != system) return REFUSED;
            return wheel_of(servers, system).gifts.sell_for_gems(servers, gift, GETWAY_LUCKY_GIFT);
        });
    }
    sell(servers, [&](const Payment& paid) {
        const ActCsvGift* gift = get_act_turntable_gift_data(static_cast<int32_t>(paid.product));
        return gift && wheel_of(servers, gift->mActID).gifts.deliver_paid(servers, gift, GETWAY_LUCKY_GIFT);
    });

    servers.on([&](const JexMsgActTurntableDataMsg& ask) {
        const Wheel& wheel = wheel_of(servers, ask.mActID);
        return JexMsgActTurntableDataMsgAck{check_event_time(ask.mActID), ask.mActID, wheel.resets, wheel.won,
                                            wheel.gifts.bought};
    });
    servers.on([&](const JexMsgActTurntableOpMsg& ask) {
        JexMsgActTurntableOpMsgAck reply{check_event_time(ask.mActID), ask.mOp, ask.mActID};
        if (reply.mRet == 0)
            reply.mRet = ask.mOp == TURNTABLE_SPIN ? spin(servers, reply) : reset_wheel(wheel_of(servers, ask.mActID));
        return reply;
    });
}
