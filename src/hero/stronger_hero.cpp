#include "hero/stronger_hero.h"

#include <algorithm>
#include <vector>

#include "hero/altar/model.h"
#include "hero/details.h"
#include "hero/details/level_rules.h"
#include "hero/gear/rules.h"
#include "hero/guide_steps.h"
#include "player/battle_bag.h"
#include "player/spare_gear.h"

std::optional<EquipGuide> check_is_equip_guide() {
    const int64_t points = spare_strength_points();
    for (const QvBagHERO* hero : get_battle_bag().heroes_on_wall()) {
        for (int32_t slot = 1; slot <= EPOS_COMNUM; ++slot) {
            const int32_t item = hero->get_hero_equip(slot)->mCfgID;
            if (item > 0 && QvBagEQUIP(item, item).isCanStrength(points)) return EquipGuide{hero->mDbID, slot};
        }
    }
    return {};
}

namespace {

/// Something better lies in the bag for him.
std::optional<EquipGuide> find_badly_dressed() {
    for (const QvBagHERO* hero : get_battle_bag().heroes_on_wall()) {
        const AutoEquip choice = getAutoEquipDataByHeroId(hero->mDbID);
        for (const auto* pieces : {&choice.put_on, &choice.replace}) {
            if (!pieces->empty()) return EquipGuide{hero->mDbID, pieces->front().mPosType};
        }
    }
    return {};
}

bool can_rise(const QvBagHERO& hero) {
    return level_block_of(hero) == LevelBlock::None && next_level_target(hero) > hero.mHeroLv;
}

EquipGuide find_stronger_hero(GrowBy growth) {
    if (growth == GrowBy::Equipment) {
        const auto undressed = find_badly_dressed();
        return undressed ? *undressed : check_is_equip_guide().value_or(EquipGuide());
    }
    std::vector<const QvBagHERO*> heroes = get_battle_bag().heroes_on_wall();
    std::erase_if(heroes, [growth](const QvBagHERO* hero) {
        return growth == GrowBy::Level ? !can_rise(*hero) : !altar_model().has_spare_material(hero->mDbID);
    });
    const auto lowest = std::ranges::min_element(heroes, {}, &QvBagHERO::mHeroLv);
    return {lowest == heroes.end() ? 0 : (*lowest)->mDbID};
}

}  // namespace

std::function<void()> find_way_to_grow(GrowBy growth) {
    const EquipGuide found = find_stronger_hero(growth);
    if (found.hero == 0) return {};
    guide_stronger_hero() = {found.hero, found.slot};
    const HeroPageTag page = growth == GrowBy::Level       ? Page_LevelUp
                             : growth == GrowBy::Equipment ? Page_Equip
                                                           : Page_Skill;
    return [hero = found.hero, page] { createRoleDetailView(hero, {}, page); };
}
