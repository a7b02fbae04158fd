#pragma once

#include "protocol/bag.h"
#include "protocol/server_codes.h"

// The player's heroes, what can be done with them, and the heroes of others.

enum EquipType : int32_t {
    ETYPE_COMMON = 1,   // weapon, cuirass, helmet, shoes
    ETYPE_SPEACIL = 2,  // trinket
    ETYPE_ARTIFACT = 3,
    ETYPE_EQUIPDMD = 4,  // gem
};

/// Equipment travels in groups, one for each type. Together they make one list, whose positions are the hero's slots.
template <class Equip>
void stream_equip_group(Stream& s, std::vector<Equip>& equips, EquipType type) {
    int32_t held = 0;
    for (const Equip& equip : equips) held += equip.mEqType == type;
    const int32_t count = s.count(static_cast<size_t>(held));
    if (s.reading()) {
        for (int32_t i = 0; i < count && !s.failed(); ++i) equips.emplace_back().mEqType = type, s(equips.back());
    } else {
        for (Equip& equip : equips) {
            if (equip.mEqType == type) s(equip);
        }
    }
}

struct HeroEquip {
    EquipType mEqType = ETYPE_COMMON;
    int32_t mCfgID = 0;  // 0: an empty slot
    int64_t mDbID = 0;   // artifacts and gems only
    void stream(Stream& s) {
        s(mCfgID);
        if (mEqType == ETYPE_ARTIFACT || mEqType == ETYPE_EQUIPDMD) s(mDbID);
    }
};

struct HeroBagRecord {
    int64_t mLogicId = 0;
    int32_t mHeroLv = 0, mColor = 0, mWakeLv = 0;
    int32_t mHeroId = 0;  // unit
    int32_t mGotTime = 0;
    int32_t mTerrtask = 0, mTerrAppoint = 0;  // 1 while busy with a bounty task, or holding an office in the castle
    std::vector<HeroEquip> mEquip;
    int32_t mLeftTime = 0, mIsLock = 0;
    int64_t mPower = 0;
    int32_t mPowerRank = 0;
    int64_t mSoulConnID = 0;  // the hero that shares its soul
    int32_t mSoulConnKey = 0;
    void stream(Stream& s) {
        s(mLogicId, mHeroLv, mColor, mWakeLv, mHeroId, mGotTime, mTerrtask, mTerrAppoint);
        for (const EquipType type : {ETYPE_COMMON, ETYPE_SPEACIL, ETYPE_ARTIFACT, ETYPE_EQUIPDMD}) {
            stream_equip_group(s, mEquip, type);
        }
        s(mLeftTime, mIsLock, mPower, mPowerRank, mSoulConnID, mSoulConnKey);
    }
};

