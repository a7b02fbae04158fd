#pragma once

#include <map>
#include <string>
#include <vector>

#include "tables/battle_scene.h"
#include "tables/table.h"

/// One battle that the client can start: where it is fought, who comes, and who may take part.
struct CopyBatCsv {
    int32_t mCopyID = 0;
    int32_t mCpyGrp = 0;   // above 0: one of a group that main stages take in turn
    int32_t mBatKind = 0;  // a system id
    int32_t mCpyScn = 0;
    double mAtkLck = 5;  // seconds before the attack begins
    int32_t mWavMsgT = 0;
    double mCpyDiff = 1;  // of the waves
    int32_t mMonsterNum = 0;
    std::string mWaveFile, mShowFile;
    std::vector<int32_t> mRaceLmt, mJobLmt, mArmYLmt, mCentLmt, mBuildLmt;  // who may not take part
    int32_t mColorLmt = 0;                                                  // lowest grade of its heroes
    int32_t mEnemyCfg = 0;                                                  // the team of an enemy castle
    bool mbNoWavBar = false;
    bool mbPvPCopy = false;

    int32_t key() const { return mCopyID; }
    int32_t group() const { return mCpyGrp; }
    bool listed() const { return mCpyGrp > 0; }
    void read(const CsvRow& row);

    const ScnBatCsv* get_data_scene() const { return get_bat_scene_data(mCpyScn); }
    bool has_top_castle() const { return mEnemyCfg > 0; }
    bool has_wave_bar() const { return !mbNoWavBar; }
    bool cpy_is_pvp_mode() const { return mbPvPCopy; }
    std::string get_monster_wave(std::string_view folder = {}) const;  // "main/" for the campaign
    std::string get_show_wave(std::string_view folder = {}) const;
    bool is_lmt_race(int32_t race) const;
    bool is_lmt_job(int32_t job) const;
    bool is_lmt_QA(int32_t grade) const { return grade < mColorLmt; }
};

/// The main file, then the campaign's over it.
void load_battle_copy_data();
const CopyBatCsv* get_bat_copy_data(int32_t copy);
const std::vector<const CopyBatCsv*>& get_copy_group(int32_t group);

/// How much a main stage's enemies are scaled.
struct StageStrength {
    double mSupp = 0;    // how far the player's power is above (or below) the stage's, within limits
    double mCfgDif = 1;  // what the tables say
    double mRndDif = 1;  // both together: the factor of the enemies' attributes
};

/// A stretch of main stages.
struct MainBatCsv {
    int32_t mBatID = 0;                          // its first stage
    int32_t mCpy00 = 0, mCpy05 = 0, mCpy10 = 0;  // copies: of ordinary stages, of those ending in 5 and in 0
    bool mbCpy = true;                           // else they are groups of copies
    double mDiff = 1;                            // of the first stage
    double mPara = 1;                            // and how much more each further one has

    static constexpr std::string_view kFile = "tables/cfgPVE/Config_Battle.csv";
    int32_t key() const { return mBatID; }
    void read(const CsvRow& row);

    const CopyBatCsv* get_main_copy(int32_t stage) const;
    StageStrength get_prop_coef(int32_t stage, double player_power) const;
};

void load_main_battle_data();
const MainBatCsv* get_bat_main_data(int32_t stage);  // none for a negative stage
const MainBatCsv* get_bat_view_data();               // of the idle show

/// Energy with which a hero begins a main stage, so that early stages show its skill.
int64_t get_main_hero_help_prop(int32_t stage, int32_t unit);

double get_battle_day_diff(int32_t server_day);
void remove_battle_day_csv();

std::string get_help_tips(int32_t stage);  // what opens next

struct BatConfirm {
    int32_t stage = 0;
    std::string mTitle;
    std::string mImage = "A01Btns/button_3_2.png";

    static constexpr std::string_view kFile = "tables/cfgPVE/Config_BattleConfirm.csv";
    int32_t key() const { return stage; }
    void read(const CsvRow& row);
};
const BatConfirm* get_bat_confirm(int32_t stage);
