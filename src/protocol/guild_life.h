#pragma once

#include "net/message.h"
#include "protocol/guild.h"

// What members do in their guild: contributions, rewards, dungeons, the log, who did the most damage.

inline constexpr int32_t UMSG_CTS_4015 = 4015;
struct JexMsgMeSubInfoSend {
    static constexpr int kId = UMSG_CTS_4015;
    static constexpr auto kName = "JexMsgMeSubInfoSend";
    int64_t mUid = 0, mUnionId = 0;
    void stream(Stream& s) { s(mUid, mUnionId); }
};

struct GuildTask {
    int32_t mCTaskId = 0;
    int32_t mCNum = 0;  // how often the player has done it
    void stream(Stream& s) { s(mCTaskId, mCNum); }
};

struct GuildDungeon {
    int32_t mDuneId = 0;   // the kind of battle
    int32_t mAwState = 0;  // rewards taken; in the demon hunt a bit for each grade of damage
    int32_t mBatNum = 0;   // battles today
    int64_t mPara = 0;     // the wave or the health that was reached
    int32_t mMaxJoin = 0;
    void stream(Stream& s) { s(mDuneId, mAwState, mBatNum, mPara, mMaxJoin); }
};

inline constexpr int32_t UMSG_STC_4016 = 4016;
/// The player's own part in the guild.
struct JexMsgMeSubInfoGet {
    static constexpr int kId = UMSG_STC_4016;
    static constexpr auto kName = "JexMsgMeSubInfoGet";
    int64_t mUnionId = 0;
    GuildPosition mUPos = UPO_MM;
    int32_t mAwState = 0;  // 0: the daily reward waits
    int32_t mMWTime = 0;
    int64_t mClubDevil = 0;  // the guild's damage in the demon hunt
    int32_t mSDEnabled = 0;  // 1: the elite dungeon is open
    std::vector<GuildTask> mCTask;
    std::vector<GuildDungeon> mUDune;
    int32_t mBuildValue = 0;
    void stream(Stream& s) {
        s(mUnionId, mUPos, mAwState, mMWTime, mClubDevil, mSDEnabled, mCTask, mUDune, mBuildValue);
    }
};

struct GuildContribute {
    int32_t mCTaskId = 0, mCTaskNum = 0;
    void stream(Stream& s) { s(mCTaskId, mCTaskNum); }
};

struct GuildDaily {
    void stream(Stream&) {}
};

struct GuildDamageReward {
    int32_t mDevilRwd = -1;  // a grade of damage; -1: all
    void stream(Stream& s) { s(mDevilRwd); }
};

inline constexpr int32_t UMSG_CTS_4017 = 4017;
struct JexMsgUnOPTExSend {
    static constexpr int kId = UMSG_CTS_4017;
    static constexpr auto kName = "JexMsgUnOPTExSend";
    int64_t mUid = 0, mUnionId = 0;
    GuildDeed mOptType = MOPT_EX_DAILY;
    std::variant<std::monostate, GuildContribute, GuildDaily, GuildDamageReward> mBody;
    void stream(Stream& s);
};

struct GuildContributed {
    int32_t mCTaskId = 0, mCTaskNum = 0, mContri = 0, mDContri = 0, mWContri = 0;  // the player's new counts
    void stream(Stream& s) { s(mCTaskId, mCTaskNum, mContri, mDContri, mWContri); }
};

struct GuildDamageRewarded {
    int32_t mDevilRwd = 0;  // the dungeon's rewards taken, as in GuildDungeon
    void stream(Stream& s) { s(mDevilRwd); }
};

inline constexpr int32_t UMSG_STC_4018 = 4018;
struct JexMsgUnOPTExGet {
    static constexpr int kId = UMSG_STC_4018;
    static constexpr auto kName = "JexMsgUnOPTExGet";
    int64_t mUnionId = 0;
    GuildDeed mOptType = MOPT_EX_DAILY;
    int32_t mRet = 0;
    std::variant<std::monostate, GuildContributed, GuildDaily, GuildDamageRewarded> mBody;
    int32_t mULv = 0, mUContri = 0;  // of the guild
    void stream(Stream& s);
};

