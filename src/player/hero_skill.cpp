// The skills that hero panels show.

#include "player/bag_hero.h"
#include "tables/display_res.h"
#include "tables/skill.h"
#include "tables/unit.h"

namespace {

constexpr size_t kShown = 4;

std::vector<QvPanelSkl> panel_skills(const QvBagHERO& hero, const std::vector<int32_t>& triggers, bool pvp) {
    std::vector<QvPanelSkl> skills;
    for (size_t i = 0; i < std::min(triggers.size(), kShown); ++i) {
        skills.push_back({.mId = triggers[i], .mbPvP = pvp, .mHeroDT = hero.get_db_id()});
    }
    ref_hero_skill_state(hero.get_base_level(), skills);
    return skills;
}

}  // namespace

void ref_hero_skill_state(int32_t level, std::vector<QvPanelSkl>& skills) {
    for (QvPanelSkl& skill : skills) {
        for (const auto& [skill_level, row] : get_skill_of(skill.mId)) {
            if (skill_level == 1) skill.mNext = row.mUnitLv;
            if (row.mUnitLv > level) continue;
            skill.mLv = skill_level;
            skill.mState = SKILL_NORMAL;
        }
    }
}

std::vector<QvPanelSkl> QvBagHERO::GetPvESkillData() const {
    const JXUnitDT* unit = get_hero_cfg();
    return unit ? panel_skills(*this, unit->mSkill, false) : std::vector<QvPanelSkl>{};
}

std::vector<QvPanelSkl> QvBagHERO::GetPvPSkillData() const {
    const JXUnitDT* unit = get_hero_cfg();
    return unit ? panel_skills(*this, unit->mPvPSkl, true) : std::vector<QvPanelSkl>{};
}

std::vector<QvPanelSkl> QvBagHERO::get_panel_show_skills() const {
    std::vector<QvPanelSkl> skills = GetPvESkillData();
    if (skills.size() > kShown - 1) skills.resize(kShown - 1);
    if (const auto against_players = GetPvPSkillData(); !against_players.empty()) skills.push_back(against_players[0]);
    return skills;
}

std::vector<int32_t> QvBagHERO::make_show_sfx() const {
    std::vector<int32_t> sounds;
    for (const QvPanelSkl& skill : get_panel_show_skills()) {
        const SkillCsv* row = get_skill_cfg_data(skill.mId, skill.mLv);
        if (!row || row->mSfxShow <= 0) continue;
        sounds.push_back(row->mSfxShow);
        break;
    }
    const JXUnitDT* unit = get_hero_cfg();
    if (const JXRWuCsv* looks = unit ? unit->get_unit_res() : nullptr) sounds.push_back(looks->get_show_sfx());
    return sounds;
}
