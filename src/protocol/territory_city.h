#pragma once

#include "net/message.h"

// Cities of the territory: upgrades, governors, and the bounty tasks that castles offer.

enum EnumCityOp : int32_t { TERRITORY_CITY_LVUP = 1, TERRITORY_CITY_APPOINT = 2, TERRITORY_CITY_UNAPPOINT = 3 };

/// What a city operation is about.
struct JxCityOptPara {
    int64_t mHeroLoginID = 0;  // the new governor, else 0
    void stream(Stream& s) { s(mHeroLoginID); }
};

inline constexpr int32_t CITY_OP_MSG = 457;
struct JxCityOpMsg {
    static constexpr int kId = CITY_OP_MSG;
    static constexpr auto kName = "CityOpMsg";
    int32_t mTerritoryId = 0;
    EnumCityOp mCityOptType = TERRITORY_CITY_LVUP;
    std::vector<JxCityOptPara> mOptParaList;  // always one
    void stream(Stream& s) { s(mTerritoryId, mCityOptType, mOptParaList); }
};

inline constexpr int32_t CITY_OP_MSG_ACK = 458;
struct JxCityOpMsgAck {
    static constexpr int kId = CITY_OP_MSG_ACK;
    static constexpr auto kName = "JxCityOpMsgAck";
    int32_t mTerritoryId = 0;
    EnumCityOp mCityOptType = TERRITORY_CITY_LVUP;
    int32_t mRet = 0;
    std::vector<JxCityOptPara> mOptParaList;
    void stream(Stream& s) { s(mTerritoryId, mCityOptType, mRet, mOptParaList); }
};

inline constexpr int32_t GET_OFFICE_REWARD = 459;
struct JxGetOfficeReward {
    static constexpr int kId = GET_OFFICE_REWARD;
    static constexpr auto kName = "JxGetOfficeReward";
    void stream(Stream&) {}
};

inline constexpr int32_t GET_OFFICE_REWARD_ACK = 460;
struct JxGetOfficeRewardAck {
    static constexpr int kId = GET_OFFICE_REWARD_ACK;
    static constexpr auto kName = "JxGetOfficeRewardAck";
    int32_t mSize = 0, mIsEnd = 0;
    void stream(Stream& s) { s(mSize, mIsEnd); }
};

inline constexpr int32_t REFRESH_OFFICE_MSG = 461;
struct JxRefreshOffice {
    static constexpr int kId = REFRESH_OFFICE_MSG;
    static constexpr auto kName = "JxRefreshOffice";
    int32_t mTerritoryId = 0, mCityLevel = 0;
    void stream(Stream& s) { s(mTerritoryId, mCityLevel); }
};

inline constexpr int32_t REFRESH_OFFICE_MSG_ACK = 462;
struct JxRefreshOfficeAck {
    static constexpr int kId = REFRESH_OFFICE_MSG_ACK;
    static constexpr auto kName = "JxRefreshOfficeAck";
    int32_t mTerritoryId = 0, mCityLevel = 0, mRet = 0;
    void stream(Stream& s) { s(mTerritoryId, mCityLevel, mRet); }
};

enum BountyState : int32_t { BOUNTY_OFFERED = 0, BOUNTY_RUNS = 1, BOUNTY_DONE = 2, BOUNTY_TAKEN = 3 };

struct JxStructRewardTask {
    int64_t mLogicID = 0;  // this task; its row is the next
    int32_t mRewardID = 0;
    int32_t mTaskTime = 0;  // when heroes set out, server time
    BountyState mIsTaskEnd = BOUNTY_OFFERED;
    void stream(Stream& s) { s(mLogicID, mRewardID, mTaskTime, mIsTaskEnd); }
};

inline constexpr int32_t GET_TOTAL_TASK_MSG = 1459;
struct JxGetTotalTaskMsg {
    static constexpr int kId = GET_TOTAL_TASK_MSG;
    static constexpr auto kName = "JxGetTotalTaskMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t GET_TOTAL_TASK_MSG_ACK = 1460;
struct JxGetTotalTaskMsgAck {
    static constexpr int kId = GET_TOTAL_TASK_MSG_ACK;
    static constexpr auto kName = "JxGetTotalTaskMsgAck";
    int32_t mRwdCard = 0;    // warrants, which sending heroes costs
    int32_t mFreeFresh = 0;  // times that new tasks cost nothing
    std::vector<JxStructRewardTask> mTaskList;
    int32_t mIsEnd = 0, mRet = 0;
    void stream(Stream& s) { s(mRwdCard, mFreeFresh, mTaskList, mIsEnd, mRet); }
    bool isLast() const { return mIsEnd == 1; }
};

enum EnumRwdTaskOp : int32_t { BOUNTY_FRESH = 1, BOUNTY_GETRWD = 2, BOUNTY_DISPATCH = 3, BOUNTY_SPEEDEDUP = 4 };

struct BountyFresh {
    void stream(Stream&) {}
};

struct BountyTake {
    std::vector<int64_t> pList;  // tasks
    void stream(Stream& s) { s(pList); }
};

struct BountyDispatch {
    int64_t mLogicID = 0;
    std::vector<int64_t> pList;  // heroes
    void stream(Stream& s) { s(mLogicID, pList); }
};

struct BountySpeedUp {
    int64_t mLogicID = 0;
    void stream(Stream& s) { s(mLogicID); }
};

inline constexpr int32_t OPT_TASK_MSG = 1461;
struct JxOptTaskMsg {
    static constexpr int kId = OPT_TASK_MSG;
    static constexpr auto kName = "JxOptTaskMsg";
    EnumRwdTaskOp mOpt = BOUNTY_FRESH;
    std::variant<std::monostate, BountyFresh, BountyTake, BountyDispatch, BountySpeedUp> mOptPara;
    void stream(Stream& s) {
        s(mOpt);
        s.body(mOptPara, mOpt);
    }
};

struct BountyTaken {
    std::vector<JxStructRewardTask> mTasks;
    void stream(Stream& s) { s(mTasks); }
};

struct BountyDispatched {
    int32_t mRwdCard = 0;
    JxStructRewardTask mTask;
    void stream(Stream& s) { s(mRwdCard, mTask); }
};

struct BountySpedUp {
    JxStructRewardTask mTask;
    void stream(Stream& s) { s(mTask); }
};

inline constexpr int32_t OPT_TASK_MSG_ACK = 1462;
struct JxOptTaskMsgAck {
    static constexpr int kId = OPT_TASK_MSG_ACK;
    static constexpr auto kName = "JxOptTaskMsgAck";
    int32_t mRet = 0;
    EnumRwdTaskOp mOpt = BOUNTY_FRESH;
    std::variant<std::monostate, BountyFresh, BountyTaken, BountyDispatched, BountySpedUp> mOptResp;
    void stream(Stream& s) {
        s(mRet, mOpt);
        s.body(mOptResp, mOpt);
    }
};
