#pragma once

#include "net/message.h"

// What each kind of battle adds to its beginning and its end.

/// The server's kinds of battle. Two kinds share a number.
enum BattleCopy : int32_t {
    eBATTLE_COPY_DEFAULT = 0,
    eBATTLE_COPY_MAIN = 1,
    eBATTLE_COPY_TERR = 2,  // territory
    eBATTLE_COPY_TOWER = 3,
    eBATTLE_COPY_CLUB = 4,  // guild
    eBATTLE_COPY_TRIAL = 5,
    eBATTLE_COPY_CHALLEN = 6,
    eBATTLE_COPY_DRAGON = 7,
    eBATTLE_COPY_CONVEY = 8,
    eBATTLE_COPY_YIJI = 8,  // relic run
    eBATTLE_COPY_ACT = 9,   // hero trial
    eBATTLE_COPY_PVP1 = 10,
    eBATTLE_COPY_PVP2 = 11,  // score arena
    eBATTLE_COPY_TD = 12,    // tower defence
};

/// The server's word for a client's kind of battle, which is the number of its system.
BattleCopy get_msg_copy_type(int32_t kind);

struct QvBatMainStartMsgArg {
    int32_t mIdStage = 0;
    void stream(Stream& s) { s(mIdStage); }
};

struct QvBatLordStartMsgArg {
    int32_t mLordID = 0;  // the site
    void stream(Stream& s) { s(mLordID); }
};

struct QvBatTowerStartMsgArg {
    int32_t mTowerLv = 0;
    void stream(Stream& s) { s(mTowerLv); }
};

struct QvBatClubStartMsgArg {
    int64_t mClubID = 0;
    void stream(Stream& s) { s(mClubID); }
};

struct QvBatTrialStartMsgArg {
    int32_t mChalStage = 0;
    void stream(Stream& s) { s(mChalStage); }
};

struct QvBatYJiStartMsgArg {
    int32_t mYJiMap = 0, mYJiLvl = 0, mYJiRom = 0;  // map, floor, room
    void stream(Stream& s) { s(mYJiMap, mYJiLvl, mYJiRom); }
};

struct QVBatArenaStartMsgArg {
    int64_t mTargetUid = 0;
    void stream(Stream& s) { s(mTargetUid); }
};

struct QVBatScoreStartMsgArg {
    int64_t mTargetUid = 0;
    std::vector<int32_t> mMyHeroes, mTargetHeroes;  // units
    void stream(Stream& s) { s(mTargetUid, mMyHeroes, mTargetHeroes); }
};

struct QVBatTdStartMsgArg {
    int32_t mStage = 0;
    void stream(Stream& s) { s(mStage); }
};

using BattleStartArg = std::variant<std::monostate, QvBatMainStartMsgArg, QvBatLordStartMsgArg, QvBatTowerStartMsgArg,
                                    QvBatClubStartMsgArg, QvBatTrialStartMsgArg, QvBatYJiStartMsgArg,
                                    QVBatArenaStartMsgArg, QVBatScoreStartMsgArg, QVBatTdStartMsgArg>;
BattleStartArg start_arg(BattleCopy type);  // an empty one

struct QvBatMainOverMsgArg {
    int32_t mIdStage = 0, mNumBat = 0;  // and how often the player had failed there before
    void stream(Stream& s) { s(mIdStage, mNumBat); }
};

struct QvBatLordOverMsgArg {
    int32_t mLordID = 0;
    void stream(Stream& s) { s(mLordID); }
};

struct QvBatTowerOverMsgArg {
    int32_t mTowerLv = 0;
    void stream(Stream& s) { s(mTowerLv); }
};

struct QvBatClubOverMsgArg {
    int64_t mClubID = 0;
    int64_t mExtern = 0;  // damage in the demon hunt, else waves
    void stream(Stream& s) { s(mClubID, mExtern); }
};

struct QvBatTrialOverMsgArg {
    int32_t mChalStage = 0;
    void stream(Stream& s) { s(mChalStage); }
};

struct QvBatDayChalOverMsgArg {
    int64_t mHarm = 0;
    int32_t mRound = 0;  // waves, or turns of a boss
    void stream(Stream& s) { s(mHarm, mRound); }
};

struct QvBatHarmOverMsgArg {
    int64_t mHarm = 0;  // dragons and hero trial
    void stream(Stream& s) { s(mHarm); }
};

struct QvBatYJiOverMsgArg {
    int32_t mYJiMap = 0, mYJiLvl = 0, mYJiRom = 0, mCasleHp = 0;
    void stream(Stream& s) { s(mYJiMap, mYJiLvl, mYJiRom, mCasleHp); }
};

struct QvBatSCNOverMsgArg {
    int32_t highCfgId = 0, otherCfgId = 0;  // on each side the hero with the most damage
    void stream(Stream& s) { s(highCfgId, otherCfgId); }
};

struct QvBatTdOverMsgArg {
    int32_t mStage = 0, mStars = 0;
    void stream(Stream& s) { s(mStage, mStars); }
};

using BattleOverArg = std::variant<std::monostate, QvBatMainOverMsgArg, QvBatLordOverMsgArg, QvBatTowerOverMsgArg,
                                   QvBatClubOverMsgArg, QvBatTrialOverMsgArg, QvBatDayChalOverMsgArg,
                                   QvBatHarmOverMsgArg, QvBatYJiOverMsgArg, QvBatSCNOverMsgArg, QvBatTdOverMsgArg>;
BattleOverArg over_arg(BattleCopy type);

/// What a battle counts of itself while it runs. Which numbers mean something depends on its kind.
struct BattleCounts {
    int32_t mWaveRND = 0;  // waves that came, the last one perhaps unfinished
    int32_t mBossRND = 0;  // turns of the boss
    int64_t mBosOut = 0;   // damage done to it
    int64_t mHarmGu = 0;   // all damage
};

/// `first_wave`: where the player's guild had got to before.
int64_t guild_battle_result(int32_t kind, const BattleCounts& counts, int32_t first_wave);
QvBatDayChalOverMsgArg day_challenge_result(int32_t kind, const BattleCounts& counts);
