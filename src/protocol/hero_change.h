#pragma once

#include "protocol/hero.h"

// Changes of one hero: what the player asks for, whether it worked, and what the server says has changed. Each kind of
// change has a body of its own.

/// Heroes that were, or shall be, used up in a promotion.
struct QAUpData {
    std::vector<int64_t> mSame, mRace, mAny;  // the same hero, the same race, any
    void stream(Stream& s) { s(mSame, mRace, mAny); }
};

struct HeroLvUpOpt {
    int32_t mHeroLv = 0, mPurLv = 0;  // from, to
    void stream(Stream& s) { s(mHeroLv, mPurLv); }
};

struct HeroResetOpt {
    int64_t mLogicId = 0;  // the hero once more
    void stream(Stream& s) { s(mLogicId); }
};

/// Heroes to decompose, or to use up in an awakening.
struct HeroListOpt {
    std::vector<int64_t> mLogicIds;
    void stream(Stream& s) { s(mLogicIds); }
};

struct EquipChange {
    EquipType eType = ETYPE_COMMON;
    int32_t ePos = 0;  // from 0 within its type
    int32_t eItemId = 0;
    void stream(Stream& s) { s(eType, ePos, eItemId); }
};

struct HeroEquipOpt {
    std::vector<EquipChange> mEquipData;
    void stream(Stream& s) { s(mEquipData); }
};

struct HeroReplaceOpt {
    EquipType mEquipType = ETYPE_COMMON;
    int32_t mEquipPos = 0, mEquipId = 0, mReplaceId = 0;
    int64_t mEquipHeroID = 0;  // who wears the new piece now; 0: it comes from the bag
    void stream(Stream& s) { s(mEquipType, mEquipPos, mEquipId, mReplaceId, mEquipHeroID, mEquipType, mEquipPos); }
};

struct HeroEquipUpOpt {
    EquipType mEquipType = ETYPE_COMMON;
    int32_t mEquipPos = 0, mEquipId = 0, mPurEquipId = 0;
    std::vector<CfgCountPair> mEquipData;  // material
    void stream(Stream& s) { s(mEquipType, mEquipPos, mEquipId, mPurEquipId, mEquipData); }
};

/// Whether the hero is busy with a bounty task, or holds an office in the castle.
struct HeroBusy {
    int32_t mBusy = 0;
    void stream(Stream& s) { s(mBusy); }
};

enum SoulOpt : int32_t { SOUL_ON = 1, SOUL_OFF = 2 };

struct HeroSoulOpt {
    int64_t mSoulConnID = 0;
    SoulOpt mOptSoul = {};
    void stream(Stream& s) { s(mSoulConnID, mOptSoul); }
};

struct HeroSoulKeyOpt {
    SoulOpt mOptSoul = {};
    void stream(Stream& s) { s(mOptSoul); }
};

inline constexpr int32_t HERO_SEND_OPT = 433;
struct JexMsgHeroSendOPT {
    using Body = std::variant<std::monostate, HeroLvUpOpt, HeroResetOpt, HeroListOpt, QAUpData, HeroEquipOpt,
                              HeroReplaceOpt, HeroEquipUpOpt, HeroBusy, HeroSoulOpt, HeroSoulKeyOpt>;
    static constexpr int kId = HERO_SEND_OPT;
    static constexpr auto kName = "JexMsgHeroSendOPT";
    int64_t mUid = 0;
    int64_t mLogicId = 0;  // 0 when decomposing
    HERO_UPDATE_TYPE mOptType = {};
    Body mBody;
    int32_t isEnd = 1;  // 0 for all but the last of a row of promotions
    void stream(Stream& s);
};

inline constexpr int32_t HERO_OPT_BACK = 434;
struct JexMsgHeroOPTBack {
    static constexpr int kId = HERO_OPT_BACK;
    static constexpr auto kName = "JexMsgHeroOPTBack";
    int64_t mUid = 0, mLogicId = 0;
    HERO_UPDATE_TYPE mOptType = {};
    int32_t mRet = 0, isEnd = 1;
    void stream(Stream& s) { s(mUid, mLogicId, mOptType, mRet, isEnd); }
};

struct HeroAdded {
    int32_t mHeroId = 0;  // unit
    int32_t mColor = 0, mHeroLv = 0, mGotTime = 0, mTerrtask = 0, mTerrAppoint = 0;
    void stream(Stream& s) { s(mHeroId, mColor, mHeroLv, mGotTime, mTerrtask, mTerrAppoint); }
};

struct HeroLevelled {
    int32_t mHeroLv = 0, mOriLv = 0;  // now, before
    void stream(Stream& s) { s(mHeroLv, mOriLv); }
};

struct HeroPromoted {
    int32_t mColor = 0;
    QAUpData mUsed;
    void stream(Stream& s) { s(mColor, mUsed); }
};

struct HeroReset {
    int32_t mHeroLv = 0;
    void stream(Stream& s) { s(mHeroLv); }
};

struct HeroReplaced {
    EquipType mEquipType = ETYPE_COMMON;
    int32_t mEquipPos = 0, mEquipId = 0, mReplaceId = 0;  // what left the slot, what is in it now
    void stream(Stream& s) { s(mEquipType, mEquipPos, mEquipId, mReplaceId); }
};

struct HeroEquipUpgraded {
    EquipType mEquipType = ETYPE_COMMON;
    int32_t mEquipPos = 0, mEquipId = 0;
    void stream(Stream& s) { s(mEquipType, mEquipPos, mEquipId); }
};

struct HeroPower {
    int32_t mPowerRank = 0;
    int64_t mPower = 0;
    void stream(Stream& s) { s(mPowerRank, mPower); }
};

struct HeroSoulLinked {
    int32_t mHeroLv = 0, mColor = 0;
    int64_t mSoulConnID = 0;
    SoulOpt mOptSoul = {};
    void stream(Stream& s) { s(mHeroLv, mColor, mSoulConnID, mOptSoul); }
};

struct HeroAwakened {
    int32_t mWakeLv = 0;
    std::vector<int64_t> mLogicIds;  // heroes used up
    void stream(Stream& s) { s(mWakeLv, mLogicIds); }
};

inline constexpr int32_t HERO_UPDATE = 436;
/// Something about one of the player's heroes has changed, whatever the reason.
struct JexMsgHeroUpdate {
    using Body = std::variant<std::monostate, HeroAdded, HeroLevelled, HeroPromoted, HeroReset, HeroListOpt,
                              HeroEquipOpt, HeroReplaced, HeroEquipUpgraded, HeroBusy, WornArtifact, HeroPower,
                              HeroSoulLinked, HeroSoulKeyOpt, HeroAwakened>;
    static constexpr int kId = HERO_UPDATE;
    static constexpr auto kName = "JexMsgHeroUpdate";
    int64_t mUid = 0, mLogicId = 0;
    HERO_UPDATE_TYPE mOptType = {};
    Body mBody;  // WornArtifact for gems too
    void stream(Stream& s);
};
