#include "tables/multiple_gift.h"

#include "tables/load_table.h"

void GiftCsvMulItem::read(const CsvRow& row) {
    mIdx = row.integer("Index");
    mSystemID = row.integer("SystemID");
    mGiftID = row.integer("GiftID");
    mText = row.text("Text");

    constexpr std::string_view kThings = "1|";  // the kind of content: an item and its count follow
    const std::string content = row.text("GiftContent");
    if (!content.starts_with(kThings)) return;
    const auto things = get_id_count_arry(content.substr(kThings.size()), ShortEntry::Keep);
    if (!things.empty()) mReward = things.front();
}

template void load_table<GiftCsvMulItem>();
