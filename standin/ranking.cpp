// Opponents in the arena, and who leads the rankings.

#include "protocol/ranking.h"

#include "protocol/arena.h"
#include "standin/neighbours.h"
#include "standin/resets.h"
#include "standin/server.h"

namespace {

constexpr int32_t kOpponents = 5;

ArenaUser opponent(const FriendsInfoStruct& one) {
    return {.mUid = one.mUid,
            .mName = one.mStrNick,
            .mHead = std::to_string(one.mIcon),
            .mFrame = one.mFrame,
            .mBatVal = one.mPower,
            .mWinPoint = 1'000 + one.mUserLv * 5};
}

std::vector<ArenaUser> opponents(Account& account, int64_t from) {
    std::vector<ArenaUser> some;
    for (int64_t i = 0; i < kOpponents; ++i) {
        some.push_back(opponent(neighbours(account)[static_cast<size_t>((from + i) % kNeighbours)]));
    }
    return some;
}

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

    servers.on([&](const JxMsgArenaReq&) {
        const auto end = static_cast<int32_t>(now_seconds()) + weekly_reset_in();
        return JxMsgArenaRst{
            .mSessionId = 1, .mSesEndTime = end, .mPlayers = opponents(account, 0), .mWinPoint = 1'200, .mDFreeNum = 3};
    });
    servers.on([&](const JxMsgAUserRefreshReq&) { return JxMsgAUserRefreshRst{0, opponents(account, now_seconds())}; });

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
