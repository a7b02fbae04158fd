#include "hero/reds.h"

#include <algorithm>

#include "common/hub/red_dot.h"
#include "common/hub/red_rule.h"
#include "hero/altar/model.h"
#include "hero/bonds/bond_rules.h"
#include "hero/collection/milestones.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/handbook.h"
#include "tables/hero/ids.h"

namespace {

RedKeys all_heroes() {
    RedKeys heroes;
    for (const QvBagHERO* hero : get_battle_bag().get_units_by_kind(OBJT_HERO)) heroes.push_back(hero->mDbID);
    return heroes;
}

/// Only those whom the player raises call for him: who is behind the temple's level stays dark, and so do all while
/// nobody has risen yet.
bool is_left_behind(int64_t id) {
    const QvBagHERO* hero = get_battle_bag().get_bag_hero(id);
    const int32_t temple = get_battle_bag().getVahaHeroLv();
    return hero && (hero->get_hero_UseLv() < temple || (hero->get_hero_UseLv() == 1 && temple == 1));
}

bool calls_for_grade(int64_t id) {
    const QvBagHERO* hero = get_battle_bag().get_bag_hero(id);
    return hero && hero->starTipSt.value_or(altar_model().has_spare_material(id));
}

RedKeys kinds_met() {
    RedKeys kinds;
    for (const auto& [unit, record] : getHerosRecord()) kinds.push_back(unit);
    return kinds;
}

bool milestone_waits() {
    return std::ranges::any_of(getTuJianPointData(),
                               [](const PointCsv* one) { return milestone_state(*one) == Milestone::Reached; });
}

RedKeys all_bonds() {
    const std::vector<int32_t> bonds = getFetterList();
    return {bonds.begin(), bonds.end()};
}

}  // namespace

void add_hero_reds() {
    add_red_rule({.id = RID_HERO_50103,
                  .keys = all_heroes,
                  .locked = is_left_behind,
                  .built = RedBuilt::OnInit,
                  .init_system = SID_HEROBAG});
    add_red_rule({.id = RID_HERO_50106, .keys_of = RID_HERO_50103});
    add_red_rule({.id = RID_HERO_50107, .keys_of = RID_HERO_50103, .lit = calls_for_grade});
    hold_for_reds(
        events().on(STAR_TIP_SET, [](const int64_t& hero) { setRedDotStateEx(RID_HERO_50107, false, hero); }));

    add_red_rule({.id = RID_HERO_50104, .keys = kinds_met, .built = RedBuilt::OnRefresh});
    add_red_rule({.id = RID_HERO_50130, .keys_of = RID_HERO_50104, .lit = [](int64_t unit) {
                      return getHeroAwardState(static_cast<int32_t>(unit)) == 0;
                  }});
    add_red_rule({.id = RID_HERO_50105, .lit = milestone_waits, .built = RedBuilt::OnRefresh});

    add_red_rule({.id = RID_QYST_308003, .keys = all_bonds, .lit = [](int64_t bond) {
                      return can_raise_bond(static_cast<int32_t>(bond));
                  }});

    // Material and members come and go with the heroes; a bond's price is spent elsewhere too.
    refresh_reds_on(HERO_NUM_UPDATE, {RID_HERO_50103, RID_HERO_50107, RID_QYST_308003});
    refresh_reds_on(HERO_DATA_EVENT, {RID_HERO_50107});  // whoever gets a duty or a lock is no material
    refresh_reds_on(BAG_UPDATE, {RID_QYST_308003});
    refresh_reds_on(HERO_ALTAR_INIT, {RID_QYST_308003});
}
