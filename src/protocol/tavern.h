#pragma once

#include "protocol/bag.h"

// Drawing heroes in the tavern.

/// The ways to draw heroes in the tavern.
enum PubKind : int32_t {
    PUB_NORMAL = 1,
    PUB_FRIEND = 2,
    PUB_HIGH = 3,
    PUB_RACE_1 = 4,  // one for each race, up to PUB_RACE_5
    PUB_RACE_5 = 8,
    PUB_CHERI = 15,  // for a hero of the player's choice
    PUB_WISH = 20,
};

inline constexpr int32_t SEND_PUB_INIT = 421;
struct JexMsgPubInit {
    static constexpr int kId = SEND_PUB_INIT;
    static constexpr auto kName = "JexMsgPubInit";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

struct PubRecruitData {
    int32_t mPubId = 0;
    int32_t mRecruitNum = 0;  // draws of this kind today,
    int32_t mGemDrawNum = 0;  // and how many of them were paid with diamonds
    void stream(Stream& s) { s(mPubId, mRecruitNum, mGemDrawNum); }
};

inline constexpr int32_t GET_PUB_DATA = 422;
struct JexMsgPubGet {
    static constexpr int kId = GET_PUB_DATA;
    static constexpr auto kName = "JexMsgPubGet";
    int64_t mUid = 0;
    std::vector<PubRecruitData> mRecruitData;
    uint16_t mHighCount = 0;    // high draws so far
    uint16_t mHighHopeNum = 0;  // high draws left until the one that brings the wished hero
    uint16_t mCheriMaxNum = 0;  // draws for the chosen hero until the next reset
    uint16_t mCheriHasNum = 0;
    int32_t mCheriSelID = 0;  // units that the player has chosen for these draws
    int32_t mWishSelID = 0, mHighSelID = 0;
    int32_t mEndTime = 0;  // seconds until the reset
    void stream(Stream& s) {
        s(mUid, mRecruitData, mHighCount, mHighHopeNum, mCheriMaxNum, mCheriHasNum, mCheriSelID, mWishSelID, mHighSelID,
          mEndTime);
    }
};

inline constexpr int32_t PUB_RECRUIT_ACT = 423;
struct JexMsgRecruit {
    static constexpr int kId = PUB_RECRUIT_ACT;
    static constexpr auto kName = "JexMsgRecruit";
    static constexpr bool kAlone = true;
    int64_t mUid = 0;
    int32_t mPubId = 0;
    int32_t mRecruitNum = 0;
    int32_t mPowerTag = 0;  // 1: paid with energy
    void stream(Stream& s) {
        if (!s.reading()) mRecruitNum = mRecruitNum < 0 ? 1 : mRecruitNum > 10 ? 10 : mRecruitNum;
        s(mUid, mPubId, mRecruitNum, mPowerTag);
    }
};

struct RecruitItem {
    int32_t mItemId = 0, mItemNum = 0;
    void stream(Stream& s) { s(mItemId, mItemNum); }
};

struct RecruitHero {
    int32_t mHeroId = 0;  // unit
    int32_t mHeroLv = 0, mColor = 0;
    void stream(Stream& s) { s(mHeroId, mHeroLv, mColor); }
};

inline constexpr int32_t RECRUIT_ACT_BACK = 424;
/// What the draw brought. The heroes themselves come as changes of the hero bag.
struct JexMsgRecruitBack {
    static constexpr int kId = RECRUIT_ACT_BACK;
    static constexpr auto kName = "JexMsgRecruitBack";
    int64_t mUid = 0;
    int32_t mPubId = 0, mRecruitNum = 0, mRet = 0;
    std::vector<RecruitItem> mItemData;
    std::vector<RecruitHero> mHeroData;
    int32_t mDrawedCount = 0;  // draws of this kind today
    int32_t mGemDrawNum = 0, mPowerTag = 0;
    std::vector<CfgCountPair> mDecItemList;  // what drawn heroes gave that were decomposed at once
    void stream(Stream& s) {
        s(mUid, mPubId, mRecruitNum, mRet, mItemData, mHeroData, mDrawedCount, mGemDrawNum, mPowerTag, mDecItemList);
    }
};

inline constexpr int32_t MSG_PUB_C2S_425 = 425;
struct JexMsgPubSelHeroMsg {
    static constexpr int kId = MSG_PUB_C2S_425;
    static constexpr auto kName = "JexMsgPubSelHeroMsg";
    int32_t mPubId = 0, mHeroID = 0;
    void stream(Stream& s) { s(mPubId, mHeroID); }
};

inline constexpr int32_t MSG_PUB_S2C_426 = 426;
struct JexMsgPubSelHeroMsgAck {
    static constexpr int kId = MSG_PUB_S2C_426;
    static constexpr auto kName = "JexMsgPubSelHeroMsgAck";
    int32_t mRet = 0, mPubId = 0, mHeroID = 0;
    void stream(Stream& s) { s(mRet, mPubId, mHeroID); }
};
