#pragma once

#include "net/message.h"
#include "protocol/records.h"

// Rewards for paying: the first time, each day, many days, and in the opening weeks. Sums are in cents.

inline constexpr int32_t MSG_RECHARGE_C2S_901 = 901;
struct JexMsgRechargeGiftDataMsg {
    static constexpr int kId = MSG_RECHARGE_C2S_901;
    static constexpr auto kName = "JexMsgRechargeGiftDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_RECHARGE_S2C_902 = 902;
struct JexMsgRechargeGiftDataMsgAck {
    static constexpr int kId = MSG_RECHARGE_S2C_902;
    static constexpr auto kName = "JexMsgRechargeGiftDataMsgAck";
    int32_t mRet = 0;
    std::map<int32_t, int32_t> mGiftList;  // by gift: a RewardState
    int32_t mAmount = 0;                   // all that the player has paid
    void stream(Stream& s) { s(mRet, mGiftList, mAmount); }
};

inline constexpr int32_t MSG_RECHARGE_C2S_903 = 903;
struct JexMsgRechargeGiftGetMsg {
    static constexpr int kId = MSG_RECHARGE_C2S_903;
    static constexpr auto kName = "JexMsgRechargeGiftGetMsg";
    int32_t mID = 0;
    void stream(Stream& s) { s(mID); }
};

inline constexpr int32_t MSG_RECHARGE_S2C_904 = 904;
struct JexMsgRechargeGiftGetMsgAck {
    static constexpr int kId = MSG_RECHARGE_S2C_904;
    static constexpr auto kName = "JexMsgRechargeGiftGetMsgAck";
    int32_t mRet = 0, mID = 0;
    void stream(Stream& s) { s(mRet, mID); }
};

enum RechargeType : int32_t {
    RECH_TYPE_DAILY = 1,   // rewards for what was paid today, and a free box
    RECH_TYPE_DDPAY = 2,   // more of them, for all payments of the day
    RECH_TYPE_PAYFAN = 3,  // a part of the payments comes back
};

inline constexpr int32_t MSG_DAILY_RECHARGE_C2S_961 = 961;
struct JexMsgDailyRechargeDataMsg {
    static constexpr int kId = MSG_DAILY_RECHARGE_C2S_961;
    static constexpr auto kName = "JexMsgDailyRechargeDataMsg";
    RechargeType mType = RECH_TYPE_DAILY;
    void stream(Stream& s) { s(mType); }
};

struct RechargeGift {
    int32_t mID = 0;
    RewardState mState = REWARD_NOT_YET;
    void stream(Stream& s) { s(mID, mState); }
};

inline constexpr int32_t MSG_DAILY_RECHARGE_S2C_962 = 962;
struct JexMsgDailyRechargeDataMsgAck {
    static constexpr int kId = MSG_DAILY_RECHARGE_S2C_962;
    static constexpr auto kName = "JexMsgDailyRechargeDataMsgAck";
    int32_t mRet = 0;
    RechargeType mType = RECH_TYPE_DAILY;
    int32_t mCount = 0;                   // paid today
    std::vector<RechargeGift> mGiftList;  // none for RECH_TYPE_PAYFAN; of the daily kind the first one is the free box
    int32_t mRebate = 0, mEndTime = 0;    // RECH_TYPE_PAYFAN only; until then it runs, in server time
    void stream(Stream& s) {
        s(mRet, mType, mCount);
        if (mType == RECH_TYPE_PAYFAN) {
            s(mRebate, mEndTime);
        } else {
            s(mGiftList);
        }
    }
};

inline constexpr int32_t MSG_DAILY_RECHARGE_S2C_964 = 964;
/// Something of this kind has changed: the client asks again.
struct JexMsgDailyRechargeMsgAck {
    static constexpr int kId = MSG_DAILY_RECHARGE_S2C_964;
    static constexpr auto kName = "JexMsgDailyRechargeMsgAck";
    RechargeType mType = RECH_TYPE_DAILY;
    std::vector<int32_t> mList;
    void stream(Stream& s) { s(mType, mList); }
};

inline constexpr int32_t MSG_DAILY_RECHARGE_C2S_965 = 965;
struct JexMsgDailyRechargeGetMsg {
    static constexpr int kId = MSG_DAILY_RECHARGE_C2S_965;
    static constexpr auto kName = "JexMsgDailyRechargeGetMsg";
    RechargeType mType = RECH_TYPE_DAILY;
    int32_t mID = 0;
    void stream(Stream& s) { s(mType, mID); }
};

inline constexpr int32_t MSG_DAILY_RECHARGE_S2C_966 = 966;
struct JexMsgDailyRechargeGetMsgAck {
    static constexpr int kId = MSG_DAILY_RECHARGE_S2C_966;
    static constexpr auto kName = "JexMsgDailyRechargeGetMsgAck";
    int32_t mRet = 0;
    RechargeType mType = RECH_TYPE_DAILY;
    int32_t mPick = 0;  // what was asked for
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) { s(mRet, mType, mPick, mItemList); }
};

