#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The mall: privileges, cards that run for a month, the cash cow, and the word that something has been paid.

inline constexpr int32_t MSG_VIP_C2S_685 = 685;
struct JexMsgVipDataMsg {
    static constexpr int kId = MSG_VIP_C2S_685;
    static constexpr auto kName = "JexMsgVipDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_VIP_S2C_686 = 686;
struct JexMsgVipDataMsgAck {
    static constexpr int kId = MSG_VIP_S2C_686;
    static constexpr auto kName = "JexMsgVipDataMsgAck";
    int32_t mRet = 0, mLevel = 0, mPoint = 0;
    std::vector<int32_t> mFreeList, mPaidList;  // from level 0 on: how often its gift was taken
    void stream(Stream& s) { s(mRet, mLevel, mPoint, mFreeList, mPaidList); }
};

inline constexpr int32_t MSG_VIP_C2S_687 = 687;
/// Takes the free gift of a privilege level.
struct JexMsgVipGetRewMsg {
    static constexpr int kId = MSG_VIP_C2S_687;
    static constexpr auto kName = "JexMsgVipGetRewMsg";
    int32_t mLevel = 0;
    void stream(Stream& s) { s(mLevel); }
};

inline constexpr int32_t MSG_VIP_S2C_688 = 688;
struct JexMsgVipGetRewMsgAck {
    static constexpr int kId = MSG_VIP_S2C_688;
    static constexpr auto kName = "JexMsgVipGetRewMsgAck";
    int32_t mRet = 0, mLevel = 0;
    void stream(Stream& s) { s(mRet, mLevel); }
};

inline constexpr int32_t MSG_VIP_C2S_689 = 689;
/// Buys the gift of a privilege level for diamonds.
struct JexMsgVipBuyRewMsg {
    static constexpr int kId = MSG_VIP_C2S_689;
    static constexpr auto kName = "JexMsgVipBuyRewMsg";
    int32_t mLevel = 0;
    void stream(Stream& s) { s(mLevel); }
};

inline constexpr int32_t MSG_VIP_S2C_690 = 690;
struct JexMsgVipBuyRewMsgAck {
    static constexpr int kId = MSG_VIP_S2C_690;
    static constexpr auto kName = "JexMsgVipBuyRewMsgAck";
    int32_t mRet = 0, mLevel = 0;
    void stream(Stream& s) { s(mRet, mLevel); }
};

enum MonthCardType : int32_t { MONTH_CARD_PLAIN = 1, MONTH_CARD_SUPER = 2 };

inline constexpr int32_t MSG_MONTH_CARD_C2S_691 = 691;
struct JexMsgMonthCardDataMsg {
    static constexpr int kId = MSG_MONTH_CARD_C2S_691;
    static constexpr auto kName = "JexMsgMonthCardDataMsg";
    void stream(Stream&) {}
};

struct MonthCard {
    MonthCardType mType = MONTH_CARD_PLAIN;
    int32_t mTime = 0;   // seconds that it still runs; 0 or less: it doesn't
    int32_t mState = 0;  // 1: today's reward is taken
    int32_t mMonLv = 0;
    void stream(Stream& s) { s(mType, mTime, mState, mMonLv); }
};

inline constexpr int32_t MSG_MONTH_CARD_S2C_692 = 692;
struct JexMsgMonthCardDataMsgAck {
    static constexpr int kId = MSG_MONTH_CARD_S2C_692;
    static constexpr auto kName = "JexMsgMonthCardDataMsgAck";
    int32_t mRet = 0;
    std::vector<MonthCard> mItemList;
    void stream(Stream& s) { s(mRet, mItemList); }
};

inline constexpr int32_t MSG_MONTH_CARD_C2S_693 = 693;
struct JexMsgMCardRewardGetMsg {
    static constexpr int kId = MSG_MONTH_CARD_C2S_693;
    static constexpr auto kName = "JexMsgMCardRewardGetMsg";
    MonthCardType mType = MONTH_CARD_PLAIN;
    void stream(Stream& s) { s(mType); }
};

inline constexpr int32_t MSG_MONTH_CARD_S2C_694 = 694;
struct JexMsgMCardRewardGetMsgAck {
    static constexpr int kId = MSG_MONTH_CARD_S2C_694;
    static constexpr auto kName = "JexMsgMCardRewardGetMsgAck";
    int32_t mRet = 0;
    MonthCardType mType = MONTH_CARD_PLAIN;
    void stream(Stream& s) { s(mRet, mType); }
};

inline constexpr int32_t MSG_MONTH_CARD_C2S_695 = 695;
struct JexMsgMemPrivilegeDataMsg {
    static constexpr int kId = MSG_MONTH_CARD_C2S_695;
    static constexpr auto kName = "JexMsgMemPrivilegeDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_MONTH_CARD_S2C_696 = 696;
struct JexMsgMemPrivilegeDataMsgAck {
    static constexpr int kId = MSG_MONTH_CARD_S2C_696;
    static constexpr auto kName = "JexMsgMemPrivilegeDataMsgAck";
    int32_t mRet = 0, mType = 0;
    int32_t mCardTime = 0;  // seconds that it still runs
    int32_t mEndTime = 0;   // 0 or less: never bought
    void stream(Stream& s) { s(mRet, mType, mCardTime, mEndTime); }
};

inline constexpr int32_t MSG_MALL_BUY_S2C_924 = 924;
/// A payment has come through. All players hear of it, also to learn what they have paid so far.
struct JexMsgMallBuyMsgAck {
    static constexpr int kId = MSG_MALL_BUY_S2C_924;
    static constexpr auto kName = "JexMsgMallBuyMsgAck";
    int32_t mDeltaNum = 0, mTotalNum = 0;  // this time and altogether, in cents
    int64_t mGiftId = 0;                   // the product of the price list; below 1: only the sum is new
    void stream(Stream& s) { s(mDeltaNum, mTotalNum, mGiftId); }
};

inline constexpr int32_t MSG_CASH_COW_C2S_1053 = 1053;
struct JexMsgCashCowMsg {
    static constexpr int kId = MSG_CASH_COW_C2S_1053;
    static constexpr auto kName = "JexMsgCashCowMsg";
    AskOrTake mOpt = OPT_ASK;
    int32_t mTreeID = 0;
    int32_t mCoinType = 0;  // 0 for free, 1 and 2 for diamonds
    bool asks() const { return mOpt == OPT_ASK; }
    void stream(Stream& s) { s(mOpt, mTreeID, mCoinType); }
};

struct CashCowShakes {
    int32_t mCoinType = 0, mCoinTime = 0;  // left
    void stream(Stream& s) { s(mCoinType, mCoinTime); }
};

inline constexpr int32_t MSG_CASH_COW_S2C_1054 = 1054;
struct JexMsgCashCowMsgAck {
    static constexpr int kId = MSG_CASH_COW_S2C_1054;
    static constexpr auto kName = "JexMsgCashCowMsgAck";
    int32_t mRet = 0, mTreeID = 0;
    std::vector<CashCowShakes> mItemList;
    int32_t mParam = 0;  // by how much the last shake's coins were multiplied
    void stream(Stream& s) { s(mRet, mTreeID, mItemList, mParam); }
};
