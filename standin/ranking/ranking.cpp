// Who leads the rankings.

#include "protocol/ranking.h"

#include "protocol/battle.h"
#include "standin/neighbours.h"
#include "standin/server.h"

namespace {

RankItem ranked(const FriendsInfoStruct& one, int32_t type) {
    return {.iType = type,
            .id = one.mUid,
            .point = one.mPower,
            .strNick = one.mStrNick,
            .strIcon = std::to_string(one.mIcon),
            .strFrame = one.mFrame};
}

}  // namespace

void answer_rankings(StandIn& servers) {
    Account& account = servers.account;

    servers.on([](const BatMsgCSRank& ask) { return BatMsgSCRank{0, ask.mRnkType, 7}; });
    servers.on([&](const JexMsgRankDetailDataMsg& ask) {
        JexMsgRankDetailDataMsgAck all{.mType = ask.mType, .mSelfPoint = account.power, .mMyRank = 27};
        for (const FriendsInfoStruct& one : neighbours(account)) {
            if (ask.mCount == 0 || all.mRankItem.size() < static_cast<size_t>(ask.mCount)) {
                all.mRankItem.push_back(ranked(one, ask.mType));
            }
        }
        return all;
    });
    servers.on([&](const JexMsgRankDataMsg&) {
        JexMsgRankDataMsgAck first;
        for (const int32_t type : {1, 8, 10401, 10402, 10501, 10502, 10503, 20101, 99999}) {
            first.mRankItem.push_back(ranked(neighbours(account)[static_cast<size_t>(type % kNeighbours)], type));
        }
        return first;
    });
}