inline constexpr int32_t MSG_LCHL_C2S_971 = 971;
/// Rewards for the number of days on which the player has paid.
struct JexMsgLCHLDataMsg {
    static constexpr int kId = MSG_LCHL_C2S_971;
    static constexpr auto kName = "JexMsgLCHLDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_LCHL_S2C_972 = 972;
struct JexMsgLCHLDataMsgAck {
    static constexpr int kId = MSG_LCHL_S2C_972;
    static constexpr auto kName = "JexMsgLCHLDataMsgAck";
    int32_t mRet = 0;
    int32_t mLoopNum = 0;                  // which round of the event
    int32_t mDayNum = 0;                   // days with a payment
    int32_t mLastTime = 0;                 // when the last such day was counted
    int32_t mLastGetTime = 0;              // when the free box was last taken
    std::map<int32_t, int32_t> mGiftList;  // by day: above 0 is taken
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mLoopNum, mDayNum, mLastTime, mLastGetTime, mGiftList);
    }
};

inline constexpr int32_t MSG_LCHL_C2S_973 = 973;
struct JexMsgLCHLGetMsg {
    static constexpr int kId = MSG_LCHL_C2S_973;
    static constexpr auto kName = "JexMsgLCHLGetMsg";
    int32_t mID = 0;  // the day; 0: the free box
    void stream(Stream& s) { s(mID); }
};

inline constexpr int32_t MSG_LCHL_S2C_974 = 974;
struct JexMsgLCHLGetMsgAck {
    static constexpr int kId = MSG_LCHL_S2C_974;
    static constexpr auto kName = "JexMsgLCHLGetMsgAck";
    int32_t mRet = 0, mID = 0;
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) { s(mRet, mID, mItemList); }
};

inline constexpr int32_t MSG_LCHL_S2C_980 = 980;
/// Changed: the client asks again.
struct JexMsgLCHLMsgAck {
    static constexpr int kId = MSG_LCHL_S2C_980;
    static constexpr auto kName = "JexMsgLCHLMsgAck";
    int32_t mID = 0;
    void stream(Stream& s) { s(mID); }
};

inline constexpr int32_t MSG_KFKH_C2S_975 = 975;
/// Rewards for all payments in the opening weeks.
struct JexMsgKFKHDataMsg {
    static constexpr int kId = MSG_KFKH_C2S_975;
    static constexpr auto kName = "JexMsgKFKHDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_KFKH_S2C_976 = 976;
struct JexMsgKFKHDataMsgAck {
    static constexpr int kId = MSG_KFKH_S2C_976;
    static constexpr auto kName = "JexMsgKFKHDataMsgAck";
    int32_t mRet = 0;
    int32_t mStage = 0, mSum = 0;
    std::map<int32_t, int32_t> mGiftList;  // by row: above 0 is taken
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mStage, mSum, mGiftList);
    }
};

inline constexpr int32_t MSG_KFKH_C2S_977 = 977;
struct JexMsgKFKHGetMsg {
    static constexpr int kId = MSG_KFKH_C2S_977;
    static constexpr auto kName = "JexMsgKFKHGetMsg";
    int32_t mID = 0;
    void stream(Stream& s) { s(mID); }
};

inline constexpr int32_t MSG_KFKH_S2C_978 = 978;
struct JexMsgKFKHGetMsgAck {
    static constexpr int kId = MSG_KFKH_S2C_978;
    static constexpr auto kName = "JexMsgKFKHGetMsgAck";
    int32_t mRet = 0;
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) { s(mRet, mItemList); }
};

inline constexpr int32_t MSG_KFKH_S2C_982 = 982;
/// Changed: the client asks again.
struct JexMsgKFKHMsgAck {
    static constexpr int kId = MSG_KFKH_S2C_982;
    static constexpr auto kName = "JexMsgKFKHMsgAck";
    std::vector<int32_t> mList;
    void stream(Stream& s) { s(mList); }
};
