#pragma once

#include "net/message.h"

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

inline constexpr int32_t GET_RUNE_INFO_MSG = 581;
struct JexRuneInfoMsg {
    static constexpr int kId = GET_RUNE_INFO_MSG;
    static constexpr auto kName = "JexRuneInfoMsg";
    int32_t mType = 0;
    void stream(Stream& s) { s(mType); }
};

/// A long answer comes in parts.
enum PartState : int32_t { PART_FIRST = 0, PART_MIDDLE = 1, PART_LAST = 2 };

inline constexpr int32_t GET_RUNE_INFO_MSG_ACK = 582;
struct JexRuneInfoMsgAck {
    static constexpr int kId = GET_RUNE_INFO_MSG_ACK;
    static constexpr auto kName = "JexRuneInfoMsgAck";
    int32_t mRet = 0, mType = 0;
    PartState mMsgState = {};
    std::vector<JexRuneStruct> mRuneList;
    void stream(Stream& s) { s(mRet, mType, mMsgState, mRuneList); }
    bool isLast() const { return mMsgState == PART_LAST; }
};

inline constexpr int32_t MAKE_RUNE_MSG = 583;
struct JexMakeRuneMsg {
    static constexpr int kId = MAKE_RUNE_MSG;
    static constexpr auto kName = "JexMakeRuneMsg";
    int32_t mType = 0, mGrade = 0, mCount = 0;
    void stream(Stream& s) { s(mType, mGrade, mCount); }
};

inline constexpr int32_t MAKE_RUNE_MSG_ACK = 584;
struct JexMakeRuneMsgAck {
    static constexpr int kId = MAKE_RUNE_MSG_ACK;
    static constexpr auto kName = "JexMakeRuneMsgAck";
    int32_t mRet = 0, mType = 0;
    JexRuneStruct mRuneObj;
    void stream(Stream& s) { s(mRet, mType, mRuneObj); }
};

inline constexpr int32_t RUNE_APPRAISE_MSG = 585;
struct JexAppraiseMsg {
    static constexpr int kId = RUNE_APPRAISE_MSG;
    static constexpr auto kName = "JexAppraiseMsg";
    int32_t mType = 0, mLogicId = 0, mCount = 0;
    void stream(Stream& s) { s(mType, mLogicId, mCount); }
};

inline constexpr int32_t RUNE_APPRAISE_MSG_ACK = 586;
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

inline constexpr int32_t RUNE_SLOT_GET_MSG = 587;
struct JexSlotGetMsg {
    static constexpr int kId = RUNE_SLOT_GET_MSG;
    static constexpr auto kName = "JexSlotGetMsg";
    int32_t mType = 0;
    void stream(Stream& s) { s(mType); }
};

inline constexpr int32_t RUNE_SLOT_GET_MSG_ACK = 588;
struct JexSlotGetMsgAck {
    static constexpr int kId = RUNE_SLOT_GET_MSG_ACK;
    static constexpr auto kName = "JexSlotGetMsgAck";
    int32_t mRet = 0, mType = 0, mMaxStarLv = 0;
    int32_t mCurLogicId = 0;                  // the stack in the slot
    std::vector<RuneAttrArgs> mSlotAttrList;  // of two for the same property the later one counts
    void stream(Stream& s) { s(mRet, mType, mMaxStarLv, mCurLogicId, mSlotAttrList); }
};

inline constexpr int32_t RUNE_DEVELOP_MSG = 589;
/// Nurtures a slot, which raises its own attributes.
struct JexRuneDevelopMsg {
    static constexpr int kId = RUNE_DEVELOP_MSG;
    static constexpr auto kName = "JexRuneDevelopMsg";
    int32_t mType = 0, mTimes = 0;
    void stream(Stream& s) { s(mType, mTimes); }
};

