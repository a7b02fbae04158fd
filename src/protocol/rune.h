#pragma once

#include "net/message.h"
#include "protocol/message_ids.h"

// Runes: five kinds, each with one slot.

/// The first fields of an attribute operation.
struct RuneAttrArgs {
    int32_t mArg1 = 0;  // property; 0: an empty attribute
    int64_t mArg2 = 0;  // value
    int32_t mArg3 = 0;  // method
    int32_t mArg4 = 0;  // source
    void stream(Stream& s) { s(mArg1, mArg2, mArg3, mArg4); }
};

/// What a rune gives besides its own attribute.
struct RuneAdded {
    int32_t key = 0;  // its place on the rune
    int32_t mExtraId = 0, mAttrColor = 0;
    int32_t mTarget = 0;  // 1 heroes, 2 castle, 3 archers, 4 buildings, 5 leaders, 6 armies
    RuneAttrArgs mAttr;
    void stream(Stream& s) { s(key, mExtraId, mAttrColor, mTarget, mAttr); }
};

/// A stack of runes that are all the same.
struct JexRuneStruct {
    int32_t mCfgID = 0, mDbID = 0;
    int32_t mIsValid = 0;  // 0 until appraised
    std::vector<RuneAdded> mAddAttrList;
    int32_t mCount = 0;
    void stream(Stream& s) { s(mCfgID, mDbID, mIsValid, mAddAttrList, mCount); }
};

struct JexRuneInfoMsg {
    static constexpr int kId = GET_RUNE_INFO_MSG;
    static constexpr auto kName = "JexRuneInfoMsg";
    int32_t mType = 0;
    void stream(Stream& s) { s(mType); }
};

/// A long answer comes in parts.
enum PartState : int32_t { PART_FIRST = 0, PART_MIDDLE = 1, PART_LAST = 2 };

struct JexRuneInfoMsgAck {
    static constexpr int kId = GET_RUNE_INFO_MSG_ACK;
    static constexpr auto kName = "JexRuneInfoMsgAck";
    int32_t mRet = 0, mType = 0;
    PartState mMsgState = {};
    std::vector<JexRuneStruct> mRuneList;
    void stream(Stream& s) { s(mRet, mType, mMsgState, mRuneList); }
    bool isLast() const { return mMsgState == PART_LAST; }
};

struct JexMakeRuneMsg {
    static constexpr int kId = MAKE_RUNE_MSG;
    static constexpr auto kName = "JexMakeRuneMsg";
    int32_t mType = 0, mGrade = 0, mCount = 0;
    void stream(Stream& s) { s(mType, mGrade, mCount); }
};

struct JexMakeRuneMsgAck {
    static constexpr int kId = MAKE_RUNE_MSG_ACK;
    static constexpr auto kName = "JexMakeRuneMsgAck";
    int32_t mRet = 0, mType = 0;
    JexRuneStruct mRuneObj;
    void stream(Stream& s) { s(mRet, mType, mRuneObj); }
};

struct JexAppraiseMsg {
    static constexpr int kId = RUNE_APPRAISE_MSG;
    static constexpr auto kName = "JexAppraiseMsg";
    int32_t mType = 0, mLogicId = 0, mCount = 0;
    void stream(Stream& s) { s(mType, mLogicId, mCount); }
};

struct JexAppraiseMsgAck {
    static constexpr int kId = RUNE_APPRAISE_MSG_ACK;
    static constexpr auto kName = "JexAppraiseMsgAck";
    int32_t mRet = 0, mType = 0;
    int32_t mDeletedId = 0;  // the stack that they were taken from
    int32_t mCount = 0;
    PartState mState = {};
    std::vector<JexRuneStruct> mAppraiseList;
    void stream(Stream& s) { s(mRet, mType, mDeletedId, mCount, mState, mAppraiseList); }
    bool isLast() const { return mState == PART_LAST; }
};

struct JexSlotGetMsg {
    static constexpr int kId = RUNE_SLOT_GET_MSG;
    static constexpr auto kName = "JexSlotGetMsg";
    int32_t mType = 0;
    void stream(Stream& s) { s(mType); }
};