inline constexpr int32_t UMSG_CTS_4019 = 4019;
/// Sweeps a dungeon.
struct JexMsgDuneSend {
    static constexpr int kId = UMSG_CTS_4019;
    static constexpr auto kName = "JexMsgDuneSend";
    int64_t mUid = 0, mUnionId = 0;
    int32_t mDuneId = 0;
    void stream(Stream& s) { s(mUid, mUnionId, mDuneId); }
};

inline constexpr int32_t UMSG_STC_4020 = 4020;
struct JexMsgDuneGet {
    static constexpr int kId = UMSG_STC_4020;
    static constexpr auto kName = "JexMsgDuneGet";
    int64_t mUnionId = 0;
    int32_t mDuneId = 0, mRet = 0, mDuneNum = 0;
    int64_t mDunePara = 0, mDuneDevil = 0;
    void stream(Stream& s) { s(mUnionId, mDuneId, mRet, mDuneNum, mDunePara, mDuneDevil); }
};

inline constexpr int32_t UMSG_CTS_4021 = 4021;
struct JexMsgLogSend {
    static constexpr int kId = UMSG_CTS_4021;
    static constexpr auto kName = "JexMsgLogSend";
    int64_t mUid = 0, mUnionId = 0;
    void stream(Stream& s) { s(mUid, mUnionId); }
};

/// The text stands in the journal's table. Its first word is the time of day, which the log's page puts in.
struct GuildLogEntry {
    int32_t mLogId = 0, mTime = 0;
    std::vector<std::string> mPara;
    void stream(Stream& s) { s(mLogId, mTime, mPara); }
};

inline constexpr int32_t UMSG_STC_4022 = 4022;
struct JexMsgLogGet {
    static constexpr int kId = UMSG_STC_4022;
    static constexpr auto kName = "JexMsgLogGet";
    int64_t mUid = 0, mUnionId = 0;
    int32_t mRet = 0;
    std::vector<GuildLogEntry> mLogs;
    void stream(Stream& s) { s(mUid, mUnionId, mRet, mLogs); }
};

inline constexpr int32_t UMSG_CTS_4027 = 4027;
/// Guilds by their damage in the demon hunt.
struct JexMsgURankHurtReq {
    static constexpr int kId = UMSG_CTS_4027;
    static constexpr auto kName = "JexMsgURankHurtReq";
    void stream(Stream&) {}
};

struct GuildDamage {
    int64_t mUnionId = 0, mHurtCnt = 0;
    void stream(Stream& s) { s(mUnionId, mHurtCnt); }
};

inline constexpr int32_t UMSG_STC_4028 = 4028;
struct JexMsgURankHurtRet {
    static constexpr int kId = UMSG_STC_4028;
    static constexpr auto kName = "JexMsgURankHurtRet";
    std::vector<GuildDamage> mRankList;
    int32_t mIsEnd = 0;
    void stream(Stream& s) { s(mRankList, mIsEnd); }
};

inline constexpr int32_t UMSG_CTS_4029 = 4029;
/// Members of a guild by theirs.
struct JexMsgPRankHurtReq {
    static constexpr int kId = UMSG_CTS_4029;
    static constexpr auto kName = "JexMsgPRankHurtReq";
    int64_t mUnionId = 0;
    void stream(Stream& s) { s(mUnionId); }
};

struct MemberDamage {
    int64_t mUid = 0, mHurtCnt = 0;
    void stream(Stream& s) { s(mUid, mHurtCnt); }
};

inline constexpr int32_t UMSG_STC_4030 = 4030;
struct JexMsgPRankHurtRet {
    static constexpr int kId = UMSG_STC_4030;
    static constexpr auto kName = "JexMsgPRankHurtRet";
    std::vector<MemberDamage> mRankList;
    int32_t mIsEnd = 0;
    void stream(Stream& s) { s(mRankList, mIsEnd); }
};
