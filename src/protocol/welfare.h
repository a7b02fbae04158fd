#pragma once

#include "net/message.h"
#include "protocol/records.h"

// Daily sign-in and gifts for levels, in the welfare window.

inline constexpr int32_t MSG_SIGN_IN_C2S_915 = 915;
struct JexMsgActSignInDataMsg {
    static constexpr int kId = MSG_SIGN_IN_C2S_915;
    static constexpr auto kName = "JexMsgActSignInDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_SIGN_IN_S2C_916 = 916;
struct JexMsgActSignInDataMsgAck {
    static constexpr int kId = MSG_SIGN_IN_S2C_916;
    static constexpr auto kName = "JexMsgActSignInDataMsgAck";
    int32_t mRet = 0;
    int32_t mMonth = 0, mDay = 0;       // which rewards, and today's place among them, from 1
    int32_t mTimes = 0, mMaxTimes = 0;  // taken today, of so many; a payment allows a second one
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mMonth, mDay, mTimes, mMaxTimes);
    }
};

inline constexpr int32_t MSG_SIGN_IN_C2S_917 = 917;
struct JexMsgActSignInGetMsg {
    static constexpr int kId = MSG_SIGN_IN_C2S_917;
    static constexpr auto kName = "JexMsgActSignInGetMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_SIGN_IN_S2C_918 = 918;
struct JexMsgActSignInGetMsgAck {
    static constexpr int kId = MSG_SIGN_IN_S2C_918;
    static constexpr auto kName = "JexMsgActSignInGetMsgAck";
    int32_t mRet = 0;
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) { s(mRet, mItemList); }
};

inline constexpr int32_t MSG_LV_GIFT_C2S_1041 = 1041;
struct JexMsgLevelGiftDataMsg {
    static constexpr int kId = MSG_LV_GIFT_C2S_1041;
    static constexpr auto kName = "JexMsgLevelGiftDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_LV_GIFT_S2C_1042 = 1042;
struct JexMsgLevelGiftDataMsgAck {
    static constexpr int kId = MSG_LV_GIFT_S2C_1042;
    static constexpr auto kName = "JexMsgLevelGiftDataMsgAck";
    int32_t mRet = 0;
    std::map<int32_t, int32_t> mStateList;  // by level: a RewardState
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mStateList);
    }
};

inline constexpr int32_t MSG_LV_GIFT_C2S_1043 = 1043;
struct JexMsgLevelGiftGetMsg {
    static constexpr int kId = MSG_LV_GIFT_C2S_1043;
    static constexpr auto kName = "JexMsgLevelGiftGetMsg";
    int32_t mLevel = 0;
    void stream(Stream& s) { s(mLevel); }
};

inline constexpr int32_t MSG_LV_GIFT_S2C_1044 = 1044;
struct JexMsgLevelGiftGetMsgAck {
    static constexpr int kId = MSG_LV_GIFT_S2C_1044;
    static constexpr auto kName = "JexMsgLevelGiftGetMsgAck";
    int32_t mRet = 0, mLevel = 0;
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mLevel, mItemList);
    }
};

inline constexpr int32_t MSG_LV_GIFT_S2C_1046 = 1046;
/// The gift of this level can be taken now.
struct JexMsgLevelGiftNotifyMsgAck {
    static constexpr int kId = MSG_LV_GIFT_S2C_1046;
    static constexpr auto kName = "JexMsgLevelGiftNotifyMsgAck";
    int32_t mLevel = 0;
    void stream(Stream& s) { s(mLevel); }
};
