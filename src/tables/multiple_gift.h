#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// One step of a gift that pays several times: an item in the bag whose steps become due one after the other.
struct GiftCsvMulItem {
    int32_t mIdx = 0;
    int32_t mSystemID = 0;              // what the server calls the gift
    int32_t mGiftID = 0;                // the item
    int32_t mRecType = 0, mParam1 = 0;  // what the server asks for this step,
    int32_t mLimType = 0, mParam2 = 0;  // and how it limits it
    int32_t mContentKind = 0;
    ItemCount mReward;          // of kind 1
    int32_t mContentValue = 0;  // of kind 2
    std::string mText;          // what this step asks for and gives

    static constexpr std::string_view kFile = "tables/gift/Config_MultipleGift.csv";
    int32_t key() const { return mIdx; }
    int32_t group() const { return mGiftID; }
    void read(const CsvRow& row);
};

/// The steps of an item, in the order of the table.
inline const std::vector<const GiftCsvMulItem*>& get_gift_mul_item(int32_t item) {
    return table_of<GiftCsvMulItem>().group(item);
}
