#pragma once

#include "net/message.h"
#include "protocol/records.h"

// Tower defence: the stars of its levels and what they bring.

inline constexpr int32_t MSG_TD_C2S_1121 = 1121;
struct JexMsgTowerDefDataMsg {
    static constexpr int kId = MSG_TD_C2S_1121;
    static constexpr auto kName = "JexMsgTowerDefDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_TD_S2C_1122 = 1122;
struct JexMsgTowerDefDataMsgAck {
    static constexpr int kId = MSG_TD_S2C_1122;
    static constexpr auto kName = "JexMsgTowerDefDataMsgAck";
    int32_t mRet = 0;
    std::map<int32_t, int32_t> mStageData;  // by level: stars
    std::vector<int32_t> mIds;              // chapter rewards that have been taken
    int32_t mIsEnd = 0;
    void stream(Stream& s) { s(mRet, mStageData, mIds, mIsEnd); }
    bool isLast() const { return mIsEnd == 1; }
};

inline constexpr int32_t MSG_TD_C2S_1123 = 1123;
struct JexMsgTowerDefGetMsg {
    static constexpr int kId = MSG_TD_C2S_1123;
    static constexpr auto kName = "JexMsgTowerDefGetMsg";
    std::vector<int32_t> mIds;
    void stream(Stream& s) { s(mIds); }
};

inline constexpr int32_t MSG_TD_S2C_1124 = 1124;
struct JexMsgTowerDefGetMsgAck {
    static constexpr int kId = MSG_TD_S2C_1124;
    static constexpr auto kName = "JexMsgTowerDefGetMsgAck";
    int32_t mRet = 0;
    std::vector<int32_t> mIds;
    void stream(Stream& s) { s(mRet, mIds); }
};

enum TowerDefenceStarOpt : int32_t { TD_OPT_SELECT = 0, TD_OPT_TOUCH = 1 };  // ask, take

inline constexpr int32_t MSG_TD_C2S_1125 = 1125;
/// The daily reward for levels with all their stars.
struct TdMsgCSFullStar {
    static constexpr int kId = MSG_TD_C2S_1125;
    static constexpr auto kName = "TdCSFullStar";
    TowerDefenceStarOpt mStarOpt = TD_OPT_SELECT;
    bool asks() const { return mStarOpt == TD_OPT_SELECT; }
    void stream(Stream& s) { s(mStarOpt); }
};

inline constexpr int32_t MSG_TD_S2C_1126 = 1126;
struct TdMsgSCFullStar {
    static constexpr int kId = MSG_TD_S2C_1126;
    static constexpr auto kName = "TdSCFullStar";
    int32_t mRet = 0;
    TowerDefenceStarOpt mStarOpt = TD_OPT_SELECT;
    RewardState mRwdState = REWARD_NOT_YET;
    int32_t mRemainTime = 0;  // seconds until the next one
    void stream(Stream& s) { s(mRet, mStarOpt, mRwdState, mRemainTime); }
};

inline constexpr int32_t MSG_TD_S2C_1128 = 1128;
/// How many stars a battle has brought.
struct TdMsgSCOverArg {
    static constexpr int kId = MSG_TD_S2C_1128;
    static constexpr auto kName = "TdSCOverArg";
    int32_t mTdLvl = 0, mStars = 0;
    void stream(Stream& s) { s(mTdLvl, mStars); }
};
