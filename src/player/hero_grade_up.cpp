// Whether the player has the heroes that a hero's next grade takes.

#include <array>

#include "player/battle_bag.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

bool QvBagHERO::getCanGradeUp() const {
    const JXUnitDT* unit = mbSelf ? get_hero_cfg() : nullptr;
    if (!unit || unit->mUnitRace == URACE_NONE || unit->mMaxGrade <= mColor || !can_up_grade(mColor, unit->mCompType))
        return false;
    const auto& needs = get_hero_grade_cfg()->getNeedHeros();

    std::array<int32_t, 3> good_for{};
    for (const auto& [id, other] : get_battle_bag().mHeros) {
        const int32_t race = other.get_unit_race();
        if (id == mDbID || race == URACE_NONE || !other.is_unit_kind(OBJT_HERO)) continue;
        const std::array fits = {other.mCfgID == mCfgID, race == unit->mUnitRace, true};
        for (size_t i = 0; i < needs.size(); ++i) good_for[i] += needs[i].mColor == other.mColor && fits[i];
    }
    // Whoever is good for one need is good for the later ones of his grade too, but he can be given only once.
    std::map<int32_t, int32_t> wanted;  // by grade
    for (size_t i = 0; i < needs.size(); ++i) {
        if (needs[i].mColor == 0) continue;
        if (good_for[i] < (wanted[needs[i].mColor] += needs[i].mNeedNum)) return false;
    }
    return true;
}