struct JexSlotGetMsgAck {
    static constexpr int kId = RUNE_SLOT_GET_MSG_ACK;
    static constexpr auto kName = "JexSlotGetMsgAck";
    int32_t mRet = 0, mType = 0, mMaxStarLv = 0;
    int32_t mCurLogicId = 0;                  // the stack in the slot
    std::vector<RuneAttrArgs> mSlotAttrList;  // of two for the same property the later one counts
    void stream(Stream& s) { s(mRet, mType, mMaxStarLv, mCurLogicId, mSlotAttrList); }
};

/// Nurtures a slot, which raises its own attributes.
struct JexRuneDevelopMsg {
    static constexpr int kId = RUNE_DEVELOP_MSG;
    static constexpr auto kName = "JexRuneDevelopMsg";
    int32_t mType = 0, mTimes = 0;
    void stream(Stream& s) { s(mType, mTimes); }
};

struct JexRuneDevelopMsgAck {
    static constexpr int kId = RUNE_DEVELOP_MSG_ACK;
    static constexpr auto kName = "JexRuneDevelopMsgAck";
    int32_t mRet = 0, mType = 0, mTimes = 0;
    std::vector<RuneAttrArgs> mUpAttr;  // what each step added
    void stream(Stream& s) { s(mRet, mType, mTimes, mUpAttr); }
};

struct JexSlotReplaceMsg {
    static constexpr int kId = RUNE_SLOT_REPLACE_MSG;
    static constexpr auto kName = "JexSlotReplaceMsg";
    int32_t mType = 0, mLogicId = 0;
    void stream(Stream& s) { s(mType, mLogicId); }
};

struct JexSlotReplaceMsgAck {
    static constexpr int kId = RUNE_SLOT_REPLACE_MSG_ACK;
    static constexpr auto kName = "JexSlotReplaceMsgAck";
    int32_t mRet = 0, mType = 0, mLogicId = 0;
    void stream(Stream& s) { s(mRet, mType, mLogicId); }
};

struct JexStarUpMsg {
    static constexpr int kId = RUNE_STAR_UP_MSG;
    static constexpr auto kName = "JexStarUpMsg";
    int32_t mType = 0;
    void stream(Stream& s) { s(mType); }
};

struct JexStarUpMsgAck {
    static constexpr int kId = RUNE_STAR_UP_MSG_ACK;
    static constexpr auto kName = "JexStarUpMsgAck";
    int32_t mRet = 0, mType = 0, mNewStarLv = 0;
    void stream(Stream& s) { s(mRet, mType, mNewStarLv); }
};

/// Decomposes runes.
struct JexRuneResolveMsg {
    static constexpr int kId = RUNE_RESOLVE_MSG;
    static constexpr auto kName = "JexRuneResolveMsg";
    int32_t mType = 0, mLogicId = 0, mCount = 0;
    void stream(Stream& s) { s(mType, mLogicId, mCount); }
};

struct JexRuneResolveMsgAck {
    static constexpr int kId = RUNE_RESOLVE_MSG_ACK;
    static constexpr auto kName = "JexRuneResolveMsgAck";
    int32_t mRet = 0, mType = 0, mLogicId = 0, mCount = 0;
    void stream(Stream& s) { s(mRet, mType, mLogicId, mCount); }
};

/// Moves an added attribute from one rune to the one in the slot.
struct JexRuneClearMsg {
    static constexpr int kId = RUNE_CLEAR_MSG;
    static constexpr auto kName = "JexRuneClearMsg";
    int32_t mType = 0, mSrcLogicId = 0, mSrcAttrIndex = 0, mDescLogicId = 0, mDescAttrIndex = 0;
    void stream(Stream& s) { s(mType, mSrcLogicId, mSrcAttrIndex, mDescLogicId, mDescAttrIndex); }
};

/// Both runes as they are now, each a stack of its own.
struct JexRuneClearMsgAck {
    static constexpr int kId = RUNE_CLEAR_MSG_ACK;
    static constexpr auto kName = "JexRuneClearMsgAck";
    int32_t mRet = 0, mType = 0, mSrcLogicId = 0, mDescLogicId = 0;
    JexRuneStruct mNewSrcObj, mNewDescObj;
    void stream(Stream& s) { s(mRet, mType, mSrcLogicId, mDescLogicId, mNewSrcObj, mNewDescObj); }
};

void add_rune_messages(MessageCatalogue& all);
