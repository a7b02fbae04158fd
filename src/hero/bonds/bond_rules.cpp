#include "hero/bonds/bond_rules.h"

#include <algorithm>

#include "player/battle_bag.h"
#include "player/bonds.h"
#include "tables/bond.h"

std::vector<int32_t> getFetterList() {
    std::vector<int32_t> kinds;
    for (const FetterCsv* first : get_All_kind_fetter()) kinds.push_back(first->mFettersKind);
    std::ranges::sort(kinds);
    for (const auto& [kind, level] : bonds().reached) {
        if (std::ranges::count(kinds, kind) == 0) kinds.push_back(kind);
    }
    return kinds;
}

int32_t members_held(const FetterCsv& level) {
    return static_cast<int32_t>(std::ranges::count_if(level.mHeroParts, [](const FetterCsv::Member& member) {
        return get_battle_bag().owns_hero(member.mCfgID, member.mColor);
    }));
}

BondStep bond_step(const FetterCsv& level) {
    if (members_held(level) < std::ssize(level.mHeroParts)) return BondStep::HERO_NO;
    const int64_t held = get_battle_bag().get_my_unique_item(level.costItem.mCfgID);
    return held < level.costItem.mCount ? BondStep::ITEM_NO : BondStep::YES;
}

bool can_raise_bond(int32_t bond) {
    const FetterCsv* next = next_bond_level(bond);
    return next && bond_step(*next) == BondStep::YES;
}
