#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The patrol event: the player spends tokens to walk a map, trades medals, buys gifts; and its offers for payments.

inline constexpr int32_t MSG_ACT_XUNSHI_C2S_1091 = 1091;
struct JexMsgActXunShiDataMsg {
    static constexpr int kId = MSG_ACT_XUNSHI_C2S_1091;
    static constexpr auto kName = "JexMsgActXunShiDataMsg";
    int32_t mID = 0;  // the event's system
    void stream(Stream& s) { s(mID); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_S2C_1092 = 1092;
struct JexMsgActXunShiDataMsgAck {
    static constexpr int kId = MSG_ACT_XUNSHI_S2C_1092;
    static constexpr auto kName = "JexMsgActXunShiDataMsgAck";
    int32_t mRet = 0, mID = 0;
    int32_t mProg = 0;                     // of 10
    int32_t mCount = 0;                    // patrols so far: the place on the map
    std::map<int32_t, int32_t> mItemList;  // by reward: how many have been traded
    std::map<int32_t, int32_t> mGiftList;  // by gift: how many have been bought
    void stream(Stream& s) { s(mRet, mID, mProg, mCount, mItemList, mGiftList); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_C2S_1093 = 1093;
/// Goes on patrol once or ten times.
struct JexMsgActXunShiOpMsg {
    static constexpr int kId = MSG_ACT_XUNSHI_C2S_1093;
    static constexpr auto kName = "JexMsgActXunShiOpMsg";
    static constexpr bool kAlone = true;
    int32_t mID = 0, mNum = 0;
    void stream(Stream& s) { s(mID, mNum); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_S2C_1094 = 1094;
struct JexMsgActXunShiOpMsgAck {
    static constexpr int kId = MSG_ACT_XUNSHI_S2C_1094;
    static constexpr auto kName = "JexMsgActXunShiOpMsgAck";
    int32_t mRet = 0, mID = 0, mNum = 0, mProg = 0;
    std::vector<CfgCountPair> mRewardTbl;
    void stream(Stream& s) { s(mRet, mID, mNum, mProg, mRewardTbl); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_C2S_1095 = 1095;
/// Trades medals for a reward.
struct JexMsgActXunShiBuyMsg {
    static constexpr int kId = MSG_ACT_XUNSHI_C2S_1095;
    static constexpr auto kName = "JexMsgActXunShiBuyMsg";
    int32_t mID = 0, mItemID = 0, mNum = 0;
    void stream(Stream& s) { s(mID, mItemID, mNum); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_S2C_1096 = 1096;
struct JexMsgActXunShiBuyMsgAck {
    static constexpr int kId = MSG_ACT_XUNSHI_S2C_1096;
    static constexpr auto kName = "JexMsgActXunShiBuyMsgAck";
    int32_t mRet = 0, mID = 0, mItemID = 0, mNum = 0;
    void stream(Stream& s) { s(mRet, mID, mItemID, mNum); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_C2S_1097 = 1097;
struct JexMsgActXunShiGetMsg {
    static constexpr int kId = MSG_ACT_XUNSHI_C2S_1097;
    static constexpr auto kName = "JexMsgActXunShiGetMsg";
    int32_t mID = 0;
    void stream(Stream& s) { s(mID); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_S2C_1098 = 1098;
struct JexMsgActXunShiGetMsgAck {
    static constexpr int kId = MSG_ACT_XUNSHI_S2C_1098;
    static constexpr auto kName = "JexMsgActXunShiGetMsgAck";
    int32_t mRet = 0, mID = 0;
    std::vector<CfgCountPair> mRewardTbl;
    void stream(Stream& s) { s(mRet, mID, mRewardTbl); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_C2S_1099 = 1099;
/// Buys a gift for diamonds.
struct JexMsgActXunShiZBuyMsg {
    static constexpr int kId = MSG_ACT_XUNSHI_C2S_1099;
    static constexpr auto kName = "JexMsgActXunShiZBuyMsg";
    int32_t mGiftID = 0, mGiftType = 1;
    void stream(Stream& s) { s(mGiftID, mGiftType); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_S2C_1100 = 1100;
struct JexMsgActXunShiZBuyMsgAck {
    static constexpr int kId = MSG_ACT_XUNSHI_S2C_1100;
    static constexpr auto kName = "JexMsgActXunShiZBuyMsgAck";
    int32_t mRet = 0, mGiftID = 0, mGiftType = 0;
    void stream(Stream& s) { s(mRet, mGiftID, mGiftType); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_C2S_1101 = 1101;
struct JexMsgActXunShiTHDataMsg {
    static constexpr int kId = MSG_ACT_XUNSHI_C2S_1101;
    static constexpr auto kName = "JexMsgActXunShiTHDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_ACT_XUNSHI_S2C_1102 = 1102;
struct JexMsgActXunShiTHDataMsgAck {
    static constexpr int kId = MSG_ACT_XUNSHI_S2C_1102;
    static constexpr auto kName = "JexMsgActXunShiTHDataMsgAck";
    int32_t mRet = 0;
    int32_t mCount = 0;                  // all that the player has paid, in cents
    std::map<int32_t, int32_t> mStates;  // by offer: 1 is taken
    void stream(Stream& s) { s(mRet, mCount, mStates); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_C2S_1103 = 1103;
struct JexMsgActXunShiTHGetMsg {
    static constexpr int kId = MSG_ACT_XUNSHI_C2S_1103;
    static constexpr auto kName = "JexMsgActXunShiTHGetMsg";
    int32_t mID = 0;
    void stream(Stream& s) { s(mID); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_S2C_1104 = 1104;
struct JexMsgActXunShiTHGetMsgAck {
    static constexpr int kId = MSG_ACT_XUNSHI_S2C_1104;
    static constexpr auto kName = "JexMsgActXunShiTHGetMsgAck";
    int32_t mRet = 0;
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) { s(mRet, mItemList); }
};

inline constexpr int32_t MSG_ACT_XUNSHI_S2C_1106 = 1106;
/// Offers have changed: the client asks again.
struct JexMsgActXunShiTHNotifyMsgAck {
    static constexpr int kId = MSG_ACT_XUNSHI_S2C_1106;
    static constexpr auto kName = "JexMsgActXunShiTHNotifyMsgAck";
    std::vector<int32_t> mList;
    void stream(Stream& s) { s(mList); }
};
