#include "common/cells/thing_cell.h"

#include "common/cells/hero_cell.h"
#include "common/cells/item_cell.h"
#include "tables/item_pool.h"

Owned<Cell> create_thing_cell(const Thing& thing) {
    if (const auto* hero = std::get_if<HeroDT>(&thing)) return create_click_node_hero(*hero);
    return create_click_node_item(std::get<ItemDT>(thing));
}

Thing get_pool_thing(const ItemPoolsCsv& entry) {
    const int32_t grade = entry.mRewardPara.empty() ? 1 : entry.mRewardPara[0];
    if (entry.is_hero_item()) {
        return HeroDT{
            .mCfgID = entry.mRewardID, .mColor = grade, .mCount = entry.mRewardNum > 1 ? entry.mRewardNum : 0};
    }
    ItemDT item{.mCfgID = entry.mRewardID, .mCount = entry.mRewardNum, .mKind = entry.mRewardKind, .mArtiLv = 1};
    if (entry.is_dmd_item()) item.mGrade = grade, item.mDmDLv = 1;
    return item;
}