inline constexpr int32_t RUNE_DEVELOP_MSG_ACK = 590;
struct JexRuneDevelopMsgAck {
    static constexpr int kId = RUNE_DEVELOP_MSG_ACK;
    static constexpr auto kName = "JexRuneDevelopMsgAck";
    int32_t mRet = 0, mType = 0, mTimes = 0;
    std::vector<RuneAttrArgs> mUpAttr;  // what each step added
    void stream(Stream& s) { s(mRet, mType, mTimes, mUpAttr); }
};

inline constexpr int32_t RUNE_SLOT_REPLACE_MSG = 591;
struct JexSlotReplaceMsg {
    static constexpr int kId = RUNE_SLOT_REPLACE_MSG;
    static constexpr auto kName = "JexSlotReplaceMsg";
    int32_t mType = 0, mLogicId = 0;
    void stream(Stream& s) { s(mType, mLogicId); }
};

inline constexpr int32_t RUNE_SLOT_REPLACE_MSG_ACK = 592;
struct JexSlotReplaceMsgAck {
    static constexpr int kId = RUNE_SLOT_REPLACE_MSG_ACK;
    static constexpr auto kName = "JexSlotReplaceMsgAck";
    int32_t mRet = 0, mType = 0, mLogicId = 0;
    void stream(Stream& s) { s(mRet, mType, mLogicId); }
};

inline constexpr int32_t RUNE_STAR_UP_MSG = 1085;
struct JexStarUpMsg {
    static constexpr int kId = RUNE_STAR_UP_MSG;
    static constexpr auto kName = "JexStarUpMsg";
    int32_t mType = 0;
    void stream(Stream& s) { s(mType); }
};

inline constexpr int32_t RUNE_STAR_UP_MSG_ACK = 1086;
struct JexStarUpMsgAck {
    static constexpr int kId = RUNE_STAR_UP_MSG_ACK;
    static constexpr auto kName = "JexStarUpMsgAck";
    int32_t mRet = 0, mType = 0, mNewStarLv = 0;
    void stream(Stream& s) { s(mRet, mType, mNewStarLv); }
};

inline constexpr int32_t RUNE_RESOLVE_MSG = 1087;
/// Decomposes runes.
struct JexRuneResolveMsg {
    static constexpr int kId = RUNE_RESOLVE_MSG;
    static constexpr auto kName = "JexRuneResolveMsg";
    int32_t mType = 0, mLogicId = 0, mCount = 0;
    void stream(Stream& s) { s(mType, mLogicId, mCount); }
};

inline constexpr int32_t RUNE_RESOLVE_MSG_ACK = 1088;
struct JexRuneResolveMsgAck {
    static constexpr int kId = RUNE_RESOLVE_MSG_ACK;
    static constexpr auto kName = "JexRuneResolveMsgAck";
    int32_t mRet = 0, mType = 0, mLogicId = 0, mCount = 0;
    void stream(Stream& s) { s(mRet, mType, mLogicId, mCount); }
};

inline constexpr int32_t RUNE_CLEAR_MSG = 1089;
/// Moves an added attribute from one rune to the one in the slot.
struct JexRuneClearMsg {
    static constexpr int kId = RUNE_CLEAR_MSG;
    static constexpr auto kName = "JexRuneClearMsg";
    int32_t mType = 0, mSrcLogicId = 0, mSrcAttrIndex = 0, mDescLogicId = 0, mDescAttrIndex = 0;
    void stream(Stream& s) { s(mType, mSrcLogicId, mSrcAttrIndex, mDescLogicId, mDescAttrIndex); }
};

inline constexpr int32_t RUNE_CLEAR_MSG_ACK = 1090;
/// Both runes as they are now, each a stack of its own.
struct JexRuneClearMsgAck {
    static constexpr int kId = RUNE_CLEAR_MSG_ACK;
    static constexpr auto kName = "JexRuneClearMsgAck";
    int32_t mRet = 0, mType = 0, mSrcLogicId = 0, mDescLogicId = 0;
    JexRuneStruct mNewSrcObj, mNewDescObj;
    void stream(Stream& s) { s(mRet, mType, mSrcLogicId, mDescLogicId, mNewSrcObj, mNewDescObj); }
};
