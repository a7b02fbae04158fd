#include "activity/spending.h"

#include "base/log.h"
#include "net/message_node.h"
#include "player/popups.h"

void hear_spending(QvMsgNode& world) {
    world.on([](const SCRnkUseGET& reply) {
        if (reply.mCodes != 0) log_line("Er1166", {{"Code", reply.mCodes}});
        spend_ranking() = reply.mRnkInf;
        events().raise(RNK_USE_EVN);
        events().raise(RNK_USE_RED);
    });
    world.on([](const SCPickUsePrz& taken) {
        if (taken.mCodes != 0 || taken.mRnkId != spend_ranking().mRnkId) return;
        for (const int32_t spent : taken.mCosts) spend_ranking().mCosts[spent] = REWARD_TAKEN;
        events().raise(RNK_USE_EVN);
        events().raise(RNK_USE_RED);
    });
}

void hear_exchange(QvMsgNode& world) {
    world.on([](const MsgSCExchGET& all) {
        if (all.mCodes != 0) return show_tips_pop("闪耀兑换数据获取失败");
        events().raise(PUB_EXCH_INIT, all);
    });
    world.on([](const MsgSCOnExch& done) {
        if (done.mCodes != 0) return show_tips_pop("闪耀兑换失败");
        events().raise(PUB_EXCH_EVN, done);
    });
}
