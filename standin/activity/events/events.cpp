#include "standin/activity/events/events.h"

#include "protocol/server_opening.h"
#include "standin/activity/rounds.h"
#include "standin/resets.h"
#include "tables/item_kinds.h"

int32_t day_of_round(int32_t system) {
    return static_cast<int32_t>((now_seconds() - start_of_round(system)) / 86'400) + 1;
}

std::vector<CfgCountPair> pay_out(StandIn& servers, const std::vector<ItemCount>& items, int32_t way) {
    std::vector<CfgCountPair> told;
    for (const ItemCount& item : items) {
        told.push_back({item.mCfgID, static_cast<int32_t>(item.mCount)});
        change_item(servers, item.mCfgID, told.back().mCount, way);
    }
    return told;
}

Refusal GiftCounter::sell_for_gems(StandIn& servers, const ActCsvGift* gift, int32_t way) {
    if (!gift || !gift->costs_gems()) return REFUSED;
    if (gift->mLimitTime > 0 && bought[gift->mGiftID] >= gift->mLimitTime) return NO_TRIES_LEFT;
    if (gift->mGiftPrice > 0) {
        if (const Refusal why = take_price(servers, {{ITM_MY_GEMS, gift->mGiftPrice}}, way)) return why;
    }
    deliver(servers, *gift, way);
    return GRANTED;
}

bool GiftCounter::deliver_paid(StandIn& servers, const ActCsvGift* gift, int32_t way) {
    if (gift) deliver(servers, *gift, way);
    return gift != nullptr;
}

void GiftCounter::deliver(StandIn& servers, const ActCsvGift& gift, int32_t way) {
    ++bought[gift.mGiftID];
    if (gift.is_daily()) daily_.push_back(gift.mGiftID);
    give(servers, gift.mReward, way);
}

void GiftCounter::begin_day() {
    for (const int32_t gift : std::exchange(daily_, {})) bought.erase(gift);
}

void answer_events(StandIn& servers) {
    const Account& account = servers.account;
    servers.on([&](const JexMsgServerKFDataMsg&) {
        return JexMsgServerKFDataMsgAck{account.server_opened, day_of_server(account) - 1};  // from 0
    });
    for (const auto answer : {answer_patrol, answer_goddess, answer_turntables, answer_tarot, answer_event_offers,
                              answer_hall_events, answer_festival})
        answer(servers);
}
