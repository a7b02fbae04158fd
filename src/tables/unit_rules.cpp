#include <algorithm>
#include <cmath>

#include "base/game_text.h"
#include "tables/display_res.h"
#include "tables/game_text.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/skill.h"
#include "tables/status.h"
#include "tables/temple_kinds.h"
#include "tables/unit.h"

std::string race_icon(int32_t race) {
    const bool known = race >= URACE_SAVAGE && race <= URACE_8;
    return "icons/icnrace/race" + std::to_string(known ? race : 0) + ".png";
}

int32_t JXUnitDT::get_temple_star_kind() const {
    switch (mUnitKind) {
        case OBJT_LEAD: return TEMPLE_STAR_LEAD;
        case OBJT_YJUN: return TEMPLE_STAR_ARMY;
        case OBJT_TOWER: return TEMPLE_STAR_CASTLE;
        case OBJT_ARCHER: return TEMPLE_STAR_ARCHER;
        case OBJT_BUILD: return TEMPLE_STAR_BUILD;
        default: return 0;
    }
}

const TxtCsvItm& JXUnitDT::get_unit_txt_inf() const { return get_text_of(mUnitTxt); }
const std::string& JXUnitDT::get_unit_name() const { return get_unit_txt_inf().mName; }
const std::string& JXUnitDT::get_unit_desc() const { return get_unit_txt_inf().mDesc; }
const std::string& JXUnitDT::get_unit_title() const { return get_unit_txt_inf().mPro1; }
const std::string& JXUnitDT::get_unit_desc_ex() const { return get_unit_txt_inf().mPro2; }

std::string JXUnitDT::get_near_far_text() const {
    return is_near_fight() ? get_game_text(85000005, "近战") : get_game_text(85000006, "远战");
}

std::string JXUnitDT::get_job_text() const {
    switch (mUnitJob) {
        case JOBT_ZSHI: return get_game_text(85000001, "职业名");
        case JOBT_SHOU: return get_game_text(85000004, "职业名");
        case JOBT_FASHI: return get_game_text(85000002, "职业名");
        case JOBT_FUZHU: return get_game_text(85000003, "职业名");
        default: return get_game_text(23000088, "未知");
    }
}

const JXRWuCsv* JXUnitDT::get_unit_res() const { return get_rwu_cfg(mUnitResID); }

std::string JXUnitDT::get_race_res() const { return race_icon(mUnitRace); }

std::string JXUnitDT::get_esp_res() const {
    if (mUnitKind == OBJT_LEAD) return race_icon(URACE_7);
    return race_icon(mUnitKind == OBJT_YJUN ? URACE_8 : URACE_NONE);
}

std::vector<int32_t> JXUnitDT::get_unit_skills() const {
    std::vector<int32_t> skills;
    if (mAtkSkl > 0) skills.push_back(mAtkSkl);
    skills.insert(skills.end(), mSkill.begin(), mSkill.end());
    return skills;
}

const SkillCsv* JXUnitDT::get_pvp_skl1_cfg(int32_t unit_level) const {
    return get_skill_cfg_data(get_pvp_skl_id1(), std::max(unit_level, 1));
}

SkeletonName JXUnitDT::get_light_effect(int32_t aura_level) const {
    const SkillLevels& levels = get_skill_of(get_lead_light_id());
    const auto level = levels.find(aura_level);
    const AuraCsv* aura = level == levels.end() ? nullptr : get_aura_of(level->second.mActionPara);
    return aura ? aura->getEffectInfo() : SkeletonName();
}

int32_t JXUnitDT::get_td_skl_id1() const {
    const int32_t skill = slot(mTdSkls, 1);
    return skill > 0 ? skill : get_pve_skl_id1();
}

const SkillCsv* JXUnitDT::get_td_skl_cfg(int32_t unit_level) const {
    return get_skill_cfg_data(get_td_skl_id1(), std::max(unit_level, 1));
}

const SkillCsv* JXUnitDT::get_td_level_skl(int32_t unit_level) const {
    for (const int32_t skill : mTdSkls) {
        if (const SkillCsv* level = find_this_level_skill(unit_level, get_skill_of(skill))) return level;
    }
    return nullptr;
}

int64_t JXUnitDT::hero_attribute(const BaseAttribute& attribute, int32_t level, int32_t grade) const {
    return mUnitKind == OBJT_HERO ? cal_hero_base_atr(attribute.base, level, grade, mCompType) : 0;
}

int64_t cal_hero_base_atr(double base, int32_t level, int32_t grade, int32_t grade_group) {
    const HeroGrade* row = get_grade_of(grade, grade_group);
    const double factor = row ? row->mGradeAttr : 1;
    const double floor_value = row ? row->mAtrAdd : 0;
    const double value = std::floor(base * (get_hero_level_atr(level) * factor + floor_value) + 0.5);
    return std::abs(value) < 9e18 ? static_cast<int64_t>(value) : 0;
}

EffectiveLevel get_hero_unit_userLv(int32_t unit, int32_t level) {
    const JXUnitDT* row = get_unit_data(unit);
    if (!row || row->is_legend_hero()) return {level, false};
    const HeroGrade* top = get_grade_of(row->mMaxGrade, row->get_unit_grade_type());
    if (!top || level < top->mMaxLv) return {level, false};
    return {top->mMaxLv, true};
}
