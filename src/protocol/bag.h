#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The player's bag of items.

enum BAG_OPT : int32_t { COM_JEWELTY = 1, DECOM_JEWELTY = 2, COM_ARTIFACT = 3, COM_HERO = 4 };

/// What a developer can ask the server for; each has its own parameters.
enum GmCommand : int32_t {
    GM_OPTYPE_ITEM = 1,   // item, count
    GM_OPTYPE_HERO = 2,   // unit, quality
    GM_OPTYPE_LEAD = 3,   // unit, level
    GM_OPTYPE_ARMY = 4,   // unit, level
    GM_OPTYPE_BUILD = 5,  // unit
    GM_OPTYPE_ARCH = 6,   // argument, archer tower's level
    GM_OPTYPE_MAIN = 7,   // stage, challenges, kind of battle
    GM_RESETCONVEY = 8,
    GM_CONVEY_SET = 9,    // event
    GM_TIME_OFFSET = 10,  // seconds
    GM_HEAD_FRAME = 11,   // frame
    GM_EMAIL = 12,        // mail
    GM_DAILYCHALLEN = 13,
    GM_TERRTAX = 14,     // 1 town or 2 mine, seconds
    GM_TERRKNIGHT = 15,  // peerage level
    GM_CHAMPION = 16,    // 0 ends debugging, 1 starts it and a season, 2 ends both
};

inline constexpr int32_t BAG_GM_MSG = 400;
struct JexGMMsg {
    static constexpr int kId = BAG_GM_MSG;
    static constexpr auto kName = "JexGMMsg";
    static constexpr bool kWatched = false;
    int64_t mUid = 0;
    GmCommand mEntityType = {};
    std::vector<int32_t> mParas;  // the server knows their number from the command
    void stream(Stream& s) {
        s(mUid, mEntityType);
        s.rest(mParas);
    }
};

inline constexpr int32_t GET_BAG_MSG = 401;
struct JxGetBagMsg {
    static constexpr int kId = GET_BAG_MSG;
    static constexpr auto kName = "GetBagMsg";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

struct JxGetBagItem {
    int32_t mItemId = 0;
    int64_t mComposNum = 0;  // how many the player has
    int64_t mGetTime = 0;
    int64_t mLogicId = 0;
    void stream(Stream& s) { s(mItemId, mComposNum, mGetTime, mLogicId); }
};

inline constexpr int32_t GET_BAG_MSG_ACK = 402;
/// One page of the bag.
struct JxGetBagMsgAck {
    static constexpr int kId = GET_BAG_MSG_ACK;
    static constexpr auto kName = "GetBagMsgAck";
    int64_t mUid = 0;
    std::vector<JxGetBagItem> mItemList;
    int32_t mPageNum = 0, mIsEnd = 0;
    void stream(Stream& s) { s(mUid, mItemList, mPageNum, mIsEnd); }
    bool isLast() const { return mIsEnd == 1; }
};

inline constexpr int32_t UPDATE_BAG_INFO_MSG = 403;
struct JxUpdateBagInfoMsg {
    static constexpr int kId = UPDATE_BAG_INFO_MSG;
    static constexpr auto kName = "UpdateBagInfoMsg";
    int64_t mUid = 0;
    int32_t mItemId = 0, mUpdateNum = 0;
    int64_t mLogicId = 0;
    void stream(Stream& s) { s(mUid, mItemId, mUpdateNum, mLogicId); }
};

struct BagUpdateItem {
    int32_t mItemId = 0;
    int32_t mUpdateNum = 0;  // what came or went
    int64_t mItemNum = 0;    // what the player has now
    int64_t mLogicId = 0;
    int32_t mGetWay = 0;  // an ItemGetWay
    void stream(Stream& s) { s(mItemId, mUpdateNum, mItemNum, mLogicId, mGetWay); }
};

inline constexpr int32_t UPDATE_BAG_INFO_MSG_ACK = 404;
/// Comes after every change of the player's items, asked for or not.
struct JxUpdateBagInfoMsgAck {
    static constexpr int kId = UPDATE_BAG_INFO_MSG_ACK;
    static constexpr auto kName = "UpdateBagInfoMsgAck";
    int64_t mUid = 0;
    std::vector<BagUpdateItem> mUpdateItems;
    void stream(Stream& s) { s(mUid, mUpdateItems); }
};

inline constexpr int32_t BAG_SPITEM_OPT = 405;
/// Composes or decomposes trinkets and other special items.
struct JexSPITEMMsg {
    static constexpr int kId = BAG_SPITEM_OPT;
    static constexpr auto kName = "JexSPITEMMsg";
    int64_t mUid = 0;
    BAG_OPT mOptType = {};
    int32_t mComCfgID = 0, mComItemNum = 0;  // what to compose, and how many; 0 when decomposing
    std::vector<CfgCountPair> mItems;
    void stream(Stream& s) { s(mUid, mOptType, mComCfgID, mComItemNum, mItems); }
};

inline constexpr int32_t BAG_SPITEM_OPT_BACK = 406;
struct JexSPITEMBackMsg {
    static constexpr int kId = BAG_SPITEM_OPT_BACK;
    static constexpr auto kName = "JexSPITEMBackMsg";
    int64_t mUid = 0;
    BAG_OPT mOptType = {};
    int32_t mRet = 0;
    std::vector<CfgCountPair> mItems;
    void stream(Stream& s) { s(mUid, mOptType, mRet, mItems); }
};

inline constexpr int32_t BAG_FUNCITEM_SEND = 407;
/// Uses items, or composes something from fragments.
struct JexItemFunSendMsg {
    static constexpr int kId = BAG_FUNCITEM_SEND;
    static constexpr auto kName = "JexItemFunSendMsg";
    int64_t mUid = 0;
    int32_t mItemId = 0, mItemNum = 0;
    std::vector<CfgCountPair> mGetItems;  // the player's choice among rewards: position in the pool, count
    void stream(Stream& s) { s(mUid, mItemId, mItemNum, mGetItems); }
};

struct FuncItemGain {
    int32_t isHero = 0;  // 1: mCfgID is a unit
    int32_t mCfgID = 0, mCount = 0, mColor = 0;
    void stream(Stream& s) { s(isHero, mCfgID, mCount, mColor); }
};

inline constexpr int32_t BAG_FUNCITEM_GET = 408;
struct JexItemFuncGetMsg {
    static constexpr int kId = BAG_FUNCITEM_GET;
    static constexpr auto kName = "JexItemFuncGetMsg";
    int64_t mUid = 0;
    int32_t mRet = 0;
    std::vector<FuncItemGain> mGetItems;
    int32_t mIsEnd = 0;
    void stream(Stream& s) { s(mUid, mRet, mGetItems, mIsEnd); }
};
