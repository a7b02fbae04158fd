#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// What the player gets for reaching a level.
struct GiftCsvLevel {
    int32_t mLevel = 0;
    std::vector<ItemCount> mReward;
    std::string mText;

    static constexpr std::string_view kFile = "tables/gift/Config_LevelGift.csv";
    int32_t key() const { return mLevel; }
    void read(const CsvRow& row);
};

/// In the order of the file.
const std::vector<GiftCsvLevel>& cfg_level_gift_data();

void load_level_gift();
