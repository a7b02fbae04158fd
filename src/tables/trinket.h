#pragma once

#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// One step of strengthening an accessory. The accessory's item names it by its level.
struct TrinketCsv {
    int32_t mTrinketID = 0;
    std::vector<ItemCount> mComItemsData;  // what the step costs
    std::vector<ItemCount> mDpItemsData;   // what salvaging gives

    static constexpr std::string_view kFile = "tables/Config_Trinket.csv";
    int32_t key() const { return mTrinketID; }
    void read(const CsvRow& row);

    const std::vector<ItemCount>& getComposeItems() const { return mComItemsData; }
    const std::vector<ItemCount>& getDpItems() const { return mDpItemsData; }
    bool isCanStrength() const;  // the player has all that it costs
};

inline const TrinketCsv* get_trinket_data(int32_t trinket) { return table_of<TrinketCsv>().find(trinket); }
