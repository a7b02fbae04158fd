#include "hero/preview.h"

#include <cmath>

#include "player/bag_hero.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

namespace {

struct Growth {
    int32_t level, grade;
};

AttributeChanges grown_between(const QvBagHERO& hero, Growth from, Growth to) {
    const JXUnitDT* unit = hero.get_hero_cfg();
    if (!unit) return {{{PROP_MaxHP}, {PROP_Attack}, {PROP_Armor}}};
    return {{{PROP_MaxHP, unit->count_hero_hp(from.level, from.grade), unit->count_hero_hp(to.level, to.grade)},
             {PROP_Attack, unit->count_hero_atk(from.level, from.grade), unit->count_hero_atk(to.level, to.grade)},
             {PROP_Armor, unit->count_hero_df(from.level, from.grade), unit->count_hero_df(to.level, to.grade)}}};
}

int64_t power_standing(QvBagHERO copy, HeroStanding standing) {
    copy.mHeroLv = standing.mHeroLv, copy.mColor = standing.mColor, copy.mHeroUseLv = standing.mHeroUseLv;
    return static_cast<int64_t>(std::ceil(copy.mbSelf ? copy.get_unit_power() : copy.growth_power()));
}

int64_t level_cap_of(int32_t grade) {
    const HeroGrade* row = get_grade_of(grade);
    return row ? row->mMaxLv : 0;
}

HeroChanges five_rows(const QvBagHERO& hero, HeroStanding from, HeroStanding to, const AttributeChanges& attributes) {
    return {{{kPowerRow, power_standing(hero, from), power_standing(hero, to)},
             {kLevelCapRow, level_cap_of(from.mColor), level_cap_of(to.mColor)},
             attributes[0],
             attributes[1],
             attributes[2]}};
}

/// The hero so many steps further; fewer than none lead back.
HeroStanding after_steps(const QvBagHERO& hero, HeroStep step, int32_t steps) {
    const int32_t levels = step == UP_LEVEL ? steps : 0;
    return {hero.mHeroLv + levels, hero.mColor + (step == UP_GRADE ? steps : 0), hero.mHeroUseLv + levels};
}

}  // namespace

AttributeChanges getBaseAttrChange(const QvBagHERO& hero, HeroStep step, bool isUp, int32_t upNum) {
    const HeroStanding from = after_steps(hero, step, isUp ? -upNum : 0),
                       to = after_steps(hero, step, isUp ? 0 : upNum);
    return grown_between(hero, {from.mHeroLv, from.mColor}, {to.mHeroLv, to.mColor});
}

HeroChanges getUpTipAttrShow(const QvBagHERO& hero, HeroStep step, bool isUp) {
    return five_rows(hero, after_steps(hero, step, isUp ? -1 : 0), after_steps(hero, step, isUp ? 0 : 1),
                     getBaseAttrChange(hero, step, isUp));
}

AttributeChanges getConnBaseAttr(const QvBagHERO& hero, HeroStanding connData, std::optional<HeroStanding> perData) {
    const HeroStanding from = perData.value_or(after_steps(hero, UP_CONN, 0));
    return grown_between(hero, {from.mHeroUseLv, from.mColor}, {connData.mHeroLv, connData.mColor});
}

HeroChanges getConnTipAttrShow(const QvBagHERO& hero, HeroStanding connData, std::optional<HeroStanding> perData) {
    return five_rows(hero, perData.value_or(after_steps(hero, UP_CONN, 0)),
                     {connData.mHeroLv, connData.mColor, connData.mHeroLv}, getConnBaseAttr(hero, connData, perData));
}
