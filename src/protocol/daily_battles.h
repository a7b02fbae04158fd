#pragma once

#include "net/message.h"

// Battles of each day: trials, challenges and the five dragons.

inline constexpr int32_t GET_DAILY_TRIAL_MSG = 711;
struct JexGetDailyTrialMsg {
    static constexpr int kId = GET_DAILY_TRIAL_MSG;
    static constexpr auto kName = "JexGetDailyTrialMsg";
    void stream(Stream&) {}
};

struct StructTrialInfo {
    int32_t mTrialID = 0;
    int32_t mPassStage = 0;  // the next one is open
    int32_t mMopTime = 0;    // sweeps today
    void stream(Stream& s) { s(mTrialID, mPassStage, mMopTime); }
};

inline constexpr int32_t GET_DAILY_TRIAL_MSG_ACK = 712;
struct JexGetDailyTrialMsgAck {
    static constexpr int kId = GET_DAILY_TRIAL_MSG_ACK;
    static constexpr auto kName = "JexGetDailyTrialMsgAck";
    std::vector<StructTrialInfo> mTrialList;
    void stream(Stream& s) { s(mTrialList); }
};

inline constexpr int32_t DAILY_TRIAL_CHALLENGE_MSG = 713;
struct JexTrialChallengeMsg {
    static constexpr int kId = DAILY_TRIAL_CHALLENGE_MSG;
    static constexpr auto kName = "JexTrialChallengeMsg";
    int32_t mTrialID = 0, mChallengeState = 0;
    void stream(Stream& s) { s(mTrialID, mChallengeState); }
};

inline constexpr int32_t DAILY_TRIAL_CHALLENGE_MSG_ACK = 714;
/// The player has passed a stage.
struct JexTrialChallengeMsgAck {
    static constexpr int kId = DAILY_TRIAL_CHALLENGE_MSG_ACK;
    static constexpr auto kName = "JexTrialChallengeMsgAck";
    int32_t mTrialID = 0, mChallengeState = 0, mRet = 0;
    void stream(Stream& s) { s(mTrialID, mChallengeState, mRet); }
};

inline constexpr int32_t DAILY_TRIAL_MOP_MSG = 715;
/// Sweeps a stage.
struct JexTrialMopMsg {
    static constexpr int kId = DAILY_TRIAL_MOP_MSG;
    static constexpr auto kName = "JexTrialMopMsg";
    int32_t mTrialID = 0, mState = 0;
    void stream(Stream& s) { s(mTrialID, mState); }
};

inline constexpr int32_t DAILY_TRIAL_MOP_MSG_ACK = 716;
struct JexTrialMopMsgAck {
    static constexpr int kId = DAILY_TRIAL_MOP_MSG_ACK;
    static constexpr auto kName = "JexTrialMopMsgAck";
    int32_t mTrialID = 0, mState = 0, mMopTime = 0, mRet = 0;
    void stream(Stream& s) { s(mTrialID, mState, mMopTime, mRet); }
};

inline constexpr int32_t GET_DAILY_CHALLENGE_MSG = 721;
struct JexGetDailyChallengeMsg {
    static constexpr int kId = GET_DAILY_CHALLENGE_MSG;
    static constexpr auto kName = "JexGetDailyChallengeMsg";
    void stream(Stream&) {}
};

struct StructChallengeInfo {
    int32_t mChallengeID = 0;
    int32_t mChallengeTime = 0;  // tries left today
    int32_t mWipe = 0;           // 1: can be swept
    int32_t mCurWave = 0;        // reached so far
    void stream(Stream& s) { s(mChallengeID, mChallengeTime, mWipe, mCurWave); }
};

inline constexpr int32_t GET_DAILY_CHALLENGE_MSG_ACK = 722;
struct JexGetDailyChallengeMsgAck {
    static constexpr int kId = GET_DAILY_CHALLENGE_MSG_ACK;
    static constexpr auto kName = "JexGetDailyChallengeMsgAck";
    std::vector<StructChallengeInfo> mChallengeList;
    void stream(Stream& s) { s(mChallengeList); }
};

enum ChallengeType : int32_t { CHALLENGE_FIGHT = 0, CHALLENGE_SWEEP = 1 };

inline constexpr int32_t DAILY_CHALLENGE_BATTLE_MSG = 723;
struct JexChallengeBattleMsg {
    static constexpr int kId = DAILY_CHALLENGE_BATTLE_MSG;
    static constexpr auto kName = "JexChallengeBattleMsg";
    int32_t mChallengeID = 0;
    ChallengeType mChallengeType = CHALLENGE_SWEEP;
    int32_t mMilitary = 0;  // what a fight achieved
    void stream(Stream& s) { s(mChallengeID, mChallengeType, mMilitary); }
};

inline constexpr int32_t DAILY_CHALLENGE_BATTLE_MSG_ACK = 724;
/// Comes after a fight too, unasked.
struct JexChallengeBattleMsgAck {
    static constexpr int kId = DAILY_CHALLENGE_BATTLE_MSG_ACK;
    static constexpr auto kName = "JexChallengeBattleMsgAck";
    int32_t mChallengeID = 0;
    ChallengeType mChallengeType = CHALLENGE_SWEEP;
    int32_t mChallengeTime = 0, mWipe = 0, mRet = 0;
    void stream(Stream& s) { s(mChallengeID, mChallengeType, mChallengeTime, mWipe, mRet); }
};

inline constexpr int32_t GET_DRAGON_INFO_MSG = 911;
struct JexGetDragonInfoMsg {
    static constexpr int kId = GET_DRAGON_INFO_MSG;
    static constexpr auto kName = "JexGetDragonInfoMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t GET_DRAGON_INFO_MSG_ACK = 912;
struct JexGetDragonInfoMsgAck {
    static constexpr int kId = GET_DRAGON_INFO_MSG_ACK;
    static constexpr auto kName = "JexGetDragonInfoMsgAck";
    int32_t mRet = 0;
    int32_t mTimeEnd = 0;    // until when this dragon stays, server time
    int32_t mRaceId = 0;     // whose heroes do more damage
    int64_t mMaxDamage = 0;  // the player's best
    int32_t mRank = 0, mRankType = 0;
    int32_t mFreeTimes = 0, mPaidTimes = 0;  // tries left
    void stream(Stream& s) { s(mRet, mTimeEnd, mRaceId, mMaxDamage, mRank, mRankType, mFreeTimes, mPaidTimes); }
};
