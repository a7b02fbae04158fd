#pragma once

#include "net/message.h"
#include "protocol/records.h"

// With whom a contestant of the champion tournament fought.

/// The round of a match.
int32_t champion_round(int32_t match);

inline constexpr int32_t MSG_CHAMPION_C2S_1139 = 1139;
struct JexMsg_C2S_1139 {
    static constexpr int kId = MSG_CHAMPION_C2S_1139;
    static constexpr auto kName = "JexMsg_C2S_1139";
    int32_t mSeasonId = 0;
    int32_t mMatchRate = 0;  // the round
    int64_t mPlayerId = 0;
    void stream(Stream& s) { s(mSeasonId, mMatchRate, mPlayerId); }
};

struct ChampionEquip {
    int32_t mEquipId = 0, mPos = 0;
    void stream(Stream& s) { s(mEquipId, mPos); }
};

struct ChampionArtifact {
    int32_t mArtiCfgId = 0;  // 0 or less: none
    int32_t mLv = 0;
    std::vector<CfgCountPair> mRelicList;
    void stream(Stream& s) {
        s(mArtiCfgId);
        if (mArtiCfgId > 0) s(mLv, mRelicList);
    }
};

struct ChampionHero {
    int32_t mCfgID = 0, mSlot = 0, mHeroLv = 0, mColor = 0;
    int32_t mOrnaId = 0;  // trinket
    int32_t mPosX = 0, mPosY = 0;
    std::vector<ChampionEquip> mEquipList;
    ChampionArtifact mArti;
    void stream(Stream& s) { s(mCfgID, mSlot, mHeroLv, mColor, mOrnaId, mPosX, mPosY, mEquipList, mArti); }
};

struct ChampionLead {
    int32_t mCfgID = 0;  // 0 or less: none
    int32_t mHeroLv = 0, mLeaderLv = 0, mPosX = 0, mPosY = 0;
    void stream(Stream& s) {
        s(mCfgID);
        if (mCfgID > 0) s(mHeroLv, mLeaderLv, mPosX, mPosY);
    }
};

struct ChampionArmy {
    int32_t mCfgID = 0, mHeroLv = 0, mPosX = 0, mPosY = 0;
    void stream(Stream& s) { s(mCfgID, mHeroLv, mPosX, mPosY); }
};

struct ChampionArcher {
    int32_t mCfgID = 0;  // 0 or less: none
    int32_t mLv = 0;
    void stream(Stream& s) {
        s(mCfgID);
        if (mCfgID > 0) s(mLv);
    }
};

struct ChampionTech {
    int32_t id = 0, lv = 0;
    void stream(Stream& s) { s(id, lv); }
};

struct ChampionBuild {
    int32_t mCfgID = 0, mHeroLv = 0;
    std::vector<ChampionTech> mTechInfo;
    void stream(Stream& s) { s(mCfgID, mHeroLv, mTechInfo); }
};

struct ChampionFormation {
    std::vector<ChampionHero> mHeroList;
    ChampionLead mLeadInfo;
    std::vector<ChampionArmy> mArmyList;
    ChampionArcher mArcherInfo;
    std::vector<ChampionBuild> mBuildList;
    int32_t mCastleLv = 0;
    int64_t mPower = 0;
    void stream(Stream& s) { s(mHeroList, mLeadInfo, mArmyList, mArcherInfo, mBuildList, mCastleLv, mPower); }
};

inline constexpr int32_t MSG_CHAMPION_S2C_1140 = 1140;
struct JexMsg_S2C_1140 {
    static constexpr int kId = MSG_CHAMPION_S2C_1140;
    static constexpr auto kName = "JexMsg_S2C_1140";
    int32_t mResult = 0;
    int64_t mPlayerId = 0;
    int32_t mMatchRate = 0;
    ChampionFormation mFormation;
    void stream(Stream& s) {
        s(mResult);
        if (mResult == 0) s(mPlayerId, mMatchRate, mFormation);
    }
};
