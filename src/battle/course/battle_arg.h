#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/game_text.h"
#include "battle/course/statistics.h"
#include "battle/world/setup.h"

/// A battle to be fought. A feature fills in what it needs and hands it to one of the functions of entry.h:
///
///     run_copy_battle({.mCopyID = floor.copy, .mStageID = floor.number, .mAtrCoef = floor.strength}, this, back,
///     "tower/");
struct QvBatArg {
    int32_t mCopyID = 0;
    int32_t mStageID = 0;   // a stage, a floor, a site
    int32_t mBatSysID = 0;  // its kind; the entry functions take it from the copy
    BattleMode mBatMode = BMODE_AUTO;

    // The rules
    double mAtrCoef = 1;     // how strong the enemies are
    double mClockSec = 180;  // so long the player has to hold out
    BattleEnd mEndType = BATEND_CLEAR;
    bool mbChall = false;  // it can't be lost: what counts is how far one gets
    float mAtkY = 1500;    // enemies without a castle are out of reach above this
    std::vector<BattleWaveGroup> mGuaiAry;
    int32_t mWavMsgT = 0;

    // A boss that comes in rounds
    std::string mBossCfg, mBehvCfg;  // its tables
    int32_t mBossRND = 0;            // the round that it begins with,
    double mBossArg = 0;             // and with how much life or time
    int32_t mRaceId = 0;             // heroes of this race
    double mHurtAdd = 0;             // do so many percent more damage

    // Where units are placed freely
    bool mbPlyPK = false;   // between players
    bool mbVieawT = true;   // the enemy's formation may be looked at
    bool mbGodMod = false;  // the player only looks on
    int32_t mLvMoreH = 0;   // levels that his heroes get on top
    bool mbColors = true;   // they wear their badges while they are placed,
    float mColorsY = 0;     // so much higher

    // What the player sees and hears
    std::string mBatName = get_game_text(3026, "主关战斗");
    std::string mBatTitle, mBatDesc;  // the title stands over the crossed swords of the start
    bool mbOver = true;               // it ends on the result screen; else the caller shows what follows
    int32_t mSfxBack = 0;             // the music afterwards; 0: what played before

    // What the server is told. Without them: what follows from kind, stage, guild and tally.
    std::optional<BattleStartArg> mStarArg;
    std::function<BattleOverArg(const BattleTally&)> make_over_arg;

    int64_t mBatUID = 0;               // the server's number for it; a replay keeps it
    double mSupCoef = 0, mDifCfg = 0;  // how the campaign came to its coefficient; for developers

    void push_wave_config(double difficulty, int32_t count, std::string file) {
        mGuaiAry.push_back({difficulty, count, std::move(file)});
    }
    void safe_prop_coef() { mAtrCoef = mAtrCoef > 0 ? mAtrCoef : 1; }
    bool is_main_battle() const { return mBatSysID == BAT_KND_AUTO || mBatSysID == BAT_KND_MAIN; }
    const std::string& what_is_fought() const { return mBatTitle.empty() ? mBatDesc : mBatTitle; }
    const CopyBatCsv* get_copy_cfg() const;
};

inline QvBatArg create_challenge_arg() { return {.mbChall = true}; }

BattleStartArg create_bat_start_msg_arg(const QvBatArg& battle);
BattleOverArg create_bat_over_msg_arg(const QvBatArg& battle, const BattleTally& tally);

/// A battle that goes on where an earlier one ended begins some waves before that.
struct WaveStart {
    int32_t mLastIdx = 0;
    int32_t mStartIdx = 1;   // the first wave to load, from 1
    int32_t mStartWave = 0;  // so many count as fought
};
WaveStart cal_wave_inf(int32_t reached, std::optional<int32_t> back = {});
