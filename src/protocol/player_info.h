#pragma once

#include "net/message.h"
#include "protocol/records.h"

// What is known of players: one's own data, the cards of others, head frames.

enum PLAYER_OP_TYPE : int32_t { UPDATENICK = 1 };

inline constexpr int32_t PLAYER_INFO_OP_MSG = 203;
struct JxMsgOpPlayerInfo {
    static constexpr int kId = PLAYER_INFO_OP_MSG;
    static constexpr auto kName = "OpPlayerInfo";
    PLAYER_OP_TYPE mOpType = UPDATENICK;
    std::string mPInfoStr;  // the new nickname
    void stream(Stream& s) { s(mOpType, mPInfoStr); }
};

inline constexpr int32_t PLAYER_INFO_OP_MSG_ACK = 204;
struct JxMsgOpPlayerInfoACK {
    static constexpr int kId = PLAYER_INFO_OP_MSG_ACK;
    static constexpr auto kName = "OpPlayerInfoAck";
    static constexpr bool kToast = false;
    int8_t mRet = 0;  // 1: done
    PLAYER_OP_TYPE mOpType = UPDATENICK;
    std::string mPInfoStr;
    void stream(Stream& s) { s(mRet, mOpType, mPInfoStr); }
};

inline constexpr int32_t PLAYER_INFO_MSG = 205;
struct JexMsgPlayerInfo {
    static constexpr int kId = PLAYER_INFO_MSG;
    static constexpr auto kName = "JexMsgPlayerInfo";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

struct SelfInfoStruct {
    int64_t mUid = 0;
    int32_t mUserLv = 0;
    int64_t mUnionId = 0, mPower = 0;
    int32_t mIcon = 0;        // a hero's unit; 0: the usual picture
    int32_t mNameSetNum = 0;  // how often the name has been chosen
    int32_t mMainStage = 0;   // cleared of the main campaign
    int32_t mCountBat = 0;    // tries at the next one
    int32_t mStepGuide = 1;
    std::string mSystemStr;  // the guides that have been shown
    void stream(Stream& s) {
        s(mUid, mUserLv, mUnionId, mPower, mIcon, mNameSetNum, mMainStage, mCountBat, mStepGuide, mSystemStr);
    }
};

inline constexpr int32_t PLAYER_INFO_MSG_ACK = 206;
struct JexMsgPlayerInfoACK {
    static constexpr int kId = PLAYER_INFO_MSG_ACK;
    static constexpr auto kName = "JexMsgPlayerInfoACK";
    SelfInfoStruct mPlayerInfo;
    void stream(Stream& s) { s(mPlayerInfo); }
};

enum class PLAYER_OP_TYPE_EX : int32_t { POWER = 1, HEROICON = 2, USERLV = 3, FRAMEID = 4, GUIDESTEP = 5 };

inline constexpr int32_t PLAYER_INFO_OP_MSG_EX = 207;
/// Changes one value of the player's own data.
struct JexMsgPlayerInfoOP {
    static constexpr int kId = PLAYER_INFO_OP_MSG_EX;
    static constexpr auto kName = "JexMsgPlayerInfoOP";
    static constexpr bool kWatched = false;
    int64_t mUid = 0;
    PLAYER_OP_TYPE_EX mOpType = PLAYER_OP_TYPE_EX::HEROICON;
    int64_t mPara = 0;       // the new value
    std::string mSystemStr;  // the guides that have been shown
    void stream(Stream& s);
};

inline constexpr int32_t PLAYER_INFO_OP_MSG_ACK_EX = 208;
/// One value of the player's own data is another now, asked for or not.
struct JexMsgPlayerInfoOPACK {
    static constexpr int kId = PLAYER_INFO_OP_MSG_ACK_EX;
    static constexpr auto kName = "JexMsgPlayerInfoOPACK";
    int64_t mUid = 0;
    PLAYER_OP_TYPE_EX mOpType = PLAYER_OP_TYPE_EX::HEROICON;
    int64_t mPara = 0;
    void stream(Stream& s);
};

inline constexpr int32_t PLAYER_LIST_INFO_MSG = 209;
/// Asks for the cards of players. The reply repeats the tag and the extra value, by which the asking feature knows it.
struct JexMsgPlayerListInfo {
    static constexpr int kId = PLAYER_LIST_INFO_MSG;
    static constexpr auto kName = "JexMsgPlayerListInfo";
    int32_t mType = 0;              // the tag
    std::vector<int64_t> mUidList;  // the first hundred count
    int32_t mExtra = 0;             // a guild's id loses its upper half here
    void stream(Stream& s);
};

/// A player's card.
struct FriendsInfoStruct {
    int64_t mUid = 0;
    int32_t mUserLv = 0;
    int64_t mUnionId = 0, mPower = 0;
    int32_t mIcon = 0, mNameSetNum = 0;
    int32_t mOffLineTime = 0;  // since when the player is away; 0 or less: is online
    std::string mStrNick;
    std::string mFrame;      // the head frame's number
    std::string mHeroExStr;  // the heroes that the player shows, in the words of a formation
    int32_t mRobotId = 0;    // above 0: no real player
    void stream(Stream& s) {
        s(mUid, mUserLv, mUnionId, mPower, mIcon, mNameSetNum, mOffLineTime, mStrNick, mFrame, mHeroExStr, mRobotId);
    }
};

inline constexpr int32_t PLAYER_LIST_INFO_MSG_ACK = 210;
struct JexMsgPlayerListInfoACK {
    static constexpr int kId = PLAYER_LIST_INFO_MSG_ACK;
    static constexpr auto kName = "JexMsgPlayerListInfoACK";
    ListPart mState = LIST_LAST;
    int32_t mType = 0;
    std::vector<FriendsInfoStruct> mUserInfoList;
    int32_t mExtra = 0;
    void stream(Stream& s) { s(mState, mType, mUserInfoList, mExtra); }
    bool isLast() const { return mState == LIST_LAST; }
};

inline constexpr int32_t MSG_HFRAME_CTS_959 = 959;
struct JexMsgHeadFrameReq {
    static constexpr int kId = MSG_HFRAME_CTS_959;
    static constexpr auto kName = "JexMsgHeadFrameReq";
    void stream(Stream&) {}
};

struct NetHeadFrame {
    int32_t mDbID = 0, mCfgID = 0, mUseNum = 0, mGotTime = 0, mExpTime = 0;
    void stream(Stream& s) { s(mDbID, mCfgID, mUseNum, mGotTime, mExpTime); }
};

inline constexpr int32_t MSG_HFRAME_STC_960 = 960;
struct JexMsgHeadFrameRet {
    static constexpr int kId = MSG_HFRAME_STC_960;
    static constexpr auto kName = "JexMsgHeadFrameRet";
    int32_t mRet = 0;
    std::vector<NetHeadFrame> mFrames;
    void stream(Stream& s) { s(mRet, mFrames); }
};
