#pragma once

#include "net/message.h"

// Week cards: seven days with a free reward and one for the card's owner. The festival event has one of its own.

enum WeekCardType : int32_t { WEEK_CRD_T1 = 1, WEEK_CRD_T2 = 2, WEEK_CRD_T3 = 3 };

enum WeekCardReward : int32_t { WEEK_CARD_FREE = 1, WEEK_CARD_OWNER = 2, WEEK_CARD_BOTH = 3 };

/// The festival's card knows all of these, the others only the first three.
enum WeekCardState : int32_t {
    WEEK_CARD_OPEN = 0,
    WEEK_CARD_TAKEN = 1,
    WEEK_CARD_LOCKED = 2,  // the card isn't bought
    WEEK_CARD_EXPIRED = 3,
    WEEK_CARD_OVER = 4,
};

struct WeekCardDay {
    int32_t mDay = 0;
    WeekCardState mState1 = WEEK_CARD_OPEN, mState2 = WEEK_CARD_OPEN;  // free, owner's
    void stream(Stream& s) { s(mDay, mState1, mState2); }
};

struct WeekCardAsk {
    WeekCardType mWeekTpye = WEEK_CRD_T1;
    void stream(Stream& s) { s(mWeekTpye); }
};

struct WeekCard {
    int32_t mRet = 0;
    WeekCardType mWeekTpye = WEEK_CRD_T1;
    int32_t mWeek = 0;                   // the period: which rewards hold
    std::vector<WeekCardDay> mItemList;  // from day 1 on
    void stream(Stream& s) { s(mRet, mWeekTpye, mWeek, mItemList); }
};

struct WeekCardTake {
    WeekCardType mWeekTpye = WEEK_CRD_T1;
    int32_t mDay = 0;
    WeekCardReward mType = WEEK_CARD_FREE;
    void stream(Stream& s) { s(mWeekTpye, mDay, mType); }
};

struct WeekCardTaken {
    int32_t mRet = 0;
    WeekCardType mWeekTpye = WEEK_CRD_T1;
    int32_t mDay = 0;
    WeekCardReward mType = WEEK_CARD_FREE;
    WeekCardState mState = WEEK_CARD_OPEN;  // now
    void stream(Stream& s) { s(mRet, mWeekTpye, mDay, mType, mState); }
};

inline constexpr int32_t MSG_ZK_C2S_1111 = 1111;
struct JexMsgActZKDataMsg : WeekCardAsk {
    static constexpr int kId = MSG_ZK_C2S_1111;
    static constexpr auto kName = "JexMsgActZKDataMsg";
};

inline constexpr int32_t MSG_ZK_S2C_1112 = 1112;
struct JexMsgActZKDataMsgAck : WeekCard {
    static constexpr int kId = MSG_ZK_S2C_1112;
    static constexpr auto kName = "JexMsgActZKDataMsgAck";
};

inline constexpr int32_t MSG_ZK_C2S_1113 = 1113;
struct JexMsgActZKGetMsg : WeekCardTake {
    static constexpr int kId = MSG_ZK_C2S_1113;
    static constexpr auto kName = "JexMsgActZKGetMsg";
};

inline constexpr int32_t MSG_ZK_S2C_1114 = 1114;
struct JexMsgActZKGetMsgAck : WeekCardTaken {
    static constexpr int kId = MSG_ZK_S2C_1114;
    static constexpr auto kName = "JexMsgActZKGetMsgAck";
};

inline constexpr int32_t MSG_ZK_C2S_1907 = 1907;
struct CSLumZKREQ : WeekCardAsk {
    static constexpr int kId = MSG_ZK_C2S_1907;
    static constexpr auto kName = "CSLumZKREQ";
};

inline constexpr int32_t MSG_ZK_S2C_1908 = 1908;
struct SCLumZKREQ : WeekCard {
    static constexpr int kId = MSG_ZK_S2C_1908;
    static constexpr auto kName = "SCLumZKREQ";
    static constexpr bool kToast = false;
};

inline constexpr int32_t MSG_ZK_C2S_1909 = 1909;
struct CSLumZKGet : WeekCardTake {
    static constexpr int kId = MSG_ZK_C2S_1909;
    static constexpr auto kName = "CSLumZKGet";
};

inline constexpr int32_t MSG_ZK_S2C_1910 = 1910;
struct SCLumZKGet : WeekCardTaken {
    static constexpr int kId = MSG_ZK_S2C_1910;
    static constexpr auto kName = "SCLumZKGet";
};
