#pragma once

#include <map>
#include <string>
#include <vector>

#include "tables/table.h"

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
    std::string get_skl_icon() const;
};

/// A skill's levels, by level.
using SkillLevels = std::map<int32_t, SkillCsv>;

/// Loads the main skills, then those of tower defence over them.
void load_skill_csv();

const SkillLevels& get_skill_of(int32_t skill);  // empty for an unknown skill

/// The highest level of a skill that a unit of this level has, or none. Levels after a gap don't count.
const SkillCsv* get_skill_cfg_data(int32_t skill, int32_t unit_level);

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
    int32_t key() const { return mTriID; }
    void read(const CsvRow& row);
};

int32_t get_trigger_skillId(int32_t trigger);  // 0 for an unknown one
const TriggerCsv* get_trigger_data(int32_t trigger);
