// The player's own card and those of others, and friends.

#include "protocol/friends.h"
#include "standin/neighbours.h"
#include "standin/server.h"
#include "tables/player_tables.h"

namespace {

constexpr int32_t kFriends = 12;

FriendsInfoStruct card(Account& account, int64_t id) {
    for (const FriendsInfoStruct& one : neighbours(account)) {
        if (one.mUid == id) return one;
    }
    return {.mUid = id,
            .mUserLv = account.level,
            .mPower = account.power,
            .mIcon = account.icon,
            .mStrNick = account.nick,
            .mFrame = std::to_string(account.frame)};
}

}  // namespace

void answer_people(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexMsgPlayerInfo& ask) {
        return JexMsgPlayerInfoACK{{.mUid = ask.mUid,
                                    .mUserLv = account.level,
                                    .mPower = account.power,
                                    .mIcon = account.icon,
                                    .mNameSetNum = 1,
                                    .mMainStage = account.main_stage}};
    });
    servers.on([&](const JxMsgOpPlayerInfo& ask) {
        account.nick = ask.mPInfoStr;
        return JxMsgOpPlayerInfoACK{1, ask.mOpType, account.nick};
    });
    servers.on([&](const JexMsgPlayerInfoOP& ask) {
        if (ask.mOpType == PLAYER_OP_TYPE_EX::HEROICON) account.icon = static_cast<int32_t>(ask.mPara);
        if (ask.mOpType == PLAYER_OP_TYPE_EX::FRAMEID) account.frame = static_cast<int32_t>(ask.mPara);
        return JexMsgPlayerInfoOPACK{ask.mUid, ask.mOpType, ask.mPara};
    });
    servers.on([&](const JexMsgPlayerListInfo& ask) {
        JexMsgPlayerListInfoACK cards{.mType = ask.mType, .mExtra = ask.mExtra};
        for (const int64_t id : ask.mUidList) cards.mUserInfoList.push_back(card(account, id));
        return cards;
    });
    servers.on([&](const JexMsgHeadFrameReq&) {
        JexMsgHeadFrameRet owned;
        for (const HeadFrameCsv& frame : table_of<HeadFrameCsv>().rows()) {
            owned.mFrames.push_back({.mDbID = frame.mHeadFrameId, .mCfgID = frame.mHeadFrameId});
        }
        return owned;
    });

    servers.on([&](const JxGetFriendsListMsg&) {
        servers.push(JxGetFriendsListMsgAck{});
        JxRecvFriendsListMsgAck friends;
        for (int32_t i = 0; i < kFriends; ++i) {
            friends.mFriendsList.push_back({.mUid = kFirstNeighbour + i,
                                            .mPointRecv = 1,
                                            .mPointRecvStatus = i % 2 == 0 ? POINTS_WAIT : POINTS_NONE,
                                            .mPointSendStatus = kPointsNotGiven});
        }
        servers.push(friends);
    });
    servers.on([](const JxGetRecommendListMsg&) {
        JxGetRecommendListMsgAck some;
        for (int32_t i = kFriends; i < kFriends + 6; ++i) some.mRecomList.push_back({kFirstNeighbour + i, 0});
        return some;
    });
}
