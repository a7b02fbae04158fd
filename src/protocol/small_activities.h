#pragma once

#include "net/message.h"
#include "protocol/records.h"

// Activities with one window each: daily deals, the ranking of spenders, the shining exchange, the boost gift and the
// privilege cards.

inline constexpr int32_t MSG_C2S_1163 = 1163;
struct MsgCSDayBUY {
    static constexpr int kId = MSG_C2S_1163;
    static constexpr auto kName = "CSDayBUY";
    void stream(Stream&) {}
};

struct DailyDeal {
    int32_t mGiftID = 0;
    int32_t mTimes = 0;  // how often the player has bought it
    void stream(Stream& s) { s(mGiftID, mTimes); }
};

inline constexpr int32_t MSG_S2C_1164 = 1164;
struct MsgSCDayBUY {
    static constexpr int kId = MSG_S2C_1164;
    static constexpr auto kName = "SCDayBUY";
    int32_t mCodes = 0;
    std::vector<DailyDeal> mDatas;  // on offer today
    int32_t mRefTM = 0;             // seconds until others come
    void stream(Stream& s) { s(mCodes, mDatas, mRefTM); }
};

inline constexpr int32_t MSG_C2S_1165 = 1165;
struct CSRnkUseGET {
    static constexpr int kId = MSG_C2S_1165;
    static constexpr auto kName = "CSRnkUseGET";
    void stream(Stream&) {}
};

/// What is being spent in the current ranking, and what the player has earned with it.
struct SpendRanking {
    int32_t mRnkId = 0;                 // the kind of spending; 0: no ranking runs
    int32_t mStartTime = 0;             // server time
    std::map<int32_t, int32_t> mCosts;  // by amount spent: a RewardState
    void stream(Stream& s) { s(mRnkId, mStartTime, mCosts); }
};

inline constexpr int32_t MSG_S2C_1166 = 1166;
struct SCRnkUseGET {
    static constexpr int kId = MSG_S2C_1166;
    static constexpr auto kName = "SCRnkUseGET";
    int32_t mCodes = 0;
    SpendRanking mRnkInf;
    void stream(Stream& s) { s(mCodes, mRnkInf); }
};

inline constexpr int32_t MSG_C2S_1167 = 1167;
/// Takes the rewards for these amounts.
struct CSPickUsePrz {
    static constexpr int kId = MSG_C2S_1167;
    static constexpr auto kName = "CSPickUsePrz";
    int32_t mRnkId = 0;
    std::vector<int32_t> mCosts;
    void stream(Stream& s) { s(mRnkId, mCosts); }
};

inline constexpr int32_t MSG_S2C_1168 = 1168;
struct SCPickUsePrz {
    static constexpr int kId = MSG_S2C_1168;
    static constexpr auto kName = "SCPickUsePrz";
    int32_t mCodes = 0, mRnkId = 0;
    std::vector<int32_t> mCosts;
    void stream(Stream& s) { s(mCodes, mRnkId, mCosts); }
};

inline constexpr int32_t MSG_C2S_1175 = 1175;
struct MsgCSExchGET {
    static constexpr int kId = MSG_C2S_1175;
    static constexpr auto kName = "CSExchGET";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_S2C_1176 = 1176;
struct MsgSCExchGET {
    static constexpr int kId = MSG_S2C_1176;
    static constexpr auto kName = "SCExchGET";
    int32_t mCodes = 0;
    std::map<int32_t, int32_t> mDatas;  // by entry: how often it has been exchanged
    void stream(Stream& s) { s(mCodes, mDatas); }
};

inline constexpr int32_t MSG_C2S_1177 = 1177;
struct MsgCSOnExch {
    static constexpr int kId = MSG_C2S_1177;
    static constexpr auto kName = "CSOnExch";
    int32_t mExchIdx = 0, mExchNum = 0;
    void stream(Stream& s) { s(mExchIdx, mExchNum); }
};

inline constexpr int32_t MSG_S2C_1178 = 1178;
struct MsgSCOnExch {
    static constexpr int kId = MSG_S2C_1178;
    static constexpr auto kName = "SCOnExch";
    int32_t mCodes = 0, mExchIdx = 0, mExchNum = 0;
    void stream(Stream& s) { s(mCodes, mExchIdx, mExchNum); }
};

inline constexpr int32_t MSG_C2S_1183 = 1183;
struct MsgCSChLi {
    static constexpr int kId = MSG_C2S_1183;
    static constexpr auto kName = "CSChLi";
    AskOrTake mOpType = OPT_ASK;
    bool asks() const { return mOpType == OPT_ASK; }
    void stream(Stream& s) { s(mOpType); }
};

inline constexpr int32_t MSG_S2C_1184 = 1184;
struct MsgSCChLi {
    static constexpr int kId = MSG_S2C_1184;
    static constexpr auto kName = "SCChLi";
    int32_t mCodes = 0;
    AskOrTake mOpType = OPT_ASK;
    int32_t mGiftId = 0, mRounds = 0;  // what can be taken now, in which period
    int32_t mGiftSt = 0;               // 2: the period is over
    int32_t mRefTim = 0;               // seconds until it changes
    void stream(Stream& s) { s(mCodes, mOpType, mGiftId, mRounds, mGiftSt, mRefTim); }
};

inline constexpr int32_t MSG_C2S_1201 = 1201;
struct CSYJiuCrd {
    static constexpr int kId = MSG_C2S_1201;
    static constexpr auto kName = "CSYJiuCrd";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_S2C_1202 = 1202;
/// Gifts that are missing stay as they were.
struct SCYJiuCrd {
    static constexpr int kId = MSG_S2C_1202;
    static constexpr auto kName = "SCYJiuCrd";
    int32_t mCodes = 0;
    std::map<int32_t, int32_t> mGiftSt;  // by privilege gift: other than 0 is bought
    void stream(Stream& s) { s(mCodes, mGiftSt); }
};

inline constexpr int32_t MSG_C2S_1203 = 1203;
struct CSSuperTQ {
    static constexpr int kId = MSG_C2S_1203;
    static constexpr auto kName = "CSSuperTQ";
    AskOrTake mCurOpt = OPT_ASK;
    bool asks() const { return mCurOpt == OPT_ASK; }
    void stream(Stream& s) { s(mCurOpt); }
};

inline constexpr int32_t MSG_S2C_1204 = 1204;
struct SCSuperTQ {
    static constexpr int kId = MSG_S2C_1204;
    static constexpr auto kName = "SCSuperTQ";
    int32_t mCodes = 0;
    AskOrTake mCurOpt = OPT_ASK;
    int32_t mPaySta = 0;  // 1: bought
    int32_t mRwnCnt = 0;  // boxes to take
    void stream(Stream& s) { s(mCodes, mCurOpt, mPaySta, mRwnCnt); }
};
