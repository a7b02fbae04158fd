// Opponents in the arena, and challenges that the player leaves to the server.

#include "protocol/arena.h"

#include "standin/battles.h"
#include "standin/neighbours.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/teams.h"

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

ArenSCJump play_quick_challenge(Account& account, const ArenCSJump& ask) {
    ArenSCJump reply{.mResult = 1, .mMyFormID = ask.mMyFormID, .mTgFormID = ask.mTgFormID, .mDstUid = ask.mDstUid};
    const auto own = team_of(account, BAT_KND_PvP1, ask.mMyFormID), other = team_of_neighbour(account, ask.mDstUid);
    if (!own || !other) return reply;
    reply.mResult = 0;
    reply.mWinRlt = play_duel(*own, *other, static_cast<uint64_t>(next_battle_number(account))).won();
    return reply;
}

}  // namespace

void answer_arena(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JxMsgArenaReq&) {
        const auto end = static_cast<int32_t>(now_seconds()) + weekly_reset_in();
        return JxMsgArenaRst{
            .mSessionId = 1, .mSesEndTime = end, .mPlayers = opponents(account, 0), .mWinPoint = 1'200, .mDFreeNum = 3};
    });
    servers.on([&](const JxMsgAUserRefreshReq&) { return JxMsgAUserRefreshRst{0, opponents(account, now_seconds())}; });
    servers.on([&](const ArenCSJump& ask) { return play_quick_challenge(account, ask); });
}
