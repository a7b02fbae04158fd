#pragma once

#include "net/message.h"
#include "protocol/battle/arguments.h"

// How battles are announced to the server and reported. What a kind of battle adds is in battle/arguments.h.

enum BattleReward : int32_t { BATTLE_REWARD_FP = 1, BATTLE_REWARD_RP = 2, BATTLE_REWARD_HU = 3 };  // first, again, idle

enum BattleOutcome : int32_t {
    BATTLE_RESULT_LOSE = 0,
    BATTLE_RESULT_WIN = 1,
    BATTLE_RESULT_ERR = 2,  // it didn't end as battles do: no result is shown
    BATTLE_RESULT_END = 3,  // the whole mode has ended
};

/// Why the server refuses a battle or its result.
enum BattleCode : int32_t {
    BATTLE_RET_SUCCESS = 0,
    BATTLE_RET_SYSDATA = 3001,  // the client is at another stage than the server
    BATTLE_RET_ISON = 3002,
    BATTLE_RET_LIMIT = 3003,
    BATTLE_RET_CHEATTIME = 3004,
    BATTLE_RET_CFGERR = 3005,
    BATTLE_RET_NOBATTLE = 3006,
};

inline constexpr int32_t MSG_DEF_C2S_3001 = 3001;
struct BatMsgCSStart {
    static constexpr int kId = MSG_DEF_C2S_3001;
    static constexpr auto kName = "BatCSStart";
    int64_t mUid = 0;
    int32_t mTeamID = 1;  // the formation
    BattleCopy mSvrBat = eBATTLE_COPY_DEFAULT;
    int32_t mIdOfSys = 0;  // the kind of battle
    BattleStartArg mStarArg;
    void stream(Stream& s);
};

inline constexpr int32_t MSG_DEF_S2C_3002 = 3002;
struct BatMsgSCStart {
    static constexpr int kId = MSG_DEF_S2C_3002;
    static constexpr auto kName = "BatSCStart";
    int64_t mUid = 0;
    int64_t mBatUID = 0;  // the battle's number, which its end names
    int32_t mTeamID = 0;
    BattleCopy mSvrBat = eBATTLE_COPY_DEFAULT;
    int32_t mIdOfSys = 0;
    BattleCode mCode = BATTLE_RET_SUCCESS;
    void stream(Stream& s) { s(mUid, mBatUID, mTeamID, mSvrBat, mIdOfSys, mCode); }
};

inline constexpr int32_t MSG_DEF_C2S_3003 = 3003;
struct BatMsgCSOver {
    static constexpr int kId = MSG_DEF_C2S_3003;
    static constexpr auto kName = "BatCSOver";
    int64_t mUid = 0, mBatUID = 0;
    BattleCopy mSvrBat = eBATTLE_COPY_DEFAULT;
    int32_t mIdOfSys = 0;
    BattleReward mRewType = BATTLE_REWARD_FP;
    BattleOutcome mVictory = BATTLE_RESULT_LOSE;
    int32_t mTotalNum = 0, mKillNum = 0;  // monsters that came, and those that the player's side killed
    BattleOverArg mOverArg;
    void stream(Stream& s);
};

inline constexpr int32_t MSG_DEF_S2C_3004 = 3004;
struct BatMsgSCOver {
    static constexpr int kId = MSG_DEF_S2C_3004;
    static constexpr auto kName = "BatSCOver";
    int64_t mUid = 0, mBatUID = 0;
    BattleCopy mSvrBat = eBATTLE_COPY_DEFAULT;
    int32_t mIdStage = 0;  // the kind of battle
    BattleReward mRewType = BATTLE_REWARD_FP;
    BattleOutcome mVictory = BATTLE_RESULT_LOSE;
    BattleCode mCode = BATTLE_RET_SUCCESS;
    void stream(Stream& s) { s(mUid, mBatUID, mSvrBat, mIdStage, mRewType, mVictory, mCode); }
};

struct ArenaSide {
    int64_t mUid = 0;
    int32_t mScore = 0, mDelScore = 0;  // now, and by how much it changed
    void stream(Stream& s) { s(mUid, mScore, mDelScore); }
};

inline constexpr int32_t MSG_DEF_S2C_1028 = 1028;
struct BatANOverPVP {
    static constexpr int kId = MSG_DEF_S2C_1028;
    static constexpr auto kName = "BatANOverPVP";
    int32_t mRet = 0;
    ArenaSide myInfo, otherInfo;
    void stream(Stream& s) { s(mRet, myInfo, otherInfo); }
};

inline constexpr int32_t MSG_DEF_C2S_669 = 669;
/// The player's own rank.
struct BatMsgCSRank {
    static constexpr int kId = MSG_DEF_C2S_669;
    static constexpr auto kName = "BatCSRnk";
    int32_t mRnkType = 1;
    void stream(Stream& s) { s(mRnkType); }
};

inline constexpr int32_t MSG_DEF_S2C_670 = 670;
struct BatMsgSCRank {
    static constexpr int kId = MSG_DEF_S2C_670;
    static constexpr auto kName = "BatSCRnk";
    int32_t mResult = 0, mRnkType = 0, mSelfRank = 0;
    void stream(Stream& s) { s(mResult, mRnkType, mSelfRank); }
};

/// Skips levels of the campaign that the player's power has outgrown.
struct BattleJump {
    int64_t mPower = 0;
    int32_t mFormationID = 0;
    BattleCopy mBattleType = eBATTLE_COPY_MAIN;
    int32_t mSystemID = 0;  // the kind of battle
    BattleReward mType = BATTLE_REWARD_FP;
    int32_t mStage = 0;  // up to this one
    void stream(Stream& s) { s(mPower, mFormationID, mBattleType, mSystemID, mType, mStage); }
};

inline constexpr int32_t MSG_C2S_1171 = 1171;
struct BatMsgCSJump : BattleJump {
    static constexpr int kId = MSG_C2S_1171;
    static constexpr auto kName = "BatCSJump";
};

inline constexpr int32_t MSG_S2C_1172 = 1172;
struct BatMsgSCJump {
    static constexpr int kId = MSG_S2C_1172;
    static constexpr auto kName = "BatSCJump";
    int32_t mResult = 0;
    BattleJump mJump;
    void stream(Stream& s) { s(mResult, mJump); }
};

inline constexpr int32_t MSG_C2S_1173 = 1173;
/// An arena battle that the server plays by itself.
struct ArenCSJump {
    static constexpr int kId = MSG_C2S_1173;
    static constexpr auto kName = "ArenCSJump";
    int32_t mMyFormID = 0, mTgFormID = 0;
    int64_t mDstUid = 0;
    void stream(Stream& s) { s(mMyFormID, mTgFormID, mDstUid); }
};

inline constexpr int32_t MSG_S2C_1174 = 1174;
struct ArenSCJump {
    static constexpr int kId = MSG_S2C_1174;
    static constexpr auto kName = "ArenSCJump";
    int32_t mResult = 0;
    int32_t mWinRlt = 0;  // 1: won
    int32_t mMyFormID = 0, mTgFormID = 0;
    int64_t mDstUid = 0;
    void stream(Stream& s) { s(mResult, mWinRlt, mMyFormID, mTgFormID, mDstUid); }
};
