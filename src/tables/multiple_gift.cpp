#include "tables/multiple_gift.h"

void GiftCsvMulItem::read(const CsvRow& row) {
    mIdx = row.integer("Index");
    mSystemID = row.integer("SystemID");
    mGiftID = row.integer("GiftID");
    mText = row.text("Text");
}
