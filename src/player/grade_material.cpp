#include "player/grade_material.h"

#include <array>

#include "player/battle_bag.h"
#include "player/spare_hero.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

namespace {

bool is_material(const QvBagHERO& hero) { return hero.is_unit_kind(OBJT_HERO) && hero.get_unit_race() != URACE_NONE; }

/// A void hero rises with his partner.
bool rises_by_material(const QvBagHERO& hero) {
    return hero.mbSelf && hero.get_unit_race() != URACE_NONE && has_next_grade(hero);
}

}  // namespace

bool has_next_grade(const QvBagHERO& hero) {
    const JXUnitDT* unit = hero.get_hero_cfg();
    return unit && hero.mColor < unit->mMaxGrade && can_up_grade(hero.mColor, unit->get_unit_grade_type());
}

GradeMaterial::GradeMaterial() {
    for (const auto& [id, hero] : get_battle_bag().mHeros) {
        if (!is_material(hero) || !is_spare_hero(id)) continue;
        ++same_unit_[{hero.mCfgID, hero.mColor}];
        ++same_race_[{hero.get_unit_race(), hero.mColor}];
        ++any_[{0, hero.mColor}];
    }
}

bool GradeMaterial::suffices_for(const QvBagHERO& hero) const {
    if (!rises_by_material(hero)) return false;
    const auto& needs = hero.get_hero_grade_cfg()->getNeedHeros();
    // A spare one is himself among those who were counted.
    const QvBagHERO* itself = is_spare_hero(hero.mDbID) ? get_battle_bag().get_bag_hero(hero.mDbID) : nullptr;
    const std::array counted = {&same_unit_, &same_race_, &any_};
    const std::array alike = {hero.mCfgID, hero.get_unit_race(), 0};
    // Whoever is good for one need is good for the later ones of his grade too, but he can be given only once.
    std::map<int32_t, int32_t> wanted;  // by grade
    for (size_t i = 0; i < needs.size(); ++i) {
        const int32_t grade = needs[i].mColor;
        if (grade == 0) continue;
        const auto found = counted[i]->find({alike[i], grade});
        const int32_t held = found == counted[i]->end() ? 0 : found->second;
        wanted[grade] += needs[i].mNeedNum;
        if (held - (itself && itself->mColor == grade ? 1 : 0) < wanted[grade]) return false;
    }
    return true;
}

bool QvBagHERO::getCanGradeUp() const { return rises_by_material(*this) && GradeMaterial().suffices_for(*this); }
