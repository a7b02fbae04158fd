// The exchange of the treasure hunt's coins, and the weekly shining one.

#include "tables/activity/exchange.h"

#include "protocol/small_activities.h"
#include "protocol/treasure_hunt.h"
#include "standin/activity/rounds.h"
#include "standin/bag.h"
#include "tables/activity/ids.h"
#include "tables/item_kinds.h"

namespace {

using TimesExchanged = std::map<int32_t, int32_t>;
struct ExchangeRounds {
    std::map<int32_t, ByRound<TimesExchanged>> by_activity;
};

TimesExchanged& times_exchanged(StandIn& servers, int32_t activity) {
    return servers.account.of<ExchangeRounds>().by_activity[activity].in(start_of_round(activity));
}

/// `key` says by what the request names an entry.
Refusal exchange_coins(StandIn& servers, int32_t activity, const std::vector<const ActCsvExItemPool*>& entries,
                       int32_t ActCsvExItemPool::*key, int32_t id, int32_t times) {
    const auto entry = std::ranges::find(entries, id, key);
    if (const Refusal why = check_event_time(activity)) return why;
    if (entry == entries.end() || times < 1) return REFUSED;
    const ActCsvExItemPool& row = **entry;
    int32_t& done = times_exchanged(servers, activity)[id];
    if (times > row.mExTimes - done) return NO_TRIES_LEFT;
    if (const Refusal why = take_price(servers, {{row.mCoinID, int64_t{row.mCoinNum} * times}}, GETWAY_EXCHANGE))
        return why;
    done += times;
    hand_out(servers,
             {{row.mRewardKind == POL_HERO, row.mRewardID, row.mRewardNum * times, number_at(row.mRewardPara, 0)}},
             GETWAY_EXCHANGE);
    return GRANTED;
}

}  // namespace

void answer_exchanges(StandIn& servers) {
    servers.on([&](const JexMsgActDuiHuanDataMsg& ask) {
        return JexMsgActDuiHuanDataMsgAck{0, ask.mActID, times_exchanged(servers, ask.mActID)};
    });
    servers.on([&](const JexMsgActDuiHuanGetMsg& ask) {
        const ActCsvExchange* row = get_act_exchange_data(ask.mActID);
        const Refusal why = exchange_coins(servers, ask.mActID, get_act_ex_item_pool(row ? row->mPoolID : 0),
                                           &ActCsvExItemPool::mRewardID, ask.mItemID, ask.mNum);
        return JexMsgActDuiHuanGetMsgAck{why, ask.mActID, ask.mItemID, ask.mNum};
    });
    servers.on([&](const MsgCSExchGET&) { return MsgSCExchGET{0, times_exchanged(servers, ACT_EXCH_ID)}; });
    servers.on([&](const MsgCSOnExch& ask) {
        const Refusal why = exchange_coins(servers, ACT_EXCH_ID, get_pub_exch_cfg(), &ActCsvExItemPool::mPoolIdx,
                                           ask.mExchIdx, ask.mExchNum);
        return MsgSCOnExch{why, ask.mExchIdx, ask.mExchNum};
    });
}
