#pragma once

#include <vector>

#include "tables/item_kinds.h"
#include "tables/table.h"

/// One thing that a box, a wish or an activity can give.
struct ItemPoolsCsv {
    int32_t mPoolIdx = 0;  // names the choice to the server
    int32_t mPoolID = 0;
    int32_t mRewardKind = 0;  // POL_*
    int32_t mRewardID = 0, mRewardNum = 0;
    std::vector<int32_t> mRewardPara;  // grade of a hero or gem first
    int32_t mPoolXY = 0;

    static constexpr std::string_view kFile = "tables/Config_ItemPool.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mPoolIdx; }
    int32_t group() const { return mPoolID; }
    void read(const CsvRow& row);

    bool is_hero_item() const { return mRewardKind == POL_HERO; }
    bool is_dmd_item() const { return mRewardKind == POL_DMDS; }
};

/// A pool's entries in the order of the table; empty for an unknown pool.
inline const std::vector<const ItemPoolsCsv*>& get_itemPool(int32_t pool) {
    return table_of<ItemPoolsCsv>().group(pool);
}
