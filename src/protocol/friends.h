#pragma once

#include "net/message.h"
#include "protocol/records.h"

// Friends: the list with its points, players to befriend, applications, the black list, reports.

inline constexpr int32_t GET_FRIENDS_LIST_MSG = 2001;
struct JxGetFriendsListMsg {
    static constexpr int kId = GET_FRIENDS_LIST_MSG;
    static constexpr auto kName = "JxGetFriendsListMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t GET_FRIENDS_LIST_MSG_ACK = 2002;
/// The friends themselves follow in JxRecvFriendsListMsgAck.
struct JxGetFriendsListMsgAck {
    static constexpr int kId = GET_FRIENDS_LIST_MSG_ACK;
    static constexpr auto kName = "JxGetFriendsListMsgAck";
    int32_t mRet = 0, mPointAll = 0;
    int32_t mSendTime = 0, mGetTime = 0;  // points given and taken today
    void stream(Stream& s) { s(mRet, mPointAll, mSendTime, mGetTime); }
};

enum PointsFromFriend : int32_t { POINTS_WAIT = 0, POINTS_TAKEN = 1, POINTS_NONE = 2 };

constexpr int32_t kPointsNotGiven = 2;  // any other state: given today

struct FriendItemStruct {
    int64_t mUid = 0;
    int32_t mPointRecv = 0;  // from the friend
    PointsFromFriend mPointRecvStatus = POINTS_NONE;
    int32_t mPointSend = 0, mPointSendStatus = 0;  // to the friend
    void stream(Stream& s) { s(mUid, mPointRecv, mPointRecvStatus, mPointSend, mPointSendStatus); }
};

constexpr int32_t kMostFriends = 1'000;  // a page

inline constexpr int32_t RECV_FRIENDS_LIST_MSG_ACK = 2056;
struct JxRecvFriendsListMsgAck {
    static constexpr int kId = RECV_FRIENDS_LIST_MSG_ACK;
    static constexpr auto kName = "JxRecvFriendsListMsgAck";
    ListPart mState = LIST_LAST;
    std::vector<FriendItemStruct> mFriendsList;
    void stream(Stream& s) {
        s(mState);
        s.list(mFriendsList, kMostFriends);
    }
    bool isLast() const { return mState == LIST_LAST; }
};

inline constexpr int32_t SEND_FRIENDS_SHIP_MSG = 2003;
/// Gives points to a friend.
struct JxSendFriendsShipMsg {
    static constexpr int kId = SEND_FRIENDS_SHIP_MSG;
    static constexpr auto kName = "JxSendFriendsShipMsg";
    int64_t mDstUid = 0;
    int32_t mPoint = 1;
    void stream(Stream& s) { s(mDstUid, mPoint); }
};

inline constexpr int32_t SEND_FRIENDS_SHIP_MSG_ACK = 2004;
struct JxSendFriendsShipMsgAck {
    static constexpr int kId = SEND_FRIENDS_SHIP_MSG_ACK;
    static constexpr auto kName = "JxSendFriendsShipMsgAck";
    int32_t mRet = 0;
    int64_t mDstUid = 0;
    int32_t mPoint = 0;
    void stream(Stream& s) { s(mRet, mDstUid, mPoint); }
};

inline constexpr int32_t GET_FRIENDS_SHIP_MSG = 2005;
/// Takes the points that a friend has given.
struct JxGetFriendsShipMsg {
    static constexpr int kId = GET_FRIENDS_SHIP_MSG;
    static constexpr auto kName = "JxGetFriendsShipMsg";
    int64_t mDstUid = 0;
    void stream(Stream& s) { s(mDstUid); }
};

inline constexpr int32_t GET_FRIENDS_SHIP_MSG_ACK = 2006;
struct JxGetFriendsShipMsgAck {
    static constexpr int kId = GET_FRIENDS_SHIP_MSG_ACK;
    static constexpr auto kName = "JxGetFriendsShipMsgAck";
    int32_t mRet = 0;
    int64_t mDstUid = 0;
    int32_t mPoint = 0;
    void stream(Stream& s) { s(mRet, mDstUid, mPoint); }
};

inline constexpr int32_t ONE_KEY_FRIENDS_SHIP_MSG = 2007;
/// Gives to these friends, and takes from all who gave.
struct JxOneKeyFriendsShipMsg {
    static constexpr int kId = ONE_KEY_FRIENDS_SHIP_MSG;
    static constexpr auto kName = "JxOneKeyFriendsShipMsg";
    std::vector<int64_t> mSendUidList;
    void stream(Stream& s) { s(mSendUidList); }
};

inline constexpr int32_t ONE_KEY_FRIENDS_SHIP_MSG_ACK = 2008;
struct JxOneKeyFriendsShipMsgAck {
    static constexpr int kId = ONE_KEY_FRIENDS_SHIP_MSG_ACK;
    static constexpr auto kName = "JxOneKeyFriendsShipMsgAck";
    int32_t mRet = 0, mPointDelta = 0;
    std::vector<int64_t> mSendSuccUid, mRecvSuccUid;
    void stream(Stream& s) { s(mRet, mPointDelta, mSendSuccUid, mRecvSuccUid); }
};

inline constexpr int32_t DELETE_FRIEND_FROM_LIST = 2035;
struct JxDeleteFriendFromList {
    static constexpr int kId = DELETE_FRIEND_FROM_LIST;
    static constexpr auto kName = "JxDeleteFriendFromList";
    int64_t mFriUid = 0;
    void stream(Stream& s) { s(mFriUid); }
};

inline constexpr int32_t DELETE_FRIEND_FROM_LIST_ACK = 2036;
struct JxDeleteFriendFromListAck {
    static constexpr int kId = DELETE_FRIEND_FROM_LIST_ACK;
    static constexpr auto kName = "JxDeleteFriendFromListAck";
    int32_t mRet = 0;
    int64_t mFriUid = 0;
    void stream(Stream& s) { s(mRet, mFriUid); }
};

inline constexpr int32_t REPORT_PLAYER_MSG = 2043;
struct JxReportPlayerMsg {
    static constexpr int kId = REPORT_PLAYER_MSG;
    static constexpr auto kName = "JxReportPlayerMsg";
    int64_t mUid = 0;
    int32_t mReason = 0;  // a bit for each reason that was ticked
    std::string mStrDesc;
    void stream(Stream& s) { s(mUid, mReason, mStrDesc); }
};

inline constexpr int32_t REPORT_PLAYER_MSG_ACK = 2044;
struct JxReportPlayerMsgAck {
    static constexpr int kId = REPORT_PLAYER_MSG_ACK;
    static constexpr auto kName = "JxReportPlayerMsgAck";
    int32_t mRet = 0;
    int64_t mUid = 0;
    void stream(Stream& s) { s(mRet, mUid); }
};

inline constexpr int32_t UPDATE_SHIP_POINT_MSG_ACK = 2052;
/// A friend has given points.
struct JxUpdateShipPointMsgAck {
    static constexpr int kId = UPDATE_SHIP_POINT_MSG_ACK;
    static constexpr auto kName = "JxUpdateShipPointMsgAck";
    int64_t mUid = 0;
    int32_t mCount = 0;
    void stream(Stream& s) { s(mUid, mCount); }
};

enum RecommendKind : int32_t { RECOMMEND_NEW = 0, RECOMMEND_AGAIN = 1 };

inline constexpr int32_t GET_RECOMMEND_LIST_MSG = 2019;
/// Players to befriend: some who may like it, others than before, or those with this in their names.
struct JxGetRecommendListMsg {
    static constexpr int kId = GET_RECOMMEND_LIST_MSG;
    static constexpr auto kName = "JxGetRecommendListMsg";
    static constexpr bool kGoesOn = true;
    std::string mStrNick;
    RecommendKind mType = RECOMMEND_NEW;
    void stream(Stream& s) { s(mStrNick, mType); }
};

struct ApplyItemStruct {
    int64_t mUid = 0;
    int32_t mFlag = 0;  // bits: 1 has applied to the player, 2 the player has applied
    void stream(Stream& s) { s(mUid, mFlag); }
};

inline constexpr int32_t GET_RECOMMEND_LIST_MSG_ACK = 2020;
struct JxGetRecommendListMsgAck {
    static constexpr int kId = GET_RECOMMEND_LIST_MSG_ACK;
    static constexpr auto kName = "JxGetRecommendListMsgAck";
    int32_t mRet = 0;
    std::vector<ApplyItemStruct> mRecomList;
    void stream(Stream& s) { s(mRet, mRecomList); }
};

inline constexpr int32_t ADD_ALL_FRIENDS_OP_MSG = 2023;
/// Applies to players.
struct JxAddFriendsOpMsg {
    static constexpr int kId = ADD_ALL_FRIENDS_OP_MSG;
    static constexpr auto kName = "JxAddFriendsOpMsg";
    std::vector<int64_t> mApplyList;
    void stream(Stream& s) { s(mApplyList); }
};

inline constexpr int32_t ADD_ALL_FRIENDS_OP_MSG_ACK = 2024;
struct JxAddFriendsOpMsgAck {
    static constexpr int kId = ADD_ALL_FRIENDS_OP_MSG_ACK;
    static constexpr auto kName = "JxAddFriendsOpMsgAck";
    int32_t mRet = 0;
    std::vector<int64_t> mSuccApplyList;
    void stream(Stream& s) { s(mRet, mSuccApplyList); }
};

inline constexpr int32_t GET_APPLY_LIST_MSG = 2025;
struct JxGetApplyListMsg {
    static constexpr int kId = GET_APPLY_LIST_MSG;
    static constexpr auto kName = "JxGetApplyListMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t GET_APPLY_LIST_MSG_ACK = 2026;
struct JxGetApplyListMsgAck {
    static constexpr int kId = GET_APPLY_LIST_MSG_ACK;
    static constexpr auto kName = "JxGetApplyListMsgAck";
    int32_t mRet = 0;
    std::vector<int64_t> mApplyList;
    void stream(Stream& s) { s(mRet, mApplyList); }
};

inline constexpr int32_t AGREE_APPLY_OP_MSG = 2029;
struct JxAgreeApplyOpMsg {
    static constexpr int kId = AGREE_APPLY_OP_MSG;
    static constexpr auto kName = "JxAgreeApplyOpMsg";
    std::vector<int64_t> mUidList;
    void stream(Stream& s) { s(mUidList); }
};

struct OpRetStruct {
    int64_t mUid = 0;
    int32_t mOpResult = 0;  // 0: a friend now
    void stream(Stream& s) { s(mUid, mOpResult); }
};

inline constexpr int32_t AGREE_APPLY_OP_MSG_ACK = 2030;
struct JxAgreeApplyOpMsgAck {
    static constexpr int kId = AGREE_APPLY_OP_MSG_ACK;
    static constexpr auto kName = "JxAgreeApplyOpMsgAck";
    int32_t mRet = 0;
    std::vector<OpRetStruct> mOpRetList;
    void stream(Stream& s) { s(mRet, mOpRetList); }
};

inline constexpr int32_t IGNORE_APPLY_OP_MSG = 2031;
struct JxIgnoreApplyOpMsg {
    static constexpr int kId = IGNORE_APPLY_OP_MSG;
    static constexpr auto kName = "JxIgnoreApplyOpMsg";
    std::vector<int64_t> mUidList;
    void stream(Stream& s) { s(mUidList); }
};

inline constexpr int32_t IGNORE_APPLY_OP_MSG_ACK = 2032;
struct JxIgnoreApplyOpMsgAck {
    static constexpr int kId = IGNORE_APPLY_OP_MSG_ACK;
    static constexpr auto kName = "JxIgnoreApplyOpMsgAck";
    int32_t mRet = 0;
    std::vector<int64_t> mIgnoreList;
    void stream(Stream& s) { s(mRet, mIgnoreList); }
};

inline constexpr int32_t GET_BLACK_LIST_MSG = 2037;
struct JxGetBlackListMsg {
    static constexpr int kId = GET_BLACK_LIST_MSG;
    static constexpr auto kName = "JxGetBlackListMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t GET_BLACK_LIST_MSG_ACK = 2038;
struct JxGetBlackListMsgAck {
    static constexpr int kId = GET_BLACK_LIST_MSG_ACK;
    static constexpr auto kName = "JxGetBlackListMsgAck";
    int32_t mRet = 0;
    std::vector<int64_t> mBlackList;
    void stream(Stream& s) { s(mRet, mBlackList); }
};

inline constexpr int32_t JOIN_BLACK_LIST_MSG = 2039;
struct JxJoinBlackListMsg {
    static constexpr int kId = JOIN_BLACK_LIST_MSG;
    static constexpr auto kName = "JxJoinBlackListMsg";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

inline constexpr int32_t JOIN_BLACK_LIST_MSG_ACK = 2040;
struct JxJoinBlackListMsgAck {
    static constexpr int kId = JOIN_BLACK_LIST_MSG_ACK;
    static constexpr auto kName = "JxJoinBlackListMsgAck";
    int32_t mRet = 0;
    int64_t mUid = 0;
    void stream(Stream& s) { s(mRet, mUid); }
};

inline constexpr int32_t REMOVE_PLAYER_FROM_LIST_MSG = 2041;
struct JxRemovePlayerFromListMsg {
    static constexpr int kId = REMOVE_PLAYER_FROM_LIST_MSG;
    static constexpr auto kName = "JxRemovePlayerFromListMsg";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

inline constexpr int32_t REMOVE_PLAYER_FROM_LIST_MSG_ACK = 2042;
struct JxRemovePlayerFromListMsgAck {
    static constexpr int kId = REMOVE_PLAYER_FROM_LIST_MSG_ACK;
    static constexpr auto kName = "JxRemovePlayerFromListMsgAck";
    int32_t mRet = 0;
    int64_t mUid = 0;
    void stream(Stream& s) { s(mRet, mUid); }
};

// What others do.

inline constexpr int32_t ADD_FRIENDS_PUSH = 2046;
struct JxAddFriendsMsgPush {
    static constexpr int kId = ADD_FRIENDS_PUSH;
    static constexpr auto kName = "JxAddFriendsMsgPush";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

inline constexpr int32_t FRIENDS_DELETE_PUSH = 2048;
struct JxFriendsDeleteMsgPush {
    static constexpr int kId = FRIENDS_DELETE_PUSH;
    static constexpr auto kName = "JxFriendsDeleteMsgPush";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

inline constexpr int32_t FRIENDS_POINT_PUSH = 2050;
struct JxFriendsPointMsgPush {
    static constexpr int kId = FRIENDS_POINT_PUSH;
    static constexpr auto kName = "JxFriendsPointMsgPush";
    int64_t mUid = 0;
    int32_t mCount = 0;
    void stream(Stream& s) { s(mUid, mCount); }
};

inline constexpr int32_t FRIENDS_STATE_PUSH = 2054;
struct JxFriendsStateMsgPush {
    static constexpr int kId = FRIENDS_STATE_PUSH;
    static constexpr auto kName = "JxFriendsStateMsgPush";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

inline constexpr int32_t APPLY_ID_PUSH = 2058;
struct JxApplyMsgPush {
    static constexpr int kId = APPLY_ID_PUSH;
    static constexpr auto kName = "JxApplyMsgPush";
    int64_t mApplyId = 0;
    void stream(Stream& s) { s(mApplyId); }
};
