#include "hero/details/level_rules.h"

#include <algorithm>

#include "player/battle_bag.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/unit.h"

LevelBlock level_block_of(const QvBagHERO& hero) {
    const BatOBJBag& bag = get_battle_bag();
    if (hero.mUseLvOrigin == O_LINK) return LevelBlock::SoulLink;
    if (bag.mVahaState > 0) return LevelBlock::TempleLeads;
    if (bag.isValhallaHeroId(hero.mDbID)) return LevelBlock::TempleLends;
    if (const auto [cap, next] = get_hero_max_vha_lv(); hero.mHeroLv >= cap && next > 0)
        return LevelBlock::PriestsBehind;
    const HeroGrade *grade = get_grade_of(hero.mColor), *highest = get_grade_of(HGID_15);
    if (!grade) return LevelBlock::UnknownGrade;
    if (highest && hero.mHeroLv >= highest->mMaxLv) return LevelBlock::TopLevel;
    if (hero.mHeroLv < grade->mMaxLv) return LevelBlock::None;
    return has_next_grade(hero) ? LevelBlock::GradeCap : LevelBlock::LastGrade;
}

int32_t next_level_target(const QvBagHERO& hero) {
    constexpr int32_t kMostAtOnce = 5;
    const int32_t level = hero.mHeroLv;
    int32_t last = std::min(get_next_need_cost3_lv(level), level + kMostAtOnce);
    if (const HeroGrade* grade = get_grade_of(hero.mColor)) last = std::min(last, grade->mMaxLv);
    if (const auto [cap, next] = get_hero_max_vha_lv(); next > 0) last = std::min(last, cap);
    return get_can_up_lv(level, std::max(last, level + 1));
}

SkillGain getSkillUpState(const QvBagHERO& hero, int32_t level) {
    for (const QvPanelSkl& skill : hero.GetPvESkillData()) {
        const SkillUp up = get_skill_up_state(skill.mId, level);
        if (up.state != SKILL_NO) return {up.state, up.level, skill.mId};
    }
    return {};
}

bool can_awaken(const QvBagHERO& hero) { return is_max_grade(hero.mColor); }

HeroPageTag page_for(const QvBagHERO& hero, HeroPageTag wanted) {
    if (wanted != Page_Skill && wanted != Page_JueXinG) return wanted;
    return can_awaken(hero) ? Page_JueXinG : has_next_grade(hero) ? Page_Skill : Page_LevelUp;
}

bool can_be_reset(const QvBagHERO& hero) {
    return hero.mHeroLv > 1 && hero.mUseLvOrigin != O_LINK && !get_battle_bag().isValhallaHeroId(hero.mDbID);
}
