#pragma once

#include "net/message.h"
#include "protocol/records.h"

// Two plans: the player pays once and takes something every day.

inline constexpr int32_t MSG_TOUZI_C2S_1037 = 1037;
struct JexMsgTouZiDataMsg {
    static constexpr int kId = MSG_TOUZI_C2S_1037;
    static constexpr auto kName = "JexMsgTouZiDataMsg";
    int32_t mType = 0;  // the plan, 1 or 2
    void stream(Stream& s) { s(mType); }
};

inline constexpr int32_t MSG_TOUZI_S2C_1038 = 1038;
struct JexMsgTouZiDataMsgAck {
    static constexpr int kId = MSG_TOUZI_S2C_1038;
    static constexpr auto kName = "JexMsgTouZiDataMsgAck";
    int32_t mRet = 0;
    int32_t mType = 0, mStage = 0;
    int32_t mPaidState = 0;               // 1: bought
    std::vector<RewardState> mStateList;  // from day 1 on
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mType, mStage, mPaidState, mStateList);
    }
};

inline constexpr int32_t MSG_TOUZI_C2S_1039 = 1039;
struct JexMsgTouZiGetMsg {
    static constexpr int kId = MSG_TOUZI_C2S_1039;
    static constexpr auto kName = "JexMsgTouZiGetMsg";
    int32_t mType = 0;
    void stream(Stream& s) { s(mType); }
};

inline constexpr int32_t MSG_TOUZI_S2C_1040 = 1040;
struct JexMsgTouZiGetMsgAck {
    static constexpr int kId = MSG_TOUZI_S2C_1040;
    static constexpr auto kName = "JexMsgTouZiGetMsgAck";
    int32_t mRet = 0, mType = 0;
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) { s(mRet, mType, mItemList); }
};
