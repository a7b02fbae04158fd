#include "battle/sim/growth.h"

#include "tables/item.h"
#include "tables/unit.h"

void grow_hero(BattleAttributes& base, int32_t unit, int32_t level, int32_t grade) {
    const JXUnitDT* row = get_unit_data(unit);
    if (!row) return;
    base.set(PROP_MaxHP, static_cast<double>(row->count_hero_hp(level, grade)));
    base.set(PROP_Attack, static_cast<double>(row->count_hero_atk(level, grade)));
    base.set(PROP_Armor, static_cast<double>(row->count_hero_df(level, grade)));
    base.set(PROP_ArmorB, static_cast<double>(row->count_hero_ArmorB(level, grade)));
}

WornGifts gifts_of_equipment(int32_t unit, const std::vector<std::pair<int32_t, int32_t>>& equipment) {
    WornGifts gifts;
    const JXUnitDT* wearer = get_unit_data(unit);
    const auto take = [&](std::vector<JXAttrExe> operations, double share) {
        for (JXAttrExe& operation : operations) {
            operation.mAttVal *= share;
            gifts.operations.push_back(operation);
        }
    };
    for (const auto& [slot, id] : equipment) {
        const JXItemCsv* item = get_item_of(id);
        if (!item) continue;
        take(item->mItemAttr.list, 1);
        for (const JXItmAttr& more : item->mSubAtr) {
            if (!more.is_attr_enabled(item, wearer)) continue;
            if (more.mAtrKind == JXItmAttr::Trigger)
                gifts.skills.push_back({static_cast<int32_t>(more.get_attr()), item->mItemStar});
            if (more.mAtrKind == JXItmAttr::BasePercent) {  // of everything worn
                for (const auto& [place, other] : equipment) {
                    if (const JXItemCsv* worn = get_item_of(other)) take(worn->mItemAttr.list, more.get_attr());
                }
            }
            if (more.mAtrKind == JXItmAttr::Operations) take(more.get_attrs(), 1);
        }
    }
    return gifts;
}
