#include "tables/trinket.h"

#include <algorithm>

#include "tables/load_table.h"
#include "tables/player_facts.h"

namespace {

std::vector<ItemCount> read_items(const CsvRow& row, const std::string& prefix, int most) {
    std::vector<ItemCount> items;
    for (int slot = 1; slot <= most; ++slot) {
        const std::string id = prefix + "ItemID" + std::to_string(slot);
        const int32_t count = row.integer(prefix + "ItemNum" + std::to_string(slot));
        if (row.has(id) && count > 0) items.push_back({row.integer(id), count});
    }
    return items;
}

}  // namespace

void TrinketCsv::read(const CsvRow& row) {
    mTrinketID = row.integer("TrinketID");
    mComItemsData = read_items(row, "", 3);
    mDpItemsData = read_items(row, "Dp", 1);
}

bool TrinketCsv::isCanStrength() const {
    return std::ranges::all_of(mComItemsData, [](const ItemCount& cost) {
        return player_facts().get_my_unique_item(cost.mCfgID) >= cost.mCount;
    });
}

template void load_table<TrinketCsv>();
