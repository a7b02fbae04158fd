#pragma once

#include "net/message.h"
#include "protocol/records.h"

// Gifts that are sold for money, and what comes free beside them: offers that end, packs by day, week and month, the
// growth fund, the ten draws of the player's choice, rewards for being online, the blind box.

inline constexpr int32_t MSG_LIMITGIFT_C2S_697 = 697;
struct JexMsgLimitGiftDataMsg {
    static constexpr int kId = MSG_LIMITGIFT_C2S_697;
    static constexpr auto kName = "JexMsgLimitGiftDataMsg";
    void stream(Stream&) {}
};

struct LimitGift {
    int32_t mID = 0;
    int32_t mEndTime = 0;  // seconds that it is still offered
    int32_t mState = 0;    // 0: can be bought
    void stream(Stream& s) { s(mID, mEndTime, mState); }
};

inline constexpr int32_t MSG_LIMITGIFT_S2C_698 = 698;
struct JexMsgLimitGiftDataMsgAck {
    static constexpr int kId = MSG_LIMITGIFT_S2C_698;
    static constexpr auto kName = "JexMsgLimitGiftDataMsgAck";
    int32_t mRet = 0;
    std::vector<LimitGift> mItemList;
    void stream(Stream& s) { s(mRet, mItemList); }
};

enum GiftPage : int32_t {
    GIFT_PAGE_DAY = 1,
    GIFT_PAGE_WEEK = 2,
    GIFT_PAGE_MONTH = 3,
    GIFT_PAGE_DIAMOND = 4,
    GIFT_PAGE_CHOICE = 5,  // the day's selection
    GIFT_PAGE_MATERIAL = 6,
};

inline constexpr int32_t MSG_MALL_C2S_681 = 681;
struct JexMsgGiftMallMsg {
    static constexpr int kId = MSG_MALL_C2S_681;
    static constexpr auto kName = "JexMsgGiftMallMsg";
    GiftPage mType = GIFT_PAGE_DAY;
    void stream(Stream& s) { s(mType); }
};

struct GiftMallItem {
    int32_t mGiftID = 0;
    int32_t mUsedTimes = 0;  // how often the player has had it
    void stream(Stream& s) { s(mGiftID, mUsedTimes); }
};

inline constexpr int32_t MSG_MALL_S2C_682 = 682;
struct JexMsgGiftMallMsgAck {
    static constexpr int kId = MSG_MALL_S2C_682;
    static constexpr auto kName = "JexMsgGiftMallMsgAck";
    int32_t mRet = 0;
    GiftPage mType = GIFT_PAGE_DAY;
    int32_t mTime = 0;  // seconds until the page starts anew
    std::vector<GiftMallItem> mItemList;
    void stream(Stream& s) { s(mRet, mType, mTime, mItemList); }
};

inline constexpr int32_t MSG_MALL_C2S_683 = 683;
/// Takes a gift that costs nothing, with what the player wants from its first four lists.
struct JexMsgGiftMallBuyMsg {
    static constexpr int kId = MSG_MALL_C2S_683;
    static constexpr auto kName = "JexMsgGiftMallBuyMsg";
    GiftPage mType = GIFT_PAGE_DAY;
    int32_t mGiftID = 0;
    int32_t mRewardID1 = 0, mRewardID2 = 0, mRewardID3 = 0, mRewardID4 = 0;
    void stream(Stream& s) { s(mType, mGiftID, mRewardID1, mRewardID2, mRewardID3, mRewardID4); }
};

inline constexpr int32_t MSG_MALL_S2C_684 = 684;
struct JexMsgGiftMallBuyMsgAck {
    static constexpr int kId = MSG_MALL_S2C_684;
    static constexpr auto kName = "JexMsgGiftMallBuyMsgAck";
    int32_t mRet = 0;
    GiftPage mType = GIFT_PAGE_DAY;
    int32_t mGiftID = 0;
    void stream(Stream& s) { s(mRet, mType, mGiftID); }
};

