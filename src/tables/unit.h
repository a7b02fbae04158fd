#pragma once

#include <string>
#include <vector>

#include "tables/property.h"
#include "tables/table.h"

/// A cell such as "1200|3|5": the base of an attribute, then parameters of its growth.
struct BaseAttribute {
    double base = 0;
    std::vector<std::string> growth;

    BaseAttribute() = default;
    explicit BaseAttribute(std::string_view cell);
};

/// Everything that can stand on a battlefield: heroes, leaders, monsters, armies, summoned units, castle and buildings.
struct JXUnitDT {
    int32_t mUnitID = 0;
    bool mPvELck = false;  // only ever an enemy, so in no collection
    int32_t mUnitResID = 0;
    std::string mUnitIcon;
    int32_t mMaxGrade = 0;
    double mForceP = 1;     // how much its attributes weigh in its combat power
    int32_t mCompType = 1;  // its group in the grade table
    int32_t mUnitTxt = 0;
    int32_t mActiveItemID = 0, mActiveItemNum = 0;
    int32_t mUnitMove = 0, mUnitQua = 0, mUnitKind = 0;
    bool mbUnitBoss = false;
    int32_t mUnitRace = 0, mUnitRs = 0;  // its race, and the one that it counters
    int32_t mUnitJob = 0;
    int32_t mDmgKind = 0, mUnitAD = 0, mUnitDam = 0, mUnitAI = 0;
    double mUSpeedTM = 0;  // seconds to cross the screen's height

    BaseAttribute mHPBase, mDFBase, mABBase, mAttBase, mMRBase;

    int32_t mPkAtkDis = 0, mAttDisBase = 0, mAttRngBase = 0, mAttNum = 0;
    double mAttSpeed = 0;  // attacks per second
    int32_t mCrtBase = 0;
    int32_t mResMPTime = 0, mResMPAtt = 0, mResMPSkill = 0, mResMPInj = 0, mResMPKill = 0;

    int32_t mAtkSkl = 0;           // the normal attack
    std::vector<int32_t> mSkill;   // triggers, by slot: on the main stage,
    std::vector<int32_t> mPvPSkl;  // against players,
    std::vector<int32_t> mTdSkls;  // in tower defence
    int32_t mTdComSkl = 0, mTdUpCfg = 0, mReward = 0;
    double mRevive = 0;
    int32_t mLiveTake = 0;
    bool mbGather = false;

    double mUnitSpeed = 0;  // design units per second
    double mfAtkCD = 1;     // seconds between two attacks
    int32_t idx = 0;        // row in its file, the last tie-break when heroes are sorted

    static constexpr std::string_view kFile = "tables/Config_Unit.csv";
    int32_t key() const { return mUnitID; }
    int32_t group() const { return mUnitKind; }
    bool listed() const { return !mPvELck; }
    void read(const CsvRow& row);
};

/// Loads the main units and drops those of tower defence, which therefore load second.
void load_unit_data();
void load_unit_td_data();

/// A unit of the main game, else of tower defence, else none; the second one asks the other way round.
const JXUnitDT* get_unit_data(int32_t unit);
const JXUnitDT* get_td_unit_data(int32_t unit);

/// All units of a kind that a player can have, in the order of the table.
const std::vector<const JXUnitDT*>& get_unit_kind_data(int32_t kind);
