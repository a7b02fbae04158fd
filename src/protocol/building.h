#pragma once

#include "net/message.h"

// The castle, the defence buildings with their talents, and the source of magic.

inline constexpr int32_t GET_CASTLE_INFO_MSG = 541;
struct JexGetCastleMsg {
    static constexpr int kId = GET_CASTLE_INFO_MSG;
    static constexpr auto kName = "JexGetCastleMsg";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

inline constexpr int32_t GET_CASTLE_INFO_MSG_ACK = 542;
struct JexGetCastleMsgAck {
    static constexpr int kId = GET_CASTLE_INFO_MSG_ACK;
    static constexpr auto kName = "JexGetCastleMsgAck";
    int32_t mRet = 0;
    int64_t mUid = 0;
    int32_t mLv = 0;
    void stream(Stream& s) { s(mRet, mUid, mLv); }
};

inline constexpr int32_t CASTLE_UP_MSG = 543;
struct JexCastleUpMsg {
    static constexpr int kId = CASTLE_UP_MSG;
    static constexpr auto kName = "JexCastleUpMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t CASTLE_UP_MSG_ACK = 544;
struct JexCastleUpMsgAck {
    static constexpr int kId = CASTLE_UP_MSG_ACK;
    static constexpr auto kName = "JexCastleUpMsgAck";
    int32_t mRet = 0, mNewLv = 0;
    void stream(Stream& s) { s(mRet, mNewLv); }
};

inline constexpr int32_t GET_BUILD_INFO_MSG = 551;
struct JexGetBuildMsg {
    static constexpr int kId = GET_BUILD_INFO_MSG;
    static constexpr auto kName = "JexGetBuildMsg";
    void stream(Stream&) {}
};

constexpr int32_t kMostBuildings = 1'000;  // in a list: each of them is asked about

inline constexpr int32_t GET_BUILD_INFO_MSG_ACK = 552;
/// The defence buildings that the player has unlocked.
struct JexGetBuildMsgAck {
    static constexpr int kId = GET_BUILD_INFO_MSG_ACK;
    static constexpr auto kName = "JexGetBuildMsgAck";
    int32_t mRet = 0;
    std::vector<int32_t> mBuildList;  // units
    int32_t mAchievePointAll = 0;     // talent points: all that the player has gained,
    int32_t mAchievePointLeave = 0;   // and those left to spend
    void stream(Stream& s) {
        s(mRet);
        s.list(mBuildList, kMostBuildings);
        s(mAchievePointAll, mAchievePointLeave);
    }
};

inline constexpr int32_t BUILD_UP_MSG = 553;
/// Unlocks a building, or raises its level.
struct JexBuildUpMsg {
    static constexpr int kId = BUILD_UP_MSG;
    static constexpr auto kName = "JexBuildUpMsg";
    int32_t mBuildingID = 0;
    void stream(Stream& s) { s(mBuildingID); }
};

inline constexpr int32_t BUILD_UP_MSG_ACK = 554;
struct JexBuildUpMsgAck {
    static constexpr int kId = BUILD_UP_MSG_ACK;
    static constexpr auto kName = "JexBuildUpMsgAck";
    int32_t mRet = 0, mBuildingID = 0, mNewLevel = 0, mTechPointLeave = 0;
    void stream(Stream& s) { s(mRet, mBuildingID, mNewLevel, mTechPointLeave); }
};

inline constexpr int32_t BUILD_TALENT_UP_MSG = 555;
struct JexTalentUpMsg {
    static constexpr int kId = BUILD_TALENT_UP_MSG;
    static constexpr auto kName = "JexTalentUpMsg";
    int32_t mBuildingID = 0, mTechID = 0;
    void stream(Stream& s) { s(mBuildingID, mTechID); }
};

inline constexpr int32_t BUILD_TALENT_UP_MSG_ACK = 556;
struct JexTalentUpMsgAck {
    static constexpr int kId = BUILD_TALENT_UP_MSG_ACK;
    static constexpr auto kName = "JexTalentUpMsgAck";
    int32_t mRet = 0, mBuildingID = 0, mTechID = 0, mNewLevel = 0, mTechPointLeave = 0;
    void stream(Stream& s) { s(mRet, mBuildingID, mTechID, mNewLevel, mTechPointLeave); }
};

inline constexpr int32_t BUILD_TALENT_RESET_MSG = 557;
struct JexTalentResetMsg {
    static constexpr int kId = BUILD_TALENT_RESET_MSG;
    static constexpr auto kName = "JexTalentResetMsg";
    int32_t mBuildingID = 0;
    void stream(Stream& s) { s(mBuildingID); }
};

inline constexpr int32_t BUILD_TALENT_RESET_MSG_ACK = 558;
struct JexTalentResetMsgAck {
    static constexpr int kId = BUILD_TALENT_RESET_MSG_ACK;
    static constexpr auto kName = "JexTalentResetMsgAck";
    int32_t mRet = 0, mBuildingID = 0;
    int32_t mTechPointRet = 0;  // given back
    void stream(Stream& s) { s(mRet, mBuildingID, mTechPointRet); }
};

inline constexpr int32_t BUILD_REWARD_MSG = 559;
/// Takes a reward for talent points.
struct JexBuildRewardMsg {
    static constexpr int kId = BUILD_REWARD_MSG;
    static constexpr auto kName = "JexBuildRewardMsg";
    int32_t mRewardID = 0;
    void stream(Stream& s) { s(mRewardID); }
};

inline constexpr int32_t BUILD_REWARD_MSG_ACK = 560;
struct JexBuildRewardMsgAck {
    static constexpr int kId = BUILD_REWARD_MSG_ACK;
    static constexpr auto kName = "JexBuildRewardMsgAck";
    int32_t mRet = 0, mRewardID = 0;
    void stream(Stream& s) { s(mRet, mRewardID); }
};

inline constexpr int32_t GET_MAGIC_INFO_MSG = 561;
/// Raises one part of the source of magic.
struct JexMagicUpMsg {
    static constexpr int kId = GET_MAGIC_INFO_MSG;
    static constexpr auto kName = "JexMagicUpMsg";
    int32_t mMagicID = 0;  // the race that it serves
    void stream(Stream& s) { s(mMagicID); }
};

inline constexpr int32_t GET_MAGIC_INFO_MSG_ACK = 562;
struct JexMagicUpMsgAck {
    static constexpr int kId = GET_MAGIC_INFO_MSG_ACK;
    static constexpr auto kName = "JexMagicUpMsgAck";
    int32_t mRet = 0, mMagicID = 0, mNewLevel = 0;
    void stream(Stream& s) { s(mRet, mMagicID, mNewLevel); }
};

inline constexpr int32_t GET_BUILD_DETIAL_MSG = 563;
struct JexBuildDetailMsg {
    static constexpr int kId = GET_BUILD_DETIAL_MSG;
    static constexpr auto kName = "JexBuildDetailMsg";
    int32_t mBuildingID = 0;
    int64_t mUid = 0;  // whose building
    void stream(Stream& s) { s(mBuildingID, mUid); }
};

inline constexpr int32_t GET_BUILD_DETIAL_MSG_ACK = 564;
struct JexBuildDetailMsgAck {
    static constexpr int kId = GET_BUILD_DETIAL_MSG_ACK;
    static constexpr auto kName = "JexBuildDetailMsgAck";
    int32_t mRet = 0, mBuildingID = 0, mState = 0, mLevel = 0;
    std::string mStrTechInfo;  // talents as "id-level|id-level"
    int32_t mTechPointLeave = 0;
    int64_t mUid = 0;
    void stream(Stream& s) { s(mRet, mBuildingID, mState, mLevel, mStrTechInfo, mTechPointLeave, mUid); }
};

inline constexpr int32_t GET_MAGIC_DETAIL_MSG = 565;
struct JexMagicDetailMsg {
    static constexpr int kId = GET_MAGIC_DETAIL_MSG;
    static constexpr auto kName = "JexMagicDetailMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t GET_MAGIC_DETAIL_MSG_ACK = 566;
struct JexMagicDetailMsgAck {
    static constexpr int kId = GET_MAGIC_DETAIL_MSG_ACK;
    static constexpr auto kName = "JexMagicDetailMsgAck";
    int32_t mRet = 0;
    std::string mStrMagicInfo;  // parts as "id-level|id-level"
    void stream(Stream& s) { s(mRet, mStrMagicInfo); }
};

inline constexpr int32_t BUILD_REWARD_DETAIL_MSG = 567;
struct JexRewardDetailMsg {
    static constexpr int kId = BUILD_REWARD_DETAIL_MSG;
    static constexpr auto kName = "JexRewardDetailMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t BUILD_REWARD_DETAIL_MSG_ACK = 568;
struct JexRewardDetailMsgAck {
    static constexpr int kId = BUILD_REWARD_DETAIL_MSG_ACK;
    static constexpr auto kName = "JexRewardDetailMsgAck";
    int32_t mRet = 0;
    std::vector<int32_t> mVectRewards;  // taken already
    void stream(Stream& s) { s(mRet, mVectRewards); }
};
