#pragma once

#include "net/message.h"

// The towers of the sky city: floors with rewards.

inline constexpr int32_t GET_SKY_LIST_MSG = 511;
struct JexGetSkyListMsg {
    static constexpr int kId = GET_SKY_LIST_MSG;
    static constexpr auto kName = "JexGetSkyListMsg";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

struct StructMsgTower {
    int32_t mTowerID = 0;
    int32_t mLayerNum = 0;       // floors passed
    int32_t mState = 0;          // 1: open
    int32_t mBackwardCount = 0;  // until that changes
    void stream(Stream& s) { s(mTowerID, mLayerNum, mState, mBackwardCount); }
};

inline constexpr int32_t GET_SKY_LIST_MSG_ACK = 512;
struct JexGetSkyListMsgAck {
    static constexpr int kId = GET_SKY_LIST_MSG_ACK;
    static constexpr auto kName = "JexGetSkyListMsgAck";
    int64_t mUid = 0;
    std::vector<StructMsgTower> mVecTowerReward;
    void stream(Stream& s) { s(mUid, mVecTowerReward); }
};

inline constexpr int32_t GET_TOWER_DETAIL_MSG = 513;
struct JexGetTowerDetailMsg {
    static constexpr int kId = GET_TOWER_DETAIL_MSG;
    static constexpr auto kName = "JexGetTowerDetailMsg";
    int32_t mTowerID = 0;
    void stream(Stream& s) { s(mTowerID); }
};

inline constexpr int32_t GET_TOWER_DETAIL_MSG_ACK = 514;
struct JexGetTowerDetailMsgAck {
    static constexpr int kId = GET_TOWER_DETAIL_MSG_ACK;
    static constexpr auto kName = "JexGetTowerDetailMsgAck";
    int32_t mTowerID = 0;
    int32_t mPassLayer = 0;                   // floors cleared today
    std::vector<int32_t> mVecAddRewardLayer;  // floors whose extra reward has been taken
    int32_t mYesterdayLayer = 0;
    int32_t mDayRewardStat = 0;  // 1: the daily reward is taken
    int32_t mJumpToNum = 0;      // how far the player may skip ahead
    void stream(Stream& s) { s(mTowerID, mPassLayer, mVecAddRewardLayer, mYesterdayLayer, mDayRewardStat, mJumpToNum); }
};

enum TowerReward : int32_t { TOWER_EXTRA = 1, TOWER_DAILY = 2 };

inline constexpr int32_t GET_TOWER_REWARD_MSG = 515;
struct JexGetTowerRewardMsg {
    static constexpr int kId = GET_TOWER_REWARD_MSG;
    static constexpr auto kName = "JexGetTowerRewardMsg";
    int32_t mTowerID = 0;
    TowerReward mRewardType = TOWER_EXTRA;
    std::vector<int32_t> mLayerList;
    void stream(Stream& s) { s(mTowerID, mRewardType, mLayerList); }
};

inline constexpr int32_t GET_TOWER_REWARD_MSG_ACK = 516;
struct JexGetTowerRewardMsgAck {
    static constexpr int kId = GET_TOWER_REWARD_MSG_ACK;
    static constexpr auto kName = "JexGetTowerRewardMsgAck";
    int32_t mTowerID = 0;
    TowerReward mRewardType = TOWER_EXTRA;
    std::vector<int32_t> mLayerList;
    int32_t mRet = 0;
    void stream(Stream& s) { s(mTowerID, mRewardType, mLayerList, mRet); }
};

inline constexpr int32_t TOWER_CHALLENGE_MSG = 517;
struct JexTowerChallengeMsg {
    static constexpr int kId = TOWER_CHALLENGE_MSG;
    static constexpr auto kName = "JexTowerChallengeMsg";
    int32_t mTowerID = 0, mLayer = 0;
    void stream(Stream& s) { s(mTowerID, mLayer); }
};

inline constexpr int32_t TOWER_CHALLENGE_MSG_ACK = 518;
/// The player is on another floor.
struct JexTowerChallengeMsgAck {
    static constexpr int kId = TOWER_CHALLENGE_MSG_ACK;
    static constexpr auto kName = "JexTowerChallengeMsgAck";
    int32_t mTowerID = 0, mLayer = 0, mRet = 0;
    void stream(Stream& s) { s(mTowerID, mLayer, mRet); }
};
