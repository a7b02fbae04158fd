#pragma once

#include "net/message.h"
#include "protocol/message_ids.h"

// Cities of the territory: upgrades, governors, and the bounty tasks that castles offer.

enum EnumCityOp : int32_t { TERRITORY_CITY_LVUP = 1, TERRITORY_CITY_APPOINT = 2, TERRITORY_CITY_UNAPPOINT = 3 };

/// What a city operation is about.
struct JxCityOptPara {
    int64_t mHeroLoginID = 0;  // the new governor, else 0
    void stream(Stream& s) { s(mHeroLoginID); }
};

struct JxCityOpMsg {
    static constexpr int kId = CITY_OP_MSG;
    static constexpr auto kName = "CityOpMsg";
    int32_t mTerritoryId = 0;
    EnumCityOp mCityOptType = TERRITORY_CITY_LVUP;
    std::vector<JxCityOptPara> mOptParaList;  // always one
    void stream(Stream& s) { s(mTerritoryId, mCityOptType, mOptParaList); }
};

struct JxCityOpMsgAck {
    static constexpr int kId = CITY_OP_MSG_ACK;
    static constexpr auto kName = "JxCityOpMsgAck";
    int32_t mTerritoryId = 0;
    EnumCityOp mCityOptType = TERRITORY_CITY_LVUP;
    int32_t mRet = 0;
    std::vector<JxCityOptPara> mOptParaList;
    void stream(Stream& s) { s(mTerritoryId, mCityOptType, mRet, mOptParaList); }
};

struct JxGetOfficeReward {
    static constexpr int kId = GET_OFFICE_REWARD;
    static constexpr auto kName = "JxGetOfficeReward";
    void stream(Stream&) {}
};

struct JxGetOfficeRewardAck {
    static constexpr int kId = GET_OFFICE_REWARD_ACK;
    static constexpr auto kName = "JxGetOfficeRewardAck";
    int32_t mSize = 0, mIsEnd = 0;
    void stream(Stream& s) { s(mSize, mIsEnd); }
};

struct JxRefreshOffice {
    static constexpr int kId = REFRESH_OFFICE_MSG;
    static constexpr auto kName = "JxRefreshOffice";
    int32_t mTerritoryId = 0, mCityLevel = 0;
    void stream(Stream& s) { s(mTerritoryId, mCityLevel); }
};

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

struct JxGetTotalTaskMsg {
    static constexpr int kId = GET_TOTAL_TASK_MSG;
    static constexpr auto kName = "JxGetTotalTaskMsg";
    void stream(Stream&) {}
};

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

void add_territory_city_messages(MessageCatalogue& all);
