#include "tables/unit.h"

#include "base/text.h"
#include "tables/screen_height.h"

BaseAttribute::BaseAttribute(std::string_view cell) {
    const auto pieces = string_split(cell, '|');
    if (pieces.empty()) return;
    base = to_number(pieces[0]).value_or(0);
    growth.assign(pieces.begin() + 1, pieces.end());
}

void JXUnitDT::read(const CsvRow& row) {
    idx = row.index();
    mUnitID = row.integer("UnitID");
    mPvELck = row.integer("UnitPvE") > 0;
    mUnitResID = row.integer("UnitResID");
    mUnitIcon = row.text("UnitIco", "0");
    mMaxGrade = row.integer("MaxGrade");
    mForceP = row.real("ForceP", 1);
    mCompType = row.integer("CompType", 1);
    mUnitTxt = row.integer("TxtID");
    mActiveItemID = row.integer("ActiveItemID");
    mActiveItemNum = row.integer("ActiveItemNum");
    mUnitMove = row.integer("UnitMove");
    mUnitQua = row.integer("UnitQua");
    mUnitKind = row.integer("UnitKind");
    mbUnitBoss = row.flag("UnitBoss");
    mUnitRace = row.integer("UnitRace");
    mUnitRs = row.integer("UnitRs");
    mUnitJob = row.integer("UnitJob");
    mDmgKind = row.integer("DmgKind");
    mUnitAD = row.integer("UnitAD");
    mUnitDam = row.integer("UnitDam");
    mUnitAI = row.integer("UnitAI");
    mUSpeedTM = row.real("UnitSpeed");

    mHPBase = BaseAttribute(row.text("HPBase"));
    mDFBase = BaseAttribute(row.text("DFBase"));
    mABBase = BaseAttribute(row.text("ABBase"));
    mAttBase = BaseAttribute(row.text("AttBase"));
    mMRBase = BaseAttribute(row.text("MRBase"));

    mAttDisBase = row.integer("AttDisBase");
    mPkAtkDis = row.integer("PvPAttDisBase");
    if (mPkAtkDis < 1) mPkAtkDis = mAttDisBase;
    mAttRngBase = row.integer("AttRngBase");
    mAttNum = row.integer("AttNum");
    mAttSpeed = row.real("AttSpeed");
    mCrtBase = row.integer("CrtBase");
    mResMPTime = row.integer("ResMPTime");
    mResMPAtt = row.integer("ResMPAtt");
    mResMPSkill = row.integer("ResMPSkill");
    mResMPInj = row.integer("ResMPInj");
    mResMPKill = row.integer("ResMPKill");

    mAtkSkl = row.integer("ComAttack");
    mSkill = row.numbered("Skill", 6);
    mPvPSkl = row.numbered("SklP", 6);
    mTdSkls = row.numbered("SklTD", 6);
    mTdComSkl = row.integer("AttackTD");
    mTdUpCfg = row.integer("TDup");
    mReward = row.integer("Reward");
    mRevive = row.real("Revive");
    mLiveTake = row.integer("LivesTaken");
    mbGather = row.flag("Assemble");

    mUnitSpeed = speed_across(usable_height());
    if (mAttSpeed > 0) mfAtkCD = 1 / mAttSpeed;
}

namespace {

/// The units that only tower defence knows.
struct TowerDefenceUnits : Table<JXUnitDT> {};

TowerDefenceUnits& td_units() { return session().get<TowerDefenceUnits>(); }

}  // namespace

void load_unit_data() {
    table_of<JXUnitDT>().load();
    td_units().clear();
}

void load_unit_td_data() { td_units().load("tables/cfgPVE/tower/Config_T_Unit.csv"); }

const JXUnitDT* get_unit_data(int32_t unit) {
    const JXUnitDT* found = table_of<JXUnitDT>().find(unit);
    return found ? found : td_units().find(unit);
}

const JXUnitDT* get_td_unit_data(int32_t unit) {
    const JXUnitDT* found = td_units().find(unit);
    return found ? found : table_of<JXUnitDT>().find(unit);
}

const std::vector<const JXUnitDT*>& get_unit_kind_data(int32_t kind) { return table_of<JXUnitDT>().group(kind); }
