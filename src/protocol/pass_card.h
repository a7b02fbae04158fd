#pragma once

#include "net/message.h"

// The activity pass: rewards for each activity level, on a free and a bought track.

inline constexpr int32_t MSG_PASS_CARD_C2S_905 = 905;
struct JexMsgPassCardDataMsg {
    static constexpr int kId = MSG_PASS_CARD_C2S_905;
    static constexpr auto kName = "JexMsgPassCardDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_PASS_CARD_S2C_906 = 906;
struct JexMsgPassCardDataMsgAck {
    static constexpr int kId = MSG_PASS_CARD_S2C_906;
    static constexpr auto kName = "JexMsgPassCardDataMsgAck";
    int32_t mRet = 0;
    int32_t mTimeEnd = 0;    // seconds that the season still lasts
    int32_t mCardLevel = 0;  // which rows of the table hold
    int32_t mActLevel = 0, mPoint = 0;
    int32_t mPaidState = 0;                     // above 0: the second track is bought
    std::vector<int32_t> mFreeList, mPaidList;  // from level 1 on; above 0: taken
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mTimeEnd, mCardLevel, mActLevel, mPoint, mPaidState, mFreeList, mPaidList);
    }
};

inline constexpr int32_t MSG_PASS_CARD_C2S_907 = 907;
struct JexMsgPassCardGetRewMsg {
    static constexpr int kId = MSG_PASS_CARD_C2S_907;
    static constexpr auto kName = "JexMsgPassCardGetRewMsg";
    int32_t mLevel = 0, mType = 0;
    void stream(Stream& s) { s(mLevel, mType); }
};

inline constexpr int32_t MSG_PASS_CARD_S2C_908 = 908;
struct JexMsgPassCardGetRewMsgAck {
    static constexpr int kId = MSG_PASS_CARD_S2C_908;
    static constexpr auto kName = "JexMsgPassCardGetRewMsgAck";
    int32_t mRet = 0, mLevel = 0, mType = 0;
    void stream(Stream& s) { s(mRet, mLevel, mType); }
};

inline constexpr int32_t MSG_PASS_CARD_C2S_909 = 909;
/// Buys activity levels for diamonds.
struct JexMsgPassCardPointBuyMsg {
    static constexpr int kId = MSG_PASS_CARD_C2S_909;
    static constexpr auto kName = "JexMsgPassCardPointBuyMsg";
    static constexpr bool kAlone = true;
    int32_t mTargetLv = 0;
    void stream(Stream& s) { s(mTargetLv); }
};

inline constexpr int32_t MSG_PASS_CARD_S2C_910 = 910;
struct JexMsgPassCardPointBuyMsgAck {
    static constexpr int kId = MSG_PASS_CARD_S2C_910;
    static constexpr auto kName = "JexMsgPassCardPointBuyMsgAck";
    int32_t mRet = 0, mTargetLv = 0;
    void stream(Stream& s) { s(mRet, mTargetLv); }
};
