#pragma once

#include "net/message.h"
#include "protocol/arena.h"

// The score arena: opponents are matched, and each hero has a score. Records of battles are in arena.h.

struct HeroPoint {
    int32_t mCfgID = 0, mPoint = 0;
    void stream(Stream& s) { s(mCfgID, mPoint); }
};

inline constexpr int32_t SMSG_CTS_1011 = 1011;
struct JxMsgSCPVPReq {
    static constexpr int kId = SMSG_CTS_1011;
    static constexpr auto kName = "JxMsgSCPVPReq";
    void stream(Stream&) {}
};

inline constexpr int32_t SMSG_STC_1012 = 1012;
struct JxMsgSCPVPRst {
    static constexpr int kId = SMSG_STC_1012;
    static constexpr auto kName = "JxMsgSCPVPRst";
    int32_t mRet = 0, mSessionId = 0;
    int32_t mStartTime = 0, mEndTime = 0;  // server time
    int64_t mTargetId = 0;
    std::vector<ArenaUser> mPlayers;  // the ranking
    std::vector<HeroPoint> mHeroPoint;
    int32_t mRank = 0;
    void stream(Stream& s) { s(mRet, mSessionId, mStartTime, mEndTime, mTargetId, mPlayers, mHeroPoint, mRank); }
};

inline constexpr int32_t SMSG_CTS_1013 = 1013;
/// Looks for an opponent.
struct JxMsgSCMacthReq {
    static constexpr int kId = SMSG_CTS_1013;
    static constexpr auto kName = "JxMsgSCMacthReq";
    void stream(Stream&) {}
};

inline constexpr int32_t SMSG_STC_1014 = 1014;
struct JxMsgSCMacthRst {
    static constexpr int kId = SMSG_STC_1014;
    static constexpr auto kName = "JxMsgSCMacthRst";
    int32_t mRet = 0;
    ArenaUser mTargetUser;
    void stream(Stream& s) { s(mRet, mTargetUser); }
};

inline constexpr int32_t SMSG_CTS_1015 = 1015;
struct JxMsgSCARecordReq {
    static constexpr int kId = SMSG_CTS_1015;
    static constexpr auto kName = "JxMsgSCARecordReq";
    void stream(Stream&) {}
};

inline constexpr int32_t SMSG_STC_1016 = 1016;
struct JxMsgSCARecordRst {
    static constexpr int kId = SMSG_STC_1016;
    static constexpr auto kName = "JxMsgSCARecordRst";
    int32_t mRet = 0;
    std::vector<int32_t> mRecords;  // rewards for scores that have been taken
    int32_t highScore = 0;
    void stream(Stream& s) { s(mRet, mRecords, highScore); }
};

inline constexpr int32_t SMSG_CTS_1017 = 1017;
struct JxMsgSCAwardGotReq {
    static constexpr int kId = SMSG_CTS_1017;
    static constexpr auto kName = "JxMsgSCAwardGotReq";
    int32_t mRewardId = 0;
    void stream(Stream& s) { s(mRewardId); }
};

inline constexpr int32_t SMSG_STC_1018 = 1018;
struct JxMsgSCAwardGotRst {
    static constexpr int kId = SMSG_STC_1018;
    static constexpr auto kName = "JxMsgSCAwardGotRst";
    int32_t mRet = 0, mRewardId = 0;
    void stream(Stream& s) { s(mRet, mRewardId); }
};

inline constexpr int32_t SMSG_CTS_1021 = 1021;
/// The season in short.
struct JxMsgSCBriefReq {
    static constexpr int kId = SMSG_CTS_1021;
    static constexpr auto kName = "JxMsgSCBriefReq";
    void stream(Stream&) {}
};

inline constexpr int32_t SMSG_STC_1022 = 1022;
struct JxMsgSCBriefRst {
    static constexpr int kId = SMSG_STC_1022;
    static constexpr auto kName = "JxMsgSCBriefRst";
    int32_t mRet = 0, mStartTime = 0, mEndTime = 0, mRank = 0, mWinPoint = 0, mBatCnt = 0;
    void stream(Stream& s) { s(mRet, mStartTime, mEndTime, mRank, mWinPoint, mBatCnt); }
};

/// One side after a battle: its score, and what each hero won or lost.
struct ScoreSide {
    int64_t mUid = 0;
    int32_t mScore = 0;
    std::vector<HeroPoint> heros;
    void stream(Stream& s) { s(mUid, mScore, heros); }
    int32_t mDelScore() const;
};

inline constexpr int32_t SMSG_STC_1030 = 1030;
struct JxMsgScoreOver {
    static constexpr int kId = SMSG_STC_1030;
    static constexpr auto kName = "JxMsgScoreOver";
    int32_t mRet = 0;
    ScoreSide myInfo, otherInfo;
    void stream(Stream& s) { s(mRet, myInfo, otherInfo); }
};

inline constexpr int32_t SMSG_CTS_1035 = 1035;
/// Tells the server the score of the player's team.
struct JxMacthScoreSendReq {
    static constexpr int kId = SMSG_CTS_1035;
    static constexpr auto kName = "JxMacthScoreSendReq";
    int32_t mScore = 0;
    void stream(Stream& s) { s(mScore); }
};

inline constexpr int32_t SMSG_STC_1036 = 1036;
struct JxMacthScoreSendRst {
    static constexpr int kId = SMSG_STC_1036;
    static constexpr auto kName = "JxMacthScoreSendRst";
    int32_t mRet = 0;
    void stream(Stream& s) { s(mRet); }
};