inline constexpr int32_t MSG_XSJX_C2S_969 = 969;
/// A selection that is offered for a short time.
struct JexMsgXSJXDataMsg {
    static constexpr int kId = MSG_XSJX_C2S_969;
    static constexpr auto kName = "JexMsgXSJXDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_XSJX_S2C_970 = 970;
struct JexMsgXSJXDataMsgAck {
    static constexpr int kId = MSG_XSJX_S2C_970;
    static constexpr auto kName = "JexMsgXSJXDataMsgAck";
    int32_t mRet = 0;
    std::map<int32_t, int32_t> mGiftList;  // by gift: how many the player has bought
    void stream(Stream& s) { s(mRet, mGiftList); }
};

inline constexpr int32_t MSG_FUND_C2S_983 = 983;
/// The growth fund.
struct JexMsgFundDataMsg {
    static constexpr int kId = MSG_FUND_C2S_983;
    static constexpr auto kName = "JexMsgFundDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_FUND_S2C_984 = 984;
struct JexMsgFundDataMsgAck {
    static constexpr int kId = MSG_FUND_S2C_984;
    static constexpr auto kName = "JexMsgFundDataMsgAck";
    int32_t mRet = 0;
    int32_t mPaidTime = 0;                 // above 0: bought
    std::map<int32_t, int32_t> mGiftList;  // by tier: other than 0 is taken
    void stream(Stream& s) { s(mRet, mPaidTime, mGiftList); }
};

inline constexpr int32_t MSG_FUND_C2S_985 = 985;
struct JexMsgFundGetMsg {
    static constexpr int kId = MSG_FUND_C2S_985;
    static constexpr auto kName = "JexMsgFundGetMsg";
    int32_t mID = 0;
    void stream(Stream& s) { s(mID); }
};

inline constexpr int32_t MSG_FUND_S2C_986 = 986;
struct JexMsgFundGetMsgAck {
    static constexpr int kId = MSG_FUND_S2C_986;
    static constexpr auto kName = "JexMsgFundGetMsgAck";
    int32_t mRet = 0;
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) { s(mRet, mItemList); }
};

inline constexpr int32_t MSG_FUND_S2C_988 = 988;
/// The fund has been bought.
struct JexMsgFundMsgAck {
    static constexpr int kId = MSG_FUND_S2C_988;
    static constexpr auto kName = "JexMsgFundMsgAck";
    std::vector<int32_t> mList;
    void stream(Stream& s) { s(mList); }
};

inline constexpr int32_t MSG_SLZX_C2S_989 = 989;
/// Ten draws whose heroes the player chooses.
struct JexMsgSLZXDataMsg {
    static constexpr int kId = MSG_SLZX_C2S_989;
    static constexpr auto kName = "JexMsgSLZXDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_SLZX_S2C_990 = 990;
struct JexMsgSLZXDataMsgAck {
    static constexpr int kId = MSG_SLZX_S2C_990;
    static constexpr auto kName = "JexMsgSLZXDataMsgAck";
    int32_t mRet = 0;
    int32_t mSelectID = 0;  // the set that was taken for free; 0: none yet
    int32_t mPaidTime = 0;  // above 0: the second one is bought
    void stream(Stream& s) { s(mRet, mSelectID, mPaidTime); }
};

inline constexpr int32_t MSG_SLZX_C2S_991 = 991;
struct JexMsgSLZXGetMsg {
    static constexpr int kId = MSG_SLZX_C2S_991;
    static constexpr auto kName = "JexMsgSLZXGetMsg";
    static constexpr bool kAlone = true;
    int32_t mID = 0;
    void stream(Stream& s) { s(mID); }
};

inline constexpr int32_t MSG_SLZX_S2C_992 = 992;
struct JexMsgSLZXGetMsgAck {
    static constexpr int kId = MSG_SLZX_S2C_992;
    static constexpr auto kName = "JexMsgSLZXGetMsgAck";
    int32_t mRet = 0;
    void stream(Stream& s) { s(mRet); }
};

inline constexpr int32_t MSG_ONLINE_C2S_993 = 993;
/// Rewards for being online.
struct JexMsgOnlineDataMsg {
    static constexpr int kId = MSG_ONLINE_C2S_993;
    static constexpr auto kName = "JexMsgOnlineDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_ONLINE_S2C_994 = 994;
struct JexMsgOnlineDataMsgAck {
    static constexpr int kId = MSG_ONLINE_S2C_994;
    static constexpr auto kName = "JexMsgOnlineDataMsgAck";
    int32_t mRet = 0;
    int32_t mOnlineTime = 0;        // seconds
    std::vector<int32_t> mGotList;  // steps that have been taken, from 1
    int32_t mActEndTime = 0;        // server time; 0 or less: no fixed end
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mOnlineTime, mGotList, mActEndTime);
    }
};

inline constexpr int32_t MSG_ONLINE_C2S_995 = 995;
struct JexMsgOnlineGetMsg {
    static constexpr int kId = MSG_ONLINE_C2S_995;
    static constexpr auto kName = "JexMsgOnlineGetMsg";
    int32_t mIdx = 0;  // 1: the time is over, and there is still one to take
    void stream(Stream& s) { s(mIdx); }
};

inline constexpr int32_t MSG_ONLINE_S2C_996 = 996;
struct JexMsgOnlineGetMsgAck {
    static constexpr int kId = MSG_ONLINE_S2C_996;
    static constexpr auto kName = "JexMsgOnlineGetMsgAck";
    int32_t mRet = 0, mID = 0;
    void stream(Stream& s) { s(mRet, mID); }
};

inline constexpr int32_t MSG_ONLINE_S2C_998 = 998;
struct JexMsgOnlineMsgAck {
    static constexpr int kId = MSG_ONLINE_S2C_998;
    static constexpr auto kName = "JexMsgOnlineMsgAck";
    int32_t mItemID = 0;
    void stream(Stream& s) { s(mItemID); }
};

inline constexpr int32_t MSG_BLIND_BOX_C2S_999 = 999;
struct JexMsgBlindBoxDataMsg {
    static constexpr int kId = MSG_BLIND_BOX_C2S_999;
    static constexpr auto kName = "JexMsgBlindBoxDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_BLIND_BOX_S2C_1000 = 1000;
struct JexMsgBlindBoxDataMsgAck {
    static constexpr int kId = MSG_BLIND_BOX_S2C_1000;
    static constexpr auto kName = "JexMsgBlindBoxDataMsgAck";
    int32_t mRet = 0;
    int32_t mNextTime = 0;                // when the next box comes, server time
    int32_t mPaidState = 0;               // other than 0: bought
    std::vector<CfgCountPair> mItemList;  // empty while the box is closed
    void stream(Stream& s) { s(mRet, mNextTime, mPaidState, mItemList); }
};

inline constexpr int32_t MSG_BLIND_BOX_C2S_1001 = 1001;
/// Opens the box, to see what one would buy.
struct JexMsgBlindBoxGetMsg {
    static constexpr int kId = MSG_BLIND_BOX_C2S_1001;
    static constexpr auto kName = "JexMsgBlindBoxGetMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_BLIND_BOX_S2C_1002 = 1002;
struct JexMsgBlindBoxGetMsgAck {
    static constexpr int kId = MSG_BLIND_BOX_S2C_1002;
    static constexpr auto kName = "JexMsgBlindBoxGetMsgAck";
    int32_t mRet = 0;
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) { s(mRet, mItemList); }
};

inline constexpr int32_t MSG_MUL_ITEM_C2S_1081 = 1081;
/// An item that is taken day by day.
struct JexMsgMulItemDataMsg {
    static constexpr int kId = MSG_MUL_ITEM_C2S_1081;
    static constexpr auto kName = "JexMsgMulItemDataMsg";
    int32_t mID = 0;
    void stream(Stream& s) { s(mID); }
};

struct MulItemRow {
    int32_t mIdx = 0, mVal = 0;
    RewardState mState = REWARD_NOT_YET;
    void stream(Stream& s) { s(mIdx, mVal, mState); }
};

inline constexpr int32_t MSG_MUL_ITEM_S2C_1082 = 1082;
struct JexMsgMulItemDataMsgAct {
    static constexpr int kId = MSG_MUL_ITEM_S2C_1082;
    static constexpr auto kName = "JexMsgMulItemDataMsgAct";
    int32_t mRet = 0, mID = 0;
    std::vector<MulItemRow> mData;
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mID, mData);
    }
};

inline constexpr int32_t MSG_MUL_ITEM_C2S_1083 = 1083;
/// Takes all that is due.
struct JexMsgMulItemGetMsg {
    static constexpr int kId = MSG_MUL_ITEM_C2S_1083;
    static constexpr auto kName = "JexMsgMulItemGetMsg";
    int32_t mID = 0;
    void stream(Stream& s) { s(mID); }
};

inline constexpr int32_t MSG_MUL_ITEM_S2C_1084 = 1084;
struct JexMsgMulItemGetMsgAct {
    static constexpr int kId = MSG_MUL_ITEM_S2C_1084;
    static constexpr auto kName = "JexMsgMulItemGetMsgAct";
    int32_t mRet = 0, mID = 0;
    std::vector<int32_t> mList;  // places in mData, from 1
    void stream(Stream& s) { s(mRet, mID, mList); }
};
