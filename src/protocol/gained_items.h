#pragma once

#include "net/message.h"
#include "protocol/item_get_way.h"

enum GainedKind : int32_t {
    GAINED_ITEM = 1,
    GAINED_RUNE = 2,
    GAINED_ARTIFACT = 3,
    GAINED_RELIC = 4,
    GAINED_HERO = 5,
    GAINED_GEM = 6,
};

/// One thing that the player has just received, or so many of it. Fields of other kinds stay 0.
struct GainedItemRecord {
    GainedKind mGained = {};
    int32_t mCfgID = 0;
    int32_t mCount = 0;  // what went into the bag,
    int32_t mCntEx = 0;  // and what had no room there and waits in the mailbox

    int32_t mArtiLv = 0;                            // artifact
    int32_t mColor = 0, mHeroLv = 0, mTimeTag = 0;  // hero
    int32_t mDmDLv = 0, mGrade = 0;                 // gem

    int32_t mExAttrGroup = 0, mExAttrType = 0;  // a rune's added attribute,
    int32_t mArg1 = 0;                          // as the first fields of an attribute operation
    int64_t mArg2 = 0;
    int32_t mArg3 = 0, mArg4 = 0;

    bool known() const { return mGained >= GAINED_ITEM && mGained <= GAINED_GEM; }
    void stream(Stream& s);
};

inline constexpr int32_t COMMON_ITEM_GOT = 500;
/// Whatever the player receives, for whatever reason, is announced with this.
struct JexMsgCommonItemGet {
    static constexpr int kId = COMMON_ITEM_GOT;
    static constexpr auto kName = "JexMsgCommonItemGet";
    int32_t mItemGetWay = 0;
    std::vector<GainedItemRecord> mRewards;
    int32_t mIsEnd = 1, mRoundId = 0;
    int32_t mIsREnd = 1;  // 1: everything that belongs together has come
    void stream(Stream& s);
    bool isLast() const { return mIsREnd == 1; }
};
