#include "player/offers.h"

#include "base/clock.h"
#include "base/log.h"
#include "net/message_node.h"
#include "player/events.h"
#include "player/messages.h"

bool can_buy_tq_gift(int32_t gift) {
    const auto found = offers().gifts.find(gift);
    return found == offers().gifts.end() || found->second == 0;
}

void close_tq_gift_buy(int32_t gift) { offers().gifts[gift] = 1; }

void hear_offer_messages(QvMsgNode& world) {
    world.on([](const MsgSCDayBUY& today) {
        if (today.mCodes != 0) return log_line("Er1164", {{"Code", today.mCodes}});
        offers().deals = today.mDatas;
        offers().deals_change_at = game_clock().steady() + today.mRefTM;
        events().raise(EVN_CITY_MENU);
        events().raise(EVN_BUY_DAILY);
    });
    world.on([](const SCRnkUseGET& reply) {
        if (reply.mCodes != 0) log_line("Er1166", {{"Code", reply.mCodes}});
        offers().spending = reply.mRnkInf;
        events().raise(RNK_USE_EVN);
        events().raise(RNK_USE_RED);
    });
    world.on([](const SCYJiuCrd& reply) {
        if (reply.mCodes != 0) return;
        for (const auto& [gift, state] : reply.mGiftSt) offers().gifts[gift] = state;
        for (const auto* key : {&EVN_YJIU_CARD, &EVN_PRI_MTH, &EVN_PRI_SUPER, &EVN_MALL_RED}) events().raise(*key);
    });
    world.on([](const SCSuperTQ& reply) {
        if (reply.mCodes != 0) return;
        offers().super_boxes = reply.mRwnCnt;
        offers().gifts[prisup_crd_gift_id] = reply.mPaySta;
        events().raise(EVN_PRI_SUPER);
        events().raise(EVN_MALL_RED);
    });
}
