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

    // A hero may be good for several of the needs, but it can be given only once.
    std::array<int32_t, 3> good_for{};
    int32_t good = 0;
    for (const auto& [id, other] : get_battle_bag().mHeros) {
        const int32_t race = other.get_unit_race();
        if (id == mDbID || race == URACE_NONE || !other.is_unit_kind(OBJT_HERO)) continue;
        const std::array fits = {other.mCfgID == mCfgID, race == unit->mUnitRace, true};
        bool any = false;
        for (size_t i = 0; i < needs.size(); ++i) {
            if (needs[i].mNeedNum == 0 || needs[i].mColor != other.mColor || !fits[i]) continue;
            ++good_for[i];
            any = true;
        }
        good += any;
    }
    int32_t wanted = 0;
    for (size_t i = 0; i < needs.size(); ++i) {
        if (good_for[i] < needs[i].mNeedNum) return false;
        wanted += needs[i].mNeedNum;
    }
    return good >= wanted;
}
