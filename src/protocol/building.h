#pragma once

#include "net/message.h"
#include "protocol/message_ids.h"

// The castle, the defence buildings with their talents, and the source of magic.

struct JexGetCastleMsg {
    static constexpr int kId = GET_CASTLE_INFO_MSG;
    static constexpr auto kName = "JexGetCastleMsg";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

struct JexGetCastleMsgAck {
    static constexpr int kId = GET_CASTLE_INFO_MSG_ACK;
    static constexpr auto kName = "JexGetCastleMsgAck";
    int32_t mRet = 0;
    int64_t mUid = 0;
    int32_t mLv = 0;
    void stream(Stream& s) { s(mRet, mUid, mLv); }
};

struct JexCastleUpMsg {
    static constexpr int kId = CASTLE_UP_MSG;
    static constexpr auto kName = "JexCastleUpMsg";
    void stream(Stream&) {}
};

struct JexCastleUpMsgAck {
    static constexpr int kId = CASTLE_UP_MSG_ACK;
    static constexpr auto kName = "JexCastleUpMsgAck";
    int32_t mRet = 0, mNewLv = 0;
    void stream(Stream& s) { s(mRet, mNewLv); }
};

struct JexGetBuildMsg {
    static constexpr int kId = GET_BUILD_INFO_MSG;
    static constexpr auto kName = "JexGetBuildMsg";
    void stream(Stream&) {}
};

/// The defence buildings that the player has unlocked.
struct JexGetBuildMsgAck {
    static constexpr int kId = GET_BUILD_INFO_MSG_ACK;
    static constexpr auto kName = "JexGetBuildMsgAck";
    int32_t mRet = 0;
    std::vector<int32_t> mBuildList;  // units
    int32_t mAchievePointAll = 0;     // talent points: all that the player has gained,
    int32_t mAchievePointLeave = 0;   // and those left to spend
    void stream(Stream& s) { s(mRet, mBuildList, mAchievePointAll, mAchievePointLeave); }
};

/// Unlocks a building, or raises its level.
struct JexBuildUpMsg {
    static constexpr int kId = BUILD_UP_MSG;
    static constexpr auto kName = "JexBuildUpMsg";
    int32_t mBuildingID = 0;
    void stream(Stream& s) { s(mBuildingID); }
};

struct JexBuildUpMsgAck {
    static constexpr int kId = BUILD_UP_MSG_ACK;
    static constexpr auto kName = "JexBuildUpMsgAck";
    int32_t mRet = 0, mBuildingID = 0, mNewLevel = 0, mTechPointLeave = 0;
    void stream(Stream& s) { s(mRet, mBuildingID, mNewLevel, mTechPointLeave); }
};

struct JexTalentUpMsg {
    static constexpr int kId = BUILD_TALENT_UP_MSG;
    static constexpr auto kName = "JexTalentUpMsg";
    int32_t mBuildingID = 0, mTechID = 0;
    void stream(Stream& s) { s(mBuildingID, mTechID); }
};

struct JexTalentUpMsgAck {
    static constexpr int kId = BUILD_TALENT_UP_MSG_ACK;
    static constexpr auto kName = "JexTalentUpMsgAck";
    int32_t mRet = 0, mBuildingID = 0, mTechID = 0, mNewLevel = 0, mTechPointLeave = 0;
    void stream(Stream& s) { s(mRet, mBuildingID, mTechID, mNewLevel, mTechPointLeave); }
};

struct JexTalentResetMsg {
    static constexpr int kId = BUILD_TALENT_RESET_MSG;
    static constexpr auto kName = "JexTalentResetMsg";
    int32_t mBuildingID = 0;
    void stream(Stream& s) { s(mBuildingID); }
};

struct JexTalentResetMsgAck {
    static constexpr int kId = BUILD_TALENT_RESET_MSG_ACK;
    static constexpr auto kName = "JexTalentResetMsgAck";
    int32_t mRet = 0, mBuildingID = 0;
    int32_t mTechPointRet = 0;  // given back
    void stream(Stream& s) { s(mRet, mBuildingID, mTechPointRet); }
};

/// Takes a reward for talent points.
struct JexBuildRewardMsg {
    static constexpr int kId = BUILD_REWARD_MSG;
    static constexpr auto kName = "JexBuildRewardMsg";
    int32_t mRewardID = 0;
    void stream(Stream& s) { s(mRewardID); }
};

struct JexBuildRewardMsgAck {
    static constexpr int kId = BUILD_REWARD_MSG_ACK;
    static constexpr auto kName = "JexBuildRewardMsgAck";
    int32_t mRet = 0, mRewardID = 0;
    void stream(Stream& s) { s(mRet, mRewardID); }
};

/// Raises one part of the source of magic.
struct JexMagicUpMsg {
    static constexpr int kId = GET_MAGIC_INFO_MSG;
    static constexpr auto kName = "JexMagicUpMsg";
    int32_t mMagicID = 0;  // the race that it serves
    void stream(Stream& s) { s(mMagicID); }
};

struct JexMagicUpMsgAck {
    static constexpr int kId = GET_MAGIC_INFO_MSG_ACK;
    static constexpr auto kName = "JexMagicUpMsgAck";
    int32_t mRet = 0, mMagicID = 0, mNewLevel = 0;
    void stream(Stream& s) { s(mRet, mMagicID, mNewLevel); }
};

struct JexBuildDetailMsg {
    static constexpr int kId = GET_BUILD_DETIAL_MSG;
    static constexpr auto kName = "JexBuildDetailMsg";
    int32_t mBuildingID = 0;
    int64_t mUid = 0;  // whose building
    void stream(Stream& s) { s(mBuildingID, mUid); }
};

struct JexBuildDetailMsgAck {
    static constexpr int kId = GET_BUILD_DETIAL_MSG_ACK;
    static constexpr auto kName = "JexBuildDetailMsgAck";
    int32_t mRet = 0, mBuildingID = 0, mState = 0, mLevel = 0;
    std::string mStrTechInfo;  // talents as "id-level|id-level"
    int32_t mTechPointLeave = 0;
    int64_t mUid = 0;
    void stream(Stream& s) { s(mRet, mBuildingID, mState, mLevel, mStrTechInfo, mTechPointLeave, mUid); }
};

struct JexMagicDetailMsg {
    static constexpr int kId = GET_MAGIC_DETAIL_MSG;
    static constexpr auto kName = "JexMagicDetailMsg";
    void stream(Stream&) {}
};

struct JexMagicDetailMsgAck {
    static constexpr int kId = GET_MAGIC_DETAIL_MSG_ACK;
    static constexpr auto kName = "JexMagicDetailMsgAck";
    int32_t mRet = 0;
    std::string mStrMagicInfo;  // parts as "id-level|id-level"
    void stream(Stream& s) { s(mRet, mStrMagicInfo); }
};

struct JexRewardDetailMsg {
    static constexpr int kId = BUILD_REWARD_DETAIL_MSG;
    static constexpr auto kName = "JexRewardDetailMsg";
    void stream(Stream&) {}
};

struct JexRewardDetailMsgAck {
    static constexpr int kId = BUILD_REWARD_DETAIL_MSG_ACK;
    static constexpr auto kName = "JexRewardDetailMsgAck";
    int32_t mRet = 0;
    std::vector<int32_t> mVectRewards;  // taken already
    void stream(Stream& s) { s(mRet, mVectRewards); }
};

void add_building_messages(MessageCatalogue& all);
