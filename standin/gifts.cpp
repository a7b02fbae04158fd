// Offers and small rewards that have a button in the hall.

#include "protocol/gift.h"
#include "protocol/opening_week.h"
#include "protocol/recharge.h"
#include "standin/server.h"

void answer_gifts(StandIn& servers) {
    servers.on([](const JexMsgRechargeGiftDataMsg&) {
        return JexMsgRechargeGiftDataMsgAck{.mGiftList = {{1, REWARD_NOT_YET}, {2, REWARD_NOT_YET}}};
    });
    servers.on([](const JexMsgLimitGiftDataMsg&) {
        return JexMsgLimitGiftDataMsgAck{
            .mItemList = {{.mID = 1, .mEndTime = 2 * 3600}, {.mID = 2, .mEndTime = 7 * 3600}}};
    });
    servers.on([](const JexMsgActSevenDayGiftMsg&) {
        return JexMsgActSevenDayGiftMsgAck{.mLoginDay = 2, .mStateList = {REWARD_TAKEN, REWARD_READY}};
    });
    servers.on([](const JexMsgOnlineDataMsg&) { return JexMsgOnlineDataMsgAck{}; });
}
