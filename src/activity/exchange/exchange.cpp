#include "activity/exchange/exchange.h"

#include <algorithm>

#include "activity/kit/news.h"
#include "app/on_message.h"
#include "base/log.h"
#include "common/hub/calendar.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/once_red.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "player/bag_update.h"
#include "protocol/treasure_hunt.h"
#include "tables/activity/exchange.h"
#include "tables/activity/ids.h"
#include "tables/can_afford.h"

namespace {

/// By activity, how often each entry has been exchanged: the shining one's by their places, others by their rewards.
struct ExchangeCounts {
    std::map<int32_t, std::map<int32_t, int32_t>> actExchangeData;
};
auto& exchange_counts() { return session().get<ExchangeCounts>().actExchangeData; }

std::vector<const ActCsvExItemPool*> entries_of_exchange(int32_t activity) {
    if (activity == ACT_EXCH_ID) return get_pub_exch_cfg();
    const ActCsvExchange* row = get_act_exchange_data(activity);
    return row ? get_act_ex_item_pool(row->mPoolID) : std::vector<const ActCsvExItemPool*>();
}

std::optional<TimeWindow> getActExchangeActTime() {
    const ActCsvExchange* row = get_act_exchange_data(ACT_RCDH_ID);
    return row ? get_modoule_act_time(row->mSystemID) : std::nullopt;
}

bool can_exchange_coins() {
    const auto offers = get_exchange_offers(ACT_RCDH_ID);
    return offers && is_in_its_time(ACT_RCDH_ID) && std::ranges::any_of(*offers, [](const ExchangeOffer& offer) {
               return offer.left > 0 && can_afford(ItemCount{offer.row->mCoinID, offer.row->mCoinNum});
           });
}

bool shining_failed(std::string_view reply, int32_t code, std::string_view tip) {
    if (code == 0) return false;
    log_line(reply, {{"Code", code}});
    show_pop_tips(tip);
    return true;
}

void hear_exchanges(BaseNode& world) {
    on_message(world, [](const JexMsgActDuiHuanDataMsgAck& counts) {
        if (counts.mRet != 0) return add_dirty_red(RID_ACT_602240);
        exchange_counts()[counts.mActID] = counts.mItemList;
        tell_of_activity(counts.mActID, {RID_ACT_602240});
    });
    on_message(world, [](const JexMsgActDuiHuanGetMsgAck& done) {
        if (done.mRet == 0) sendActExchangeDataMsg(done.mActID);
    });
    on_message(world, [](const MsgSCExchGET& counts) {
        if (counts.mCodes != 0 && is_unbidden(MsgCSExchGET::kId)) return;  // his open window looks again by itself
        if (shining_failed("Er1176", counts.mCodes, "闪耀兑换数据获取失败")) return;
        exchange_counts()[ACT_EXCH_ID] = counts.mDatas;
        tell_of_activity(ACT_EXCH_ID);
    });
    on_message(world, [](const MsgSCOnExch& done) {
        if (shining_failed("Er1178", done.mCodes, "闪耀兑换失败")) return;
        events().raise(PUB_EXCH_EVN, done);
        sendActExchangeDataMsg(ACT_EXCH_ID);
    });
    keep_known(JexMsgActDuiHuanDataMsg{ACT_RCDH_ID}, with_activities(0.1));
}

}  // namespace

std::optional<std::vector<ExchangeOffer>> get_exchange_offers(int32_t activity) {
    if (!exchange_counts().contains(activity)) return {};
    std::vector<ExchangeOffer> offers;
    for (const ActCsvExItemPool* row : entries_of_exchange(activity))
        offers.push_back({row, get_exchange_left(activity, *row)});
    std::ranges::stable_sort(offers, {}, [](const ExchangeOffer& offer) {
        return std::pair{offer.left == 0, offer.row->mPoolIdx};
    });
    return offers;
}

int32_t get_exchange_left(int32_t activity, const ActCsvExItemPool& row) {
    const int32_t entry = activity == ACT_EXCH_ID ? row.mPoolIdx : row.mRewardID;
    return std::max(row.mExTimes - entry_or_empty(exchange_counts()[activity], entry), 0);
}

int32_t get_exchange_coin(int32_t activity) {
    const auto entries = entries_of_exchange(activity);
    return entries.empty() ? 0 : entries.front()->mCoinID;
}

void sendActExchangeDataMsg(int32_t activity) {
    if (activity == ACT_EXCH_ID) return void(JexSendMsgToS(MsgCSExchGET{}));
    JexSendMsgToS(JexMsgActDuiHuanDataMsg{activity});
}

void sendActExchangeGetMsg(int32_t activity, const ActCsvExItemPool& row, int32_t times) {
    const bool weekly = activity == ACT_EXCH_ID;
    if (!begin_for_all(weekly ? MsgCSOnExch::kId : JexMsgActDuiHuanGetMsg::kId)) return;
    if (weekly) return void(JexSendMsgToS(MsgCSOnExch{row.mPoolIdx, times}));
    JexSendMsgToS(JexMsgActDuiHuanGetMsg{activity, row.mRewardID, times});
}

void add_exchanges() {
    for (const int32_t activity : {ACT_RCDH_ID, ACT_EXCH_ID})
        get_main_ctrl().add(activity, [activity](const OpenRequest&) { createActExchangeView(activity); });
    set_act_time(ACT_RCDH_ID, getActExchangeActTime);
    set_act_time(ACT_EXCH_ID, [] { return get_modoule_week_time(ACT_EXCH_ID); });
    on_game_world(hear_exchanges);

    add_red_rule({.id = RID_ACT_602240, .lit = can_exchange_coins, .built = RedBuilt::OnRefresh});
    add_red_rule({.id = RID_ACT_602281,
                  .lit = [] { return is_once_red(RID_ACT_602281) && is_in_its_time(ACT_EXCH_ID); },
                  .built = RedBuilt::OnRefresh});
    refresh_reds_on(BAG_UPDATE, {RID_ACT_602240});
    refresh_reds_on(EVN_EVENT_TIMES, {RID_ACT_602240});
}
