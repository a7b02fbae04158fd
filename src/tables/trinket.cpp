#include "tables/trinket.h"

#include "tables/can_afford.h"
#include "tables/load_table.h"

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

bool TrinketCsv::isCanStrength() const { return can_afford(mComItemsData); }

template void load_table<TrinketCsv>();
