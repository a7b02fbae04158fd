#pragma once

#include "net/message.h"

// A gift for each day of an event, and the hero of the week for money. The festival event has both of its own.

struct GoodGift {
    int32_t mRet = 0;
    int32_t mDay = 0;                    // today, from 1
    std::map<int32_t, int32_t> mStates;  // by day: a RewardState
    void stream(Stream& s) { s(mRet, mDay, mStates); }
};

struct GoodGiftTaken {
    int32_t mRet = 0, mDay = 0;
    void stream(Stream& s) { s(mRet, mDay); }
};

struct ChaosGift {
    int32_t mRet = 0;
    int32_t mGiftID = 0;  // the product; 0 or less: none this week
    int32_t mState = 0;   // other than 0: bought
    void stream(Stream& s) { s(mRet, mGiftID, mState); }
};

inline constexpr int32_t MSG_GIFT_C2S_1151 = 1151;
struct JexMsgActGoodGiftDataMsg {
    static constexpr int kId = MSG_GIFT_C2S_1151;
    static constexpr auto kName = "JexMsgActGoodGiftDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_GIFT_S2C_1152 = 1152;
struct JexMsgActGoodGiftDataMsgAck : GoodGift {
    static constexpr int kId = MSG_GIFT_S2C_1152;
    static constexpr auto kName = "JexMsgActGoodGiftDataMsgAck";
};

inline constexpr int32_t MSG_GIFT_C2S_1153 = 1153;
struct JexMsgActGoodGiftGetMsg {
    static constexpr int kId = MSG_GIFT_C2S_1153;
    static constexpr auto kName = "JexMsgActGoodGiftGetMsg";
    int32_t mDay = 0;
    void stream(Stream& s) { s(mDay); }
};

inline constexpr int32_t MSG_GIFT_S2C_1154 = 1154;
struct JexMsgActGoodGiftGetMsgAck : GoodGiftTaken {
    static constexpr int kId = MSG_GIFT_S2C_1154;
    static constexpr auto kName = "JexMsgActGoodGiftGetMsgAck";
};

inline constexpr int32_t MSG_CHAOS_C2S_1155 = 1155;
struct JexMsgActChaosGiftMsg {
    static constexpr int kId = MSG_CHAOS_C2S_1155;
    static constexpr auto kName = "JexMsgActChaosGiftMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_CHAOS_S2C_1156 = 1156;
struct JexMsgActChaosGiftMsgAck : ChaosGift {
    static constexpr int kId = MSG_CHAOS_S2C_1156;
    static constexpr auto kName = "JexMsgActChaosGiftMsgAck";
};

inline constexpr int32_t MSG_GIFT_C2S_1901 = 1901;
struct CSLumGiveGiftREQ {
    static constexpr int kId = MSG_GIFT_C2S_1901;
    static constexpr auto kName = "CSLumGiveGiftREQ";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_GIFT_S2C_1902 = 1902;
struct SCLumGiveGiftREQ : GoodGift {
    static constexpr int kId = MSG_GIFT_S2C_1902;
    static constexpr auto kName = "SCLumGiveGiftREQ";
    static constexpr bool kToast = false;
};

inline constexpr int32_t MSG_GIFT_C2S_1903 = 1903;
struct CSLumGiveGiftGet {
    static constexpr int kId = MSG_GIFT_C2S_1903;
    static constexpr auto kName = "CSLumGiveGiftGet";
    int32_t mDay = 0;
    void stream(Stream& s) { s(mDay); }
};

inline constexpr int32_t MSG_GIFT_S2C_1904 = 1904;
struct SCLumGiveGiftGet : GoodGiftTaken {
    static constexpr int kId = MSG_GIFT_S2C_1904;
    static constexpr auto kName = "SCLumGiveGiftGet";
};

inline constexpr int32_t MSG_CHAOS_C2S_1905 = 1905;
struct CSLumChaosGift {
    static constexpr int kId = MSG_CHAOS_C2S_1905;
    static constexpr auto kName = "CSLumChaosGift";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_CHAOS_S2C_1906 = 1906;
struct SCLumChaosGift : ChaosGift {
    static constexpr int kId = MSG_CHAOS_S2C_1906;
    static constexpr auto kName = "SCLumChaosGift";
    static constexpr bool kToast = false;
};
