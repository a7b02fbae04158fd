// The bag's dots: enough fragments for something whole, or a gift of which a step is due.
#include <algorithm>

#include "bag/contents.h"
#include "bag/screens.h"
#include "common/hub/red_rule.h"
#include "common/popups/multiple_gift.h"
#include "player/battle_bag.h"
#include "tables/bag/ids.h"
#include "tables/item.h"

namespace {

RedKeys watched_items() {
    constexpr int32_t kPositions[] = {40, 41, 42, 43, 53, 54, 55, 56, 62, 63, 64, 90};
    RedKeys items;
    for (const QvBagITEM* item : get_battle_bag().get_item_by_kind(IKND_FUNC)) {
        if (item->mCount > 0 && std::ranges::count(kPositions, item->get_item_cfg()->mItemPos) > 0)
            items.push_back(item->mDbID);
    }
    return items;
}

bool item_waits(int64_t key) {
    const QvBagITEM* item = get_battle_bag().get_bag_item(static_cast<int32_t>(key));
    const JXItemCsv* row = item ? item->get_item_cfg() : nullptr;
    if (!row) return false;
    if (row->is_Frag()) return item->mCount >= row->mItemTagNum;
    return row->is_mul_item() && MUL_ITEM_RED_STATE.ask(item->mCfgID);
}

}  // namespace

void add_bag_reds() {
    add_red_rule({.id = RID_BAG_10102, .keys = [] { return RedKeys{BAG_RED_ALL, BAG_RED_EQUIPMENT, BAG_RED_ITEMS}; }});
    add_red_rule({.id = RID_BAG_10103,
                  .keys = watched_items,
                  .lit = item_waits,
                  .built = RedBuilt::OnInit,
                  .init_system = SID_ITEM_BAG,
                  .under = [](int64_t) {
                      return RedKeys{BAG_RED_ALL, BAG_RED_ITEMS};
                  }});
}
