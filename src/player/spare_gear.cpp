#include "player/spare_gear.h"

#include <algorithm>

#include "player/battle_bag.h"
#include "tables/item.h"
#include "tables/reloadable.h"

std::map<int32_t, int64_t> gear_for_the_team() {
    const BatOBJBag& bag = get_battle_bag();
    std::map<int32_t, int64_t> wanted;
    for (const QvBagHERO* hero : bag.heroes_on_wall()) {
        for (int32_t slot = 1; slot <= EPOS_COMNUM; ++slot) {
            std::vector<QvBagEQUIP> left = bag.get_equip_by_hero(slot, hero->mDbID, true);
            std::erase_if(left, [&](const QvBagEQUIP& piece) { return piece.mCount <= wanted[piece.mCfgID]; });
            const auto best = std::ranges::min_element(left, [hero](const QvBagEQUIP& a, const QvBagEQUIP& b) {
                return sort_equip_for_use(a, b, hero->mCfgID);
            });
            if (best != left.end() && best->betters(*hero)) ++wanted[best->mCfgID];
        }
    }
    return wanted;
}

int64_t spare_strength_points() {
    const std::map<int32_t, int64_t> wanted = gear_for_the_team();
    int64_t points = 0;
    for (const QvBagITEM* material : get_battle_bag().get_strength_material()) {
        const JXItemCsv* row = material->get_item_cfg();
        if (row) points += row->mItemHeight[0] * (material->mCount - entry_or_empty(wanted, material->mCfgID));
    }
    return points;
}
