#pragma once

#include <map>
#include <string>
#include <vector>

#include "tables/table.h"

struct TxtCsvItm;

/// One level of a skill.
struct SkillCsv {
    int32_t mSkillID = 0;
    int32_t mUnitLv = 0;  // the unit's level from which this one is there
    int32_t mSkillLv = 0;
    int32_t mActionPara = 0;  // for a leader's aura skill: the aura
    int32_t mSfxShow = 0;
    int32_t mTextID = 0;
    std::string mSkillName, mSkillDes;
    std::string mSkillIco;
    std::string mExeAtt1Str;  // what it does to its targets; read by battles only

    void read(const CsvRow& row);
    int32_t get_show_sfx() const { return mSfxShow; }
    const TxtCsvItm& get_skill_texts() const;
    const std::string& get_skill_name() const;
    const std::string& get_skill_desc() const;
    std::string get_skl_icon() const;
};

/// A skill's levels, by level. Every search ends at the first gap, so level 4 without a level 3 is out of reach.
using SkillLevels = std::map<int32_t, SkillCsv>;

/// Loads the main skills, then those of tower defence over them.
void load_skill_csv();

const SkillLevels& get_skill_of(int32_t skill);  // empty for an unknown skill,
const SkillLevels* get_skill_dt(int32_t skill);  // or none

/// The highest level of a skill that a unit of this level has, or none.
const SkillCsv* find_skill_by_level(int32_t unit_level, const SkillLevels& levels);
const SkillCsv* get_skill_cfg_data(int32_t skill, int32_t unit_level);
/// The level that a unit gains on reaching exactly this level of its own, or none.
const SkillCsv* find_this_level_skill(int32_t unit_level, const SkillLevels& levels);
/// A skill's level by its own number, or none.
const SkillCsv* get_skill_cfg_data2(int32_t skill, int32_t skill_level);

std::string get_skill_icon(int32_t skill);  // "" for an unknown skill

enum SkillUpState : int32_t { SKILL_NO = 0, SKILL_UNLOCK = 1, SKILL_UP = 2 };

/// What reaching a unit level does to a skill, and to which level it comes.
struct SkillUp {
    SkillUpState state = SKILL_NO;
    int32_t level = 0;
};
SkillUp get_skill_up_state(int32_t skill, int32_t unit_level);

enum SkillState : int32_t { SKILL_NONE = 0, SKILL_NORMAL = 1 };  // locked, unlocked

/// How a skill's icon is dressed in lists.
enum SkillIconStyle : int32_t {
    SKI_SHOW1 = 1,  // unlocked
    SKI_SHOW2 = 2,  // locked
    SKI_SHOW3 = 3,  // new
    SKI_SHOW4 = 4,  // gains a level
    SKI_SHOW5 = 5,  // basic
    SKI_SHOW6 = 6,  // of an artifact
};

/// A skill as a hero's panel shows it; the hero's own data fills in level and state.
struct QvPanelSkl {
    int32_t mId = 0;
    int32_t mLv = 1;
    int32_t mNext = 1;  // the unit level that unlocks it
    bool mbPvP = false;
    SkillState mState = SKILL_NONE;
    int64_t mHeroDT = 0;  // the hero whose skill it is, 0 where none is known
};
inline QvPanelSkl create_panel_skl_data(int32_t skill, bool pvp = false) { return {.mId = skill, .mbPvP = pvp}; }

struct SkillTag {
    int32_t tagId = 0;   // its picture
    int32_t descId = 0;  // the text with its name
};

/// What a slot of a unit names: the skill that it fires, with the marks shown beside it.
struct TriggerCsv {
    int32_t mTriID = 0;
    int32_t mTriggerSkill = 0;
    std::vector<SkillTag> skillTags;

    static constexpr std::string_view kFile = "tables/Config_Trigger.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mTriID; }
    void read(const CsvRow& row);
};

int32_t get_trigger_skillId(int32_t trigger);  // 0 for an unknown one
const TriggerCsv* get_trigger_data(int32_t trigger);
const std::vector<SkillTag>& get_trigger_skillTag(int32_t trigger);
