#include "activity/spending.h"

#include "base/log.h"
#include "net/message_node.h"
#include "player/popups.h"

namespace {

bool exchange_failed(std::string_view reply, int32_t code, std::string_view tip) {
    if (code == 0) return false;
    log_line(reply, {{"Code", code}});
    show_tips_pop(tip);
    return true;
}

}  // namespace

std::vector<SpendStage> spend_stages() {
    std::vector<SpendStage> stages;
    for (const auto& [spent, state] : spend_ranking().mCosts) {
        if (const auto* tier = table_of<SpendTier>().find(joined_key(spend_ranking().mRnkId, spent)))
            stages.push_back({tier, static_cast<RewardState>(state)});
    }
    return stages;
}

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
        if (exchange_failed("Er1176", all.mCodes, "闪耀兑换数据获取失败")) return;
        events().raise(PUB_EXCH_INIT, all);
    });
    world.on([](const MsgSCOnExch& done) {
        if (exchange_failed("Er1178", done.mCodes, "闪耀兑换失败")) return;
        events().raise(PUB_EXCH_EVN, done);
    });
}
