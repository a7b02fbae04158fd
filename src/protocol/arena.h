#pragma once

#include "net/message.h"

// The arena: its season, the opponents on offer, tickets, and the records of battles, which the score arena has too.

/// Whom a player can fight. The head comes as text; one that is no number means the usual picture.
struct ArenaUser {
    int64_t mUid = 0;
    int32_t mRobotId = 0;  // above 0: no real player
    std::string mName, mHead, mFrame;
    int64_t mBatVal = 0;  // combat power
    int32_t mWinPoint = 0;
    void stream(Stream& s) { s(mUid, mRobotId, mName, mHead, mFrame, mBatVal, mWinPoint); }
};

inline constexpr int32_t AMSG_CTS_1009 = 1009;
struct JxMsgArenaReq {
    static constexpr int kId = AMSG_CTS_1009;
    static constexpr auto kName = "JxMsgArenaReq";
    void stream(Stream&) {}
};

inline constexpr int32_t AMSG_STC_1010 = 1010;
struct JxMsgArenaRst {
    static constexpr int kId = AMSG_STC_1010;
    static constexpr auto kName = "JxMsgArenaRst";
    int32_t mRet = 0, mSessionId = 0;
    int32_t mSesEndTime = 0;  // server time
    int64_t mTargetId = 0;
    std::vector<ArenaUser> mPlayers;
    int32_t mWinPoint = 0;
    int32_t mDFreeNum = 0;                // free challenges left today
    int32_t mWChalNum = 0, mJoinNum = 0;  // challenges this week, and ever
    void stream(Stream& s) {
        s(mRet, mSessionId, mSesEndTime, mTargetId, mPlayers, mWinPoint, mDFreeNum, mWChalNum, mJoinNum);
    }
};

inline constexpr int32_t AMSG_CTS_1019 = 1019;
/// The season in short.
struct JxMsgABriefReq {
    static constexpr int kId = AMSG_CTS_1019;
    static constexpr auto kName = "JxMsgABriefReq";
    void stream(Stream&) {}
};

inline constexpr int32_t AMSG_STC_1020 = 1020;
struct JxMsgABriefRst {
    static constexpr int kId = AMSG_STC_1020;
    static constexpr auto kName = "JxMsgABriefRst";
    int32_t mRet = 0, mSesEndTime = 0;
    int32_t mRank = 0;  // 0: none yet
    int32_t mWChalNum = 0, mBatCnt = 0;
    void stream(Stream& s) { s(mRet, mSesEndTime, mRank, mWChalNum, mBatCnt); }
};

inline constexpr int32_t AMSG_CTS_1023 = 1023;
/// Buys tickets.
struct JxMsgABuyItemReq {
    static constexpr int kId = AMSG_CTS_1023;
    static constexpr auto kName = "JxMsgABuyItemReq";
    int32_t mItemNum = 0;
    void stream(Stream& s) { s(mItemNum); }
};

inline constexpr int32_t AMSG_STC_1024 = 1024;
struct JxMsgABuyItemRst {
    static constexpr int kId = AMSG_STC_1024;
    static constexpr auto kName = "JxMsgABuyItemRst";
    int32_t mRet = 0, mItemNum = 0;
    void stream(Stream& s) { s(mRet, mItemNum); }
};

inline constexpr int32_t AMSG_CTS_1025 = 1025;
/// Other opponents.
struct JxMsgAUserRefreshReq {
    static constexpr int kId = AMSG_CTS_1025;
    static constexpr auto kName = "JxMsgAUserRefreshReq";
    void stream(Stream&) {}
};

inline constexpr int32_t AMSG_STC_1026 = 1026;
struct JxMsgAUserRefreshRst {
    static constexpr int kId = AMSG_STC_1026;
    static constexpr auto kName = "JxMsgAUserRefreshRst";
    int32_t mRet = 0;
    std::vector<ArenaUser> mPlayers;
    void stream(Stream& s) { s(mRet, mPlayers); }
};

inline constexpr int32_t AMSG_CTS_1031 = 1031;
/// Asks for the records of battles since a time.
struct JexMsgBatRecordReq {
    static constexpr int kId = AMSG_CTS_1031;
    static constexpr auto kName = "JexMsgBatRecordReq";
    int32_t mSysId = 0;  // which arena's
    int32_t recordNum = 0, mTime = 0;
    void stream(Stream& s) { s(mSysId, recordNum, mTime); }
};

struct ArenaRecord {
    int64_t mBatId = 0, mTargetId = 0;
    int32_t mRobotId = 0, mTime = 0;
    std::string jsonStr;  // who won, what it changed; players' ids in it need 64 bits
    std::string jsonStr2;
    std::string mTgName, mTgHead, mTgHeadFrame;
    void stream(Stream& s) { s(mBatId, mTargetId, mRobotId, mTime, jsonStr, jsonStr2, mTgName, mTgHead, mTgHeadFrame); }
};

inline constexpr int32_t AMSG_STC_1032 = 1032;
struct JexMsgBatRecordRst {
    static constexpr int kId = AMSG_STC_1032;
    static constexpr auto kName = "JexMsgBatRecordRst";
    int32_t mRet = 0, mSysId = 0;
    std::vector<ArenaRecord> batRecords;
    int32_t mIsEnd = 0;
    void stream(Stream& s) { s(mRet, mSysId, batRecords, mIsEnd); }
    bool isLast() const { return mIsEnd == 1; }
};

inline constexpr int32_t AMSG_CTS_1033 = 1033;
/// Fights back after a lost battle.
struct JxMsgBatAgainReq {
    static constexpr int kId = AMSG_CTS_1033;
    static constexpr auto kName = "JxMsgBatAgainReq";
    int32_t mSysId = 0;
    int64_t mBatId = 0;
    void stream(Stream& s) { s(mSysId, mBatId); }
};

inline constexpr int32_t AMSG_STC_1034 = 1034;
struct JxMsgBatAgainRst {
    static constexpr int kId = AMSG_STC_1034;
    static constexpr auto kName = "JxMsgBatAgainRst";
    int32_t mRet = 0, mSysId = 0;
    int64_t mBatId = 0, mTargetId = 0;
    void stream(Stream& s) { s(mRet, mSysId, mBatId, mTargetId); }
};
