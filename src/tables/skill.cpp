#include "tables/skill.h"

#include <unordered_map>

#include "base/text.h"
#include "tables/cell_places.h"
#include "tables/game_text.h"
#include "tables/load_table.h"

namespace {

struct Skills {
    std::unordered_map<int32_t, SkillLevels> levels;
};

void read_skill_file(Skills& skills, std::string_view file) {
    JexCsvUtil csv;
    const int rows = csv.LoadCsvTable(file);
    for (int i = 0; i < rows; ++i) {
        SkillCsv level;
        level.read(csv.row(i));
        skills.levels[level.mSkillID][level.mSkillLv] = std::move(level);
    }
}

/// The last or the first level, before any gap, that the test accepts.
template <class Test>
const SkillCsv* highest(const SkillLevels& levels, Test accepts) {
    const SkillCsv* best = nullptr;
    for (auto level = levels.find(1); level != levels.end(); level = levels.find(level->first + 1)) {
        if (accepts(level->second)) best = &level->second;
    }
    return best;
}

template <class Test>
const SkillCsv* lowest(const SkillLevels& levels, Test accepts) {
    for (auto level = levels.find(1); level != levels.end(); level = levels.find(level->first + 1)) {
        if (accepts(level->second)) return &level->second;
    }
    return nullptr;
}

}  // namespace

void SkillCsv::read(const CsvRow& row) {
    mSkillID = row.integer("SkillID");
    mUnitLv = row.integer("UnitLv");
    mSkillLv = row.integer("SkillLv");
    mActionPara = row.integer("ActionPara");
    mSfxShow = row.integer("sfx");
    mTextID = row.integer("TextID");
    mSkillName = row.text("SkillName");
    mSkillDes = row.text("SkillDes");
    mSkillIco = row.text("SkillIco");
    mExeAtt1Str = row.text("ExeAtt1");
    take_texts(mTextID, mSkillName, mSkillDes);
}

const TxtCsvItm& SkillCsv::get_skill_texts() const { return get_text_of(mTextID); }
const std::string& SkillCsv::get_skill_name() const { return get_skill_texts().mName; }
const std::string& SkillCsv::get_skill_desc() const { return get_skill_texts().mDesc; }
std::string SkillCsv::get_skl_icon() const { return "icons/icnskill/" + std::to_string(mSkillID) + ".png"; }

void load_skill_csv() {
    Skills fresh;
    read_skill_file(fresh, "tables/Config_Skill.csv");
    read_skill_file(fresh, "tables/cfgPVE/tower/Config_T_Skill.csv");
    reloadable<Skills>().replace(std::move(fresh));
}

const SkillLevels& get_skill_of(int32_t skill) { return entry_or_empty(reloadable<Skills>()->levels, skill); }

const SkillLevels* get_skill_dt(int32_t skill) {
    const SkillLevels& levels = get_skill_of(skill);
    return skill > 0 && !levels.empty() ? &levels : nullptr;
}

const SkillCsv* find_skill_by_level(int32_t unit_level, const SkillLevels& levels) {
    return highest(levels, [&](const SkillCsv& level) { return level.mUnitLv <= unit_level; });
}

const SkillCsv* find_this_level_skill(int32_t unit_level, const SkillLevels& levels) {
    return highest(levels, [&](const SkillCsv& level) { return level.mUnitLv == unit_level; });
}

const SkillCsv* get_skill_cfg_data(int32_t skill, int32_t unit_level) {
    return find_skill_by_level(unit_level, get_skill_of(skill));
}

const SkillCsv* get_skill_cfg_data2(int32_t skill, int32_t skill_level) {
    return lowest(get_skill_of(skill), [&](const SkillCsv& level) { return level.mSkillLv == skill_level; });
}

std::string get_skill_icon(int32_t skill) {
    const SkillLevels& levels = get_skill_of(skill);
    const auto first = levels.find(1);
    return first == levels.end() ? "" : first->second.get_skl_icon();
}

SkillUp get_skill_up_state(int32_t skill, int32_t unit_level) {
    const SkillCsv* gained =
        lowest(get_skill_of(skill), [&](const SkillCsv& level) { return level.mUnitLv == unit_level; });
    if (!gained) return {};
    return {gained->mSkillLv == 1 ? SKILL_UNLOCK : SKILL_UP, gained->mSkillLv};
}

void TriggerCsv::read(const CsvRow& row) {
    mTriID = row.integer("TriggerID");
    mTriggerSkill = row.integer("TriggerSkill");
    const std::string flags = row.text("SkillFlagId");
    for (const std::string_view entry : string_split(flags, '|')) {
        const auto numbers = numbers_in_place(entry, ',');
        const SkillTag tag{.tagId = integer_at(numbers, 1), .descId = integer_at(numbers, 0)};
        if (tag.tagId > 0) skillTags.push_back(tag);
    }
}

const TriggerCsv* get_trigger_data(int32_t trigger) { return table_of<TriggerCsv>().find(trigger); }

int32_t get_trigger_skillId(int32_t trigger) {
    const TriggerCsv* row = get_trigger_data(trigger);
    return row ? row->mTriggerSkill : 0;
}

const std::vector<SkillTag>& get_trigger_skillTag(int32_t trigger) {
    static const std::vector<SkillTag> none;
    const TriggerCsv* row = get_trigger_data(trigger);
    return row ? row->skillTags : none;
}

template void load_table<TriggerCsv>();
