#pragma once

#include "net/message.h"
#include "protocol/message_ids.h"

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

struct JexMsgActGoodGiftDataMsg {
    static constexpr int kId = MSG_GIFT_C2S_1151;
    static constexpr auto kName = "JexMsgActGoodGiftDataMsg";
    void stream(Stream&) {}
};

struct JexMsgActGoodGiftDataMsgAck : GoodGift {
    static constexpr int kId = MSG_GIFT_S2C_1152;
    static constexpr auto kName = "JexMsgActGoodGiftDataMsgAck";
};

struct JexMsgActGoodGiftGetMsg {
    static constexpr int kId = MSG_GIFT_C2S_1153;
    static constexpr auto kName = "JexMsgActGoodGiftGetMsg";
    int32_t mDay = 0;
    void stream(Stream& s) { s(mDay); }
};

struct JexMsgActGoodGiftGetMsgAck : GoodGiftTaken {
    static constexpr int kId = MSG_GIFT_S2C_1154;
    static constexpr auto kName = "JexMsgActGoodGiftGetMsgAck";
};

struct JexMsgActChaosGiftMsg {
    static constexpr int kId = MSG_CHAOS_C2S_1155;
    static constexpr auto kName = "JexMsgActChaosGiftMsg";
    void stream(Stream&) {}
};

struct JexMsgActChaosGiftMsgAck : ChaosGift {
    static constexpr int kId = MSG_CHAOS_S2C_1156;
    static constexpr auto kName = "JexMsgActChaosGiftMsgAck";
};

struct CSLumGiveGiftREQ {
    static constexpr int kId = MSG_GIFT_C2S_1901;
    static constexpr auto kName = "CSLumGiveGiftREQ";
    void stream(Stream&) {}
};

struct SCLumGiveGiftREQ : GoodGift {
    static constexpr int kId = MSG_GIFT_S2C_1902;
    static constexpr auto kName = "SCLumGiveGiftREQ";
    static constexpr bool kToast = false;
};

struct CSLumGiveGiftGet {
    static constexpr int kId = MSG_GIFT_C2S_1903;
    static constexpr auto kName = "CSLumGiveGiftGet";
    int32_t mDay = 0;
    void stream(Stream& s) { s(mDay); }
};

struct SCLumGiveGiftGet : GoodGiftTaken {
    static constexpr int kId = MSG_GIFT_S2C_1904;
    static constexpr auto kName = "SCLumGiveGiftGet";
};

struct CSLumChaosGift {
    static constexpr int kId = MSG_CHAOS_C2S_1905;
    static constexpr auto kName = "CSLumChaosGift";
    void stream(Stream&) {}
};

struct SCLumChaosGift : ChaosGift {
    static constexpr int kId = MSG_CHAOS_S2C_1906;
    static constexpr auto kName = "SCLumChaosGift";
    static constexpr bool kToast = false;
};

void add_good_gift_messages(MessageCatalogue& all);
