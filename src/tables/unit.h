#pragma once

#include <string>
#include <vector>

#include "tables/property.h"
#include "tables/skeleton_name.h"
#include "tables/table.h"

struct JXRWuCsv;
struct SkillCsv;
struct TxtCsvItm;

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

    double mUnitSpeed = 0;  // design units per second on this device's screen
    double mfAtkCD = 1;     // seconds between two attacks
    int32_t idx = 0;        // row in its file, the last tie-break when heroes are sorted

    static constexpr std::string_view kFile = "tables/Config_Unit.csv";
    int32_t key() const { return mUnitID; }
    int32_t group() const { return mUnitKind; }
    bool listed() const { return !mPvELck; }
    void read(const CsvRow& row);

    int32_t get_cfg_id() const { return mUnitID; }
    int32_t get_unit_kind() const { return mUnitKind; }
    int32_t get_unit_race() const { return mUnitRace; }
    bool is_kind_of(int32_t kind) const { return mUnitKind == kind; }
    int32_t get_unit_grade_type() const { return mCompType; }
    bool is_near_fight() const { return mUnitAD < DIS_FAR; }
    int32_t get_pk_atk_range() const { return mPkAtkDis; }
    double speed_across(double height) const { return mUSpeedTM > 0 ? height / mUSpeedTM : 0; }
    bool is_legend_hero() const { return mMaxGrade == OMAX_LEGEND; }
    int32_t get_temple_star_kind() const;  // the constellation that strengthens it, 0 for none
    bool show_esp_flag() const { return mUnitKind == OBJT_LEAD || mUnitKind == OBJT_YJUN; }

    const TxtCsvItm& get_unit_txt_inf() const;
    const std::string& get_unit_name() const;
    const std::string& get_unit_desc() const;
    const std::string& get_unit_title() const;
    const std::string& get_unit_desc_ex() const;
    std::string get_near_far_text() const;
    std::string get_job_text() const;

    const JXRWuCsv* get_unit_res() const;
    std::string get_unit_icon() const { return "icons/icnhero/" + mUnitIcon + ".png"; }
    std::string get_race_res() const;
    std::string get_job_res() const { return "icons/icnjob/zhiye0" + std::to_string(mUnitJob) + ".png"; }
    std::string get_esp_res() const;  // the second mark of leaders and armies

    // Skills are named by their triggers. An "id1" is the first slot's, 0 where there is none.
    std::vector<int32_t> get_unit_skills() const;  // the normal attack, then all slots
    const std::vector<int32_t>& get_unit_pve_skills() const { return mSkill; }
    int32_t get_pve_skl_id1() const { return slot(mSkill, 1); }
    int32_t get_pvp_skl_id1() const { return slot(mPvPSkl, 1); }
    const SkillCsv* get_pvp_skl1_cfg(int32_t unit_level = 1) const;
    int32_t get_build_skill_id() const { return mAtkSkl > 0 ? mAtkSkl : get_pve_skl_id1(); }
    int32_t get_lead_light_id() const { return slot(mSkill, 2); }  // a leader's aura
    SkeletonName get_light_effect(int32_t aura_level = 1) const;   // plays in a loop behind the leader
    int32_t get_td_skl_id1() const;
    const SkillCsv* get_td_skl_cfg(int32_t unit_level = 1) const;
    const SkillCsv* get_td_level_skl(int32_t unit_level) const;  // the skill that reaching this level brings

    // A hero's base attributes; 0 for everybody else
    int64_t count_hero_hp(int32_t level, int32_t grade) const { return hero_attribute(mHPBase, level, grade); }
    int64_t count_hero_atk(int32_t level, int32_t grade) const { return hero_attribute(mAttBase, level, grade); }
    int64_t count_hero_df(int32_t level, int32_t grade) const { return hero_attribute(mDFBase, level, grade); }
    int64_t count_hero_ArmorB(int32_t level, int32_t grade) const { return hero_attribute(mABBase, level, grade); }

private:
    static int32_t slot(const std::vector<int32_t>& slots, size_t number) {
        return number <= slots.size() ? slots[number - 1] : 0;
    }
    int64_t hero_attribute(const BaseAttribute& attribute, int32_t level, int32_t grade) const;
};

/// The small round picture of a race; an empty one for what is none.
std::string race_icon(int32_t race);

/// Loads the main units and drops those of tower defence, which therefore load second.
void load_unit_data();
void load_unit_td_data();

/// A unit of the main game, else of tower defence, else none; the second one asks the other way round.
const JXUnitDT* get_unit_data(int32_t unit);
const JXUnitDT* get_td_unit_data(int32_t unit);

/// All units of a kind that a player can have, in the order of the table.
const std::vector<const JXUnitDT*>& get_unit_kind_data(int32_t kind);

/// What a base value has grown to at a level and a grade.
int64_t cal_hero_base_atr(double base, int32_t level, int32_t grade, int32_t grade_group = 1);

/// The level that counts for a hero's skills and attributes: its own, but no more than its highest grade allows.
struct EffectiveLevel {
    int32_t level = 1;
    bool capped = false;
};
EffectiveLevel get_hero_unit_userLv(int32_t unit, int32_t level);
