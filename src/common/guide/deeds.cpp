#include "common/guide/deeds.h"

#include "base/text.h"
#include "common/guide/chains.h"
#include "player/battle_bag.h"
#include "protocol/hero_change.h"

bool is_done_already(const GuideCsv& step) {
    const auto unit = static_cast<int32_t>(to_integer(step.mPara3).value_or(0));
    const BatOBJBag& bag = get_battle_bag();
    const QvBatTeam* wall = bag.get_main_bat_team();
    if (unit == 0 || step.mbWay || !bag.has_hero_of(unit)) return false;
    if (step.mMsgId == JexMsgHeroOPTBack::kId) return bag.get_hero_by_cfg(unit)->mHeroLv > 1;
    if (step.mWaitMsg) return true;  // it would have brought him
    if (!wall || !waits_for_screen(step)) return false;
    const auto place = static_cast<int32_t>(step.mParam);
    if (place == 0) return wall->has_same_unit(TEAM_TYPE_HERO, unit);
    const QvBagHERO* there = wall->get_team_hero(place, TEAM_TYPE_HERO);
    return there && there->mCfgID == unit;
}
