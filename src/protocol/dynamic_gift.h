#pragma once

#include "net/message.h"
#include "protocol/records.h"

// Gifts that the server makes up as it likes: name, price, conditions and contents all come with the messages.

inline constexpr int32_t MSG_DT_GIFT_C2S_1003 = 1003;
struct JexMsgDTGiftListMsg {
    static constexpr int kId = MSG_DT_GIFT_C2S_1003;
    static constexpr auto kName = "JexMsgDTGiftListMsg";
    void stream(Stream&) {}
};

enum DynamicGiftType : int32_t { DYNAMIC_GIFT_HERO = 1, DYNAMIC_GIFT_MATERIAL = 2 };

struct DynamicActivity {
    int32_t mActID = 0;
    std::string mActName;
    int32_t mState = 0;  // 1: open
    DynamicGiftType mActType = DYNAMIC_GIFT_HERO;
    int32_t mShowType = 0;                 // which picture, from 1
    int32_t mStartTime = 0, mEndTime = 0;  // server time
    void stream(Stream& s) { s(mActID, mActName, mState, mActType, mShowType, mStartTime, mEndTime); }
};

inline constexpr int32_t MSG_DT_GIFT_S2C_1004 = 1004;
struct JexMsgDTGiftListMsgAck {
    static constexpr int kId = MSG_DT_GIFT_S2C_1004;
    static constexpr auto kName = "JexMsgDTGiftListMsgAck";
    int32_t mRet = 0;
    std::vector<DynamicActivity> mActList;
    void stream(Stream& s) { s(mRet, mActList); }
};

inline constexpr int32_t MSG_DT_GIFT_C2S_1005 = 1005;
struct JexMsgDTGiftDataMsg {
    static constexpr int kId = MSG_DT_GIFT_C2S_1005;
    static constexpr auto kName = "JexMsgDTGiftDataMsg";
    int32_t mActID = 0;
    void stream(Stream& s) { s(mActID); }
};

/// A rune in a free gift; in one that is bought it is told in another way.
struct FreeGiftRune {
    int32_t mCfgID = 0, mExAttrGroup = 0, mExAttrType = 0, mArg1 = 0;
    int64_t mArg2 = 0;
    int32_t mArg3 = 0, mArg4 = 0, mCount = 0, mCntEx = 0;
    void stream(Stream& s) { s(mCfgID, mExAttrGroup, mExAttrType, mArg1, mArg2, mArg3, mArg4, mCount, mCntEx); }
};

struct PaidGiftRune {
    int32_t mCfgID = 0, mStar = 0, mSkill = 0, mProgress = 0, mCount = 0;
    void stream(Stream& s) { s(mCfgID, mStar, mSkill, mProgress, mCount); }
};

struct GiftArtifact {
    int32_t mCfgID = 0, mArtiLv = 0, mCount = 0;
    void stream(Stream& s) { s(mCfgID, mArtiLv, mCount); }
};

struct GiftHero {
    int32_t mLogicID = 0;  // the unit
    int32_t mQa = 0, mLevel = 0, mTTL = 0, mCount = 0;
    void stream(Stream& s) { s(mLogicID, mQa, mLevel, mTTL, mCount); }
};

/// What a gift holds. Things with the number 0 or less are none.
template <class Rune>
struct GiftContents {
    std::vector<CfgCountPair> mItems;
    std::vector<Rune> mRunes;
    std::vector<GiftArtifact> mArtifacts;
    std::vector<CfgCountPair> mRelics;
    std::vector<GiftHero> mHeroes;
    void stream(Stream& s) { s(mItems, mRunes, mArtifacts, mRelics, mHeroes); }
};

enum GiftCondition : int32_t { GIFT_FOR_ALL = 0, GIFT_FOR_GRADE = 1, GIFT_FOR_LEVEL = 2 };

struct DynamicGift {
    int32_t mGiftID = 0;
    std::string mName;
    GiftCondition mCdType = GIFT_FOR_ALL;
    std::vector<int32_t> mCdParams;          // the hero, and which grade or level it needs
    int32_t mShowPrice = 0, mRealPrice = 0;  // before and now, in cents; 0 or less: free
    int32_t mMaxTimes = 0;                   // how often it can be bought
    int32_t mFreeTimes = 0, mPaidTimes = 0;  // how often the player has had it
    GiftContents<FreeGiftRune> mFreeItems;
    GiftContents<PaidGiftRune> mPaidItems;
    void stream(Stream& s) {
        s(mGiftID, mName, mCdType, mCdParams, mShowPrice, mRealPrice, mMaxTimes, mFreeTimes, mPaidTimes, mFreeItems,
          mPaidItems);
        if (mMaxTimes < 0) mMaxTimes = 0;
    }
    /// How often it can be taken for nothing: once, if there is anything to take.
    int32_t mMaxFreeTimes() const;
};

inline constexpr int32_t MSG_DT_GIFT_S2C_1006 = 1006;
struct JexMsgDTGiftDataMsgAck {
    static constexpr int kId = MSG_DT_GIFT_S2C_1006;
    static constexpr auto kName = "JexMsgDTGiftDataMsgAck";
    int32_t mRet = 0;
    int32_t mActID = 0;
    std::vector<DynamicGift> mGiftList;
    ListPart mState = LIST_LAST;
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mActID, mGiftList, mState);
    }
    bool isLast() const { return mState == LIST_LAST; }
};

inline constexpr int32_t MSG_DT_GIFT_C2S_1007 = 1007;
struct JexMsgDTGiftGetMsg {
    static constexpr int kId = MSG_DT_GIFT_C2S_1007;
    static constexpr auto kName = "JexMsgDTGiftGetMsg";
    int32_t mActID = 0, mGiftID = 0;
    void stream(Stream& s) { s(mActID, mGiftID); }
};

inline constexpr int32_t MSG_DT_GIFT_S2C_1008 = 1008;
struct JexMsgDTGiftGetMsgAck {
    static constexpr int kId = MSG_DT_GIFT_S2C_1008;
    static constexpr auto kName = "JexMsgDTGiftGetMsgAck";
    int32_t mRet = 0, mActID = 0, mGiftID = 0;
    void stream(Stream& s) { s(mRet, mActID, mGiftID); }
};
