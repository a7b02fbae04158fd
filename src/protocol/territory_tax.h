#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The player's title in the territory with its tasks, and the taxes of cities and mines.

inline constexpr int32_t GET_LAND_TITLE_INFO_MSG = 1451;
struct JxGetTitleInfoMsg {
    static constexpr int kId = GET_LAND_TITLE_INFO_MSG;
    static constexpr auto kName = "JxGetTitleInfoMsg";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

/// How far a task of the title has come.
struct TitleTask {
    int32_t mTaskId = 0;
    int32_t mState = 0;  // 1: done
    int64_t mValue = 0;
    void stream(Stream& s);
};

inline constexpr int32_t GET_LAND_TITLE_INFO_MSG_ACK = 1452;
struct JxGetTitleInfoMsgAck {
    static constexpr int kId = GET_LAND_TITLE_INFO_MSG_ACK;
    static constexpr auto kName = "JxGetTitleInfoMsgAck";
    int64_t mUid = 0;
    int32_t mTitleId = 0;
    int32_t mTaxNum = 0;    // taxes collected
    int32_t mDailyRwd = 0;  // 1: today's reward is taken
    int32_t mDailyLv = 0;   // the title whose reward it is
    std::vector<TitleTask> mTaskProList;
    void stream(Stream& s) { s(mUid, mTitleId, mTaxNum, mDailyRwd, mDailyLv, mTaskProList); }
};

enum LandTitleOp : int32_t { TITLE_DAILY = 1, TITLE_TAX = 2, TITLE_RAISE = 3, TITLE_TASK = 4 };

inline constexpr int32_t LAND_TITLE_OP_MSG = 1453;
struct JxLandTitleOpMsg {
    static constexpr int kId = LAND_TITLE_OP_MSG;
    static constexpr auto kName = "JxLandTitleOpMsg";
    int64_t mUid = 0;
    LandTitleOp mOptType = TITLE_DAILY;
    int32_t mPa = 0;  // the task, for TITLE_TASK only
    void stream(Stream& s) {
        s(mUid, mOptType);
        if (mOptType == TITLE_TASK) s(mPa);
    }
};

inline constexpr int32_t LAND_TITLE_OP_MSG_ACK = 1454;
struct JxLandTitleOpMsgAck {
    static constexpr int kId = LAND_TITLE_OP_MSG_ACK;
    static constexpr auto kName = "JxLandTitleOpMsgAck";
    int64_t mUid = 0;
    int32_t mRet = 0;
    LandTitleOp mOptType = TITLE_DAILY;
    int32_t mTaxNum = 0;  // by operation: taxes collected, the new title, or the task
    void stream(Stream& s) { s(mUid, mRet, mOptType, mTaxNum); }
};

inline constexpr int32_t GET_TAX_TIME_MSG = 1455;
struct JxGetTaxTimeMsg {
    static constexpr int kId = GET_TAX_TIME_MSG;
    static constexpr auto kName = "JxGetTaxTimeMsg";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

inline constexpr int32_t GET_TAX_TIME_MSG_ACK = 1456;
struct JxGetTaxTimeMsgAck {
    static constexpr int kId = GET_TAX_TIME_MSG_ACK;
    static constexpr auto kName = "JxGetTaxTimeMsgAck";
    int64_t mUid = 0;
    int32_t mCityTaxSecond = 0, mMineTaxSecond = 0;  // gathered for so long
    void stream(Stream& s) { s(mUid, mCityTaxSecond, mMineTaxSecond); }
};

enum TaxType : int32_t {
    TAX_CITY = 1,
    TAX_MINE = 2,
    TAX_CITY_CHECK = 3,  // what it would bring
    TAX_MINE_CHECK = 4,
    TAX_MAIN_MINE = 5,
};

inline constexpr int32_t GET_TAX_ONE_KEY_MSG = 1457;
struct JxGetTaxOneKeyMsg {
    static constexpr int kId = GET_TAX_ONE_KEY_MSG;
    static constexpr auto kName = "JxGetTaxOneKeyMsg";
    int64_t mUid = 0;
    TaxType mTaxType = TAX_CITY;
    void stream(Stream& s) { s(mUid, mTaxType); }
};

struct JxStructCityTax {
    std::vector<CfgCountPair> mCityItemList, mTownItemList, mCountryItemList;  // castles, towns, villages
    void stream(Stream& s) { s(mCityItemList, mTownItemList, mCountryItemList); }
};

struct JxStructMineTax {
    std::vector<CfgCountPair> mGoldItemList, mRuneItemList;
    void stream(Stream& s) { s(mGoldItemList, mRuneItemList); }
};

inline constexpr int32_t GET_TAX_ONE_KEY_MSG_ACK = 1458;
struct JxGetTaxOneKeyMsgAck {
    static constexpr int kId = GET_TAX_ONE_KEY_MSG_ACK;
    static constexpr auto kName = "JxGetTaxOneKeyMsgAck";
    int64_t mUid = 0;
    TaxType mTaxType = TAX_CITY;
    int32_t mTime = 0;  // gathered for so long
    int32_t mRet = 0;
    std::variant<std::monostate, JxStructCityTax, JxStructMineTax> mTaxList;
    int32_t mOverFlow = 0;  // other than 0: more came than the cities can store
    void stream(Stream& s);
};
