#include "player/spare_gear.h"

#include <algorithm>
#include <set>

#include "player/battle_bag.h"
#include "tables/item.h"
#include "tables/reloadable.h"

namespace {

/// The piece that would make him strongest; 0 where none makes him stronger than he is.
int32_t best_for(const QvBagHERO& hero, const std::vector<QvBagEQUIP>& pieces) {
    const auto worth = [&hero](const QvBagEQUIP& piece) { return piece.worth_to(hero); };
    const auto best = std::ranges::max_element(pieces, {}, worth);
    return best != pieces.end() && best->betters(hero) ? best->mCfgID : 0;
}

}  // namespace

std::map<int32_t, int64_t> gear_for_the_team() {
    const BatOBJBag& bag = get_battle_bag();
    std::map<int32_t, int64_t> wanted;
    for (const QvBagHERO* hero : bag.heroes_on_wall()) {
        for (int32_t slot = 1; slot <= EPOS_COMNUM; ++slot) {
            std::vector<QvBagEQUIP> left = bag.get_equip_by_hero(slot, hero->mDbID, true);
            std::erase_if(
                left, [&](const QvBagEQUIP& piece) { return piece.mCount <= entry_or_empty(wanted, piece.mCfgID); });
            const int32_t once_grown = best_for(*hero, left);
            std::erase_if(left, [hero](const QvBagEQUIP& piece) { return !piece.can_equip_to(hero->mDbID); });
            for (const int32_t piece : std::set{once_grown, best_for(*hero, left)}) {
                if (piece != 0) ++wanted[piece];
            }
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
