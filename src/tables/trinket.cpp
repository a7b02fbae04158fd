#include "tables/trinket.h"

#include <algorithm>

#include "tables/player_facts.h"

namespace {

std::vector<ItemCount> read_items(const CsvRow& row, const std::string& prefix, int most) {
    const auto ids = row.numbered(prefix + "ItemID", most), counts = row.numbered(prefix + "ItemNum", most);
    std::vector<ItemCount> items;
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
        if (counts[i] > 0) items.push_back({ids[i], counts[i]});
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
