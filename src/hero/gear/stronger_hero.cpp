#include "hero/gear/stronger_hero.h"

#include "hero/gear/rules.h"
#include "hero/guide_steps.h"
#include "player/battle_bag.h"

std::optional<EquipGuide> check_is_equip_guide() {
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    if (!team) return {};
    for (const auto& [place, member] : team->mHero) {
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(member.mDbID);
        for (int32_t slot = 1; hero && slot <= EPOS_COMNUM; ++slot) {
            const int32_t item = hero->get_hero_equip(slot)->mCfgID;
            if (item > 0 && QvBagEQUIP(item, item).isCanStrength()) return EquipGuide{hero->mDbID, slot};
        }
    }
    return {};
}

namespace {

/// The first hero on the wall for whom something better lies in the bag.
std::optional<EquipGuide> find_badly_dressed() {
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    if (!team) return {};
    for (const auto& [place, member] : team->mHero) {
        const AutoEquip choice = getAutoEquipDataByHeroId(member.mDbID);
        for (const auto* pieces : {&choice.put_on, &choice.replace}) {
            if (!pieces->empty()) return EquipGuide{member.mDbID, pieces->front().mPosType};
        }
    }
    return {};
}

}  // namespace

bool choose_stronger_hero() {
    const auto undressed = find_badly_dressed();
    const auto found = undressed ? undressed : check_is_equip_guide();
    if (found) guide_stronger_hero() = {found->hero, found->slot};
    return found.has_value();
}
