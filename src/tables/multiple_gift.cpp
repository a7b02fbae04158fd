#include "tables/multiple_gift.h"

#include "base/text.h"
#include "tables/load_table.h"

void GiftCsvMulItem::read(const CsvRow& row) {
    mIdx = row.integer("Index");
    mSystemID = row.integer("SystemID");
    mGiftID = row.integer("GiftID");
    mText = row.text("Text");

    mRecType = row.integer("ReceiveType");
    mParam1 = row.integer("Value");
    mLimType = row.integer("LimitType");
    mParam2 = row.integer("LimitNum");
    const std::string content = row.text("GiftContent");
    const auto pieces = string_split(content, '|');
    mContentKind = static_cast<int32_t>(to_number(number_at(pieces, 0)).value_or(0));
    if (mContentKind == 1) mReward = number_at(get_id_count_arry(number_at(pieces, 1), ShortEntry::Keep), 0);
    if (mContentKind == 2) mContentValue = static_cast<int32_t>(to_number(number_at(pieces, 1)).value_or(0));
}

template void load_table<GiftCsvMulItem>();
