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
            std::vector<QvBagEQUIP> better = bag.get_equip_by_hero(slot, hero->mDbID, true);
            std::erase_if(better, [&](const QvBagEQUIP& piece) {
                return piece.mCount <= wanted[piece.mCfgID] || !piece.betters(*hero);
            });
            if (better.empty()) continue;
            std::ranges::sort(better, std::greater{}, [hero](const auto& piece) { return piece.worth_to(*hero); });
            const auto now = std::ranges::find_if(
                better, [hero](const QvBagEQUIP& piece) { return piece.can_equip_to(hero->mDbID); });
            if (now != better.end()) ++wanted[now->mCfgID];
            if (now != better.begin()) ++wanted[better.front().mCfgID];  // once he has grown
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
