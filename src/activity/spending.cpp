#include "activity/spending.h"

#include "base/log.h"
#include "net/message_node.h"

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
