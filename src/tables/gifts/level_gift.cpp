#include "tables/gifts/level_gift.h"

void GiftCsvLevel::read(const CsvRow& row) {
    mLevel = row.integer("LevelNum");
    mReward = get_csv_id_count_arry(row, "RewardId", ShortEntry::Keep);
    mText = row.text("Explain");
}

const std::vector<GiftCsvLevel>& cfg_level_gift_data() { return table_of<GiftCsvLevel>().rows(); }

void load_level_gift() { table_of<GiftCsvLevel>().load(); }