inline constexpr int32_t HERO_BAG_GET = 431;
struct JexMsgHeroBagGet {
    static constexpr int kId = HERO_BAG_GET;
    static constexpr auto kName = "JexMsgHeroBagGet";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

inline constexpr int32_t HERO_BAG_INIT = 432;
/// One page of the player's heroes.
struct JexMsgHeroBagInit {
    static constexpr int kId = HERO_BAG_INIT;
    static constexpr auto kName = "JexMsgHeroBagInit";
    int64_t mUid = 0;
    std::vector<HeroBagRecord> mHeros;
    int32_t mGridNum = 0;  // how many heroes the player has room for
    int32_t mPageNum = 0, mIsEnd = 0;
    void stream(Stream& s) { s(mUid, mHeros, mGridNum, mPageNum, mIsEnd); }
    bool isLast() const { return mIsEnd == 1; }
};

inline constexpr int32_t HERO_BAG_ADD = 437;
/// Buys room for more heroes.
struct JexMsgBagAdd {
    static constexpr int kId = HERO_BAG_ADD;
    static constexpr auto kName = "JexMsgBagAdd";
    int64_t mUid = 0;
    int32_t mDiamandNum = 0, mGridNum = 0;
    void stream(Stream& s) { s(mUid, mDiamandNum, mGridNum); }
};

inline constexpr int32_t HERO_BAG_ADD_BACK = 438;
struct JexMsgBagAddBack {
    static constexpr int kId = HERO_BAG_ADD_BACK;
    static constexpr auto kName = "JexMsgBagAddBack";
    int64_t mUid = 0;
    int32_t mRet = 0, mDiamandNum = 0, mAddGridNum = 0, mAllGridNum = 0;
    void stream(Stream& s) { s(mUid, mRet, mDiamandNum, mAddGridNum, mAllGridNum); }
};

struct WornArtifact {
    int32_t mPosId = 0, mCfgID = 0;
    int64_t mDbID = 0;
    void stream(Stream& s) { s(mPosId, mCfgID, mDbID); }
};

inline constexpr int32_t HERO_ARTIFACT_OPT_SEND = 439;
struct JexHeroArtifactOPTSend {
    static constexpr int kId = HERO_ARTIFACT_OPT_SEND;
    static constexpr auto kName = "JexHeroArtifactOPTSend";
    int64_t mUid = 0, mHeroId = 0;
    HERO_ARTIFACT_OPT mOptType = {};
    std::vector<WornArtifact> mArtifacts;
    std::optional<int64_t> mAnHeroId;  // who wears it now, for EQUIPREPLACE
    void stream(Stream& s) {
        s(mUid, mHeroId, mOptType, mArtifacts);
        s.last(mAnHeroId);
    }
};

inline constexpr int32_t HERO_ARTIFACT_OPT_BACK = 440;
struct JexHeroArtifactOPTBack {
    static constexpr int kId = HERO_ARTIFACT_OPT_BACK;
    static constexpr auto kName = "JexHeroArtifactOPTBack";
    int64_t mUid = 0, mHeroId = 0;
    HERO_ARTIFACT_OPT mOptType = {};
    int32_t mRet = 0;
    void stream(Stream& s) { s(mUid, mHeroId, mOptType, mRet); }
};

inline constexpr int32_t HERO_DRAWINGS_GET = 441;
struct JexMsgHeroDrawingsGet {
    static constexpr int kId = HERO_DRAWINGS_GET;
    static constexpr auto kName = "JexMsgHeroDrawingsGet";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

struct HandbookHero {
    int32_t mCfgID = 0;
    int32_t mIsGot = 0;   // -1 never had the hero, 0 its reward waits, 1 reward taken
    int32_t mIsHead = 0;  // 1 once its head was looked at in the list of avatars
    void stream(Stream& s) { s(mCfgID, mIsGot, mIsHead); }
};

inline constexpr int32_t HERO_DRAWINGS_INIT = 442;
struct JexMsgHeroDrawingsInit {
    static constexpr int kId = HERO_DRAWINGS_INIT;
    static constexpr auto kName = "JexMsgHeroDrawingsInit";
    int64_t mUid = 0;
    std::vector<HandbookHero> mHUnLockData;
    void stream(Stream& s) { s(mUid, mHUnLockData); }
};

enum REWARD_TYPE : int32_t { HERO_UNLOCK = 1, HEAD_CLIKED = 2 };

inline constexpr int32_t REWARD_SEND_GET = 443;
struct JexMsgSendGetRequest {
    static constexpr int kId = REWARD_SEND_GET;
    static constexpr auto kName = "JexMsgSendGetRequest";
    REWARD_TYPE mRewardType = {};
    int32_t mRewardID = 0;  // unit
    void stream(Stream& s) { s(mRewardType, mRewardID); }
};

inline constexpr int32_t REWARD_GET_BACK = 444;
struct JexMsgGotReward {
    static constexpr int kId = REWARD_GET_BACK;
    static constexpr auto kName = "JexMsgGotReward";
    REWARD_TYPE mRewardType = {};
    int32_t mRewardID = 0, mRet = 0;
    void stream(Stream& s) { s(mRewardType, mRewardID, mRet); }
};

inline constexpr int32_t HMSG_CTS_445 = 445;
struct JexUserHeroGetReq {
    static constexpr int kId = HMSG_CTS_445;
    static constexpr auto kName = "JexUserHeroGetReq";
    int64_t mUid = 0;
    std::vector<int64_t> heroIds;
    void stream(Stream& s) { s(mUid, heroIds); }
};

struct UserHeroRelic {
    int32_t mCfgID = 0, mCount = 0, mPosId = 0;
    void stream(Stream& s) { s(mCfgID, mCount, mPosId); }
};

struct UserHeroEquip {
    EquipType mEqType = ETYPE_COMMON;
    int32_t mCfgID = 0;
    int32_t mArtiLv = 0;                // of an artifact,
    std::vector<UserHeroRelic> relics;  // with its relics
    int32_t mDmDLv = 0, mGrade = 0;     // of a gem
    void stream(Stream& s) {
        s(mCfgID);
        if (mEqType == ETYPE_ARTIFACT) s(mArtiLv, relics);
        if (mEqType == ETYPE_EQUIPDMD) s(mDmDLv, mGrade);
    }
};

/// A hero of another player.
struct UserHeroRecord {
    int64_t mDbID = 0;
    int32_t mHeroLv = 0;
    int32_t mValLv = 0;  // the level that the temple lends it
    int32_t mColor = 0, mWakeLv = 0, mCfgID = 0;
    int64_t mPower = 0;
    std::vector<UserHeroEquip> mEquip;
    bool mIsValHero() const { return mValLv != 0; }
    void stream(Stream& s) {
        s(mDbID, mHeroLv, mValLv, mColor, mWakeLv, mCfgID, mPower);
        for (const EquipType type : {ETYPE_COMMON, ETYPE_SPEACIL, ETYPE_ARTIFACT, ETYPE_EQUIPDMD}) {
            stream_equip_group(s, mEquip, type);
        }
    }
};

inline constexpr int32_t HMSG_STC_446 = 446;
struct JexUserHeroGetRst {
    static constexpr int kId = HMSG_STC_446;
    static constexpr auto kName = "JexUserHeroGetRst";
    int32_t mRet = 0;
    int64_t mUid = 0;
    std::vector<UserHeroRecord> mHeros;
    void stream(Stream& s) { s(mRet, mUid, mHeros); }
};

inline constexpr int32_t HMSG_CTS_447 = 447;
struct JexHeroLockReq {
    static constexpr int kId = HMSG_CTS_447;
    static constexpr auto kName = "JexHeroLockReq";
    int64_t mHeroId = 0;
    int32_t mLockSt = 0;  // 1 locks
    void stream(Stream& s) { s(mHeroId, mLockSt); }
};

inline constexpr int32_t HMSG_STC_448 = 448;
struct JexHeroLockRst {
    static constexpr int kId = HMSG_STC_448;
    static constexpr auto kName = "JexHeroLockRst";
    int32_t mRet = 0;
    int64_t mHeroId = 0;
    int32_t mLockSt = 0;
    void stream(Stream& s) { s(mRet, mHeroId, mLockSt); }
};

enum HeroSwapOp : int32_t { HERO_SWAP_DRAW = 0, HERO_SWAP_ACCEPT = 1, HERO_SWAP_GIVE_UP = 2 };

inline constexpr int32_t MSG_HERO_C2S_449 = 449;
/// Swaps a hero for another one of its race in the tavern.
struct JexHeroZHMsg {
    static constexpr int kId = MSG_HERO_C2S_449;
    static constexpr auto kName = "JexHeroZHMsg";
    int64_t mDbID = 0;
    HeroSwapOp mOp = {};
    void stream(Stream& s) { s(mDbID, mOp); }
};

inline constexpr int32_t MSG_HERO_S2C_450 = 450;
struct JexHeroZHMsgAck {
    static constexpr int kId = MSG_HERO_S2C_450;
    static constexpr auto kName = "JexHeroZHMsgAck";
    int32_t mRet = 0;
    int64_t mDbID = 0;
    HeroSwapOp mOp = {};
    int32_t mCfgID = 0;  // the candidate that was drawn
    void stream(Stream& s) { s(mRet, mDbID, mOp, mCfgID); }
};
