/*
 * Reads the treasure hunt's settings and its gift packs from table rows, and answers lookups on
 * the loaded tables. A layer's number picks one of two item pools, and that pool then tells how
 * often the layer hides a treasure. The lookups give out pointers and references into the tables,
 * not copies.
 */
#include "tables/activity/treasure.h"

#include "tables/item_pool.h"

void ActCsvTreasure::read(const CsvRow& row) {
    mActID = row.integer("OperateID");
    mRewardID1 = row.integer("NoTenOptiona");
    mRewardID2 = row.integer("TenOptiona");
    mRewardNum = row.integer("OptionalNum");
    mKeyID = row.integer("ActivityProp");
    mKeyNum = get_csv_key_val_map(row, "ActivityNum", ShortEntry::Keep);
    mCoinID = row.integer("ExID");
    mProb2 = row.integer("ProbabilityX2");
    mProb5 = row.integer("ProbabilityX5");
    mStartTime = row.integer("StartTime");
    mEndTime = row.integer("EndTime");
}

// Layer 20 asks the pool `mRewardID2`, layers 0 and 21 the pool `mRewardID1`. Where a pool lists
// the treasure twice, the last entry's number counts; they aren't added up.
int32_t ActCsvTreasure::count_of(int32_t treasure, int32_t layer) const {
    int32_t count = 0;
    for (const ItemPoolsCsv* entry : get_itemPool(pool_of(layer))) {
        if (entry->mRewardID == treasure) count = entry->mRewardNum;
    }
    return count;
}

const ActCsvTreasure* get_yiji_xunbao_data(int32_t activity) { return table_of<ActCsvTreasure>().find(activity); }

void ActCsvTreasureGift::read(const CsvRow& row) {
    mGiftID = row.integer("GiftId");
    mGiftType = row.integer("GiftType");
    mGiftNm = row.text("RefreshName");
    mGiftPrice = row.integer("GiftPara");
    mLimitTime = row.integer("PurchaseLimit");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
}

const ActCsvTreasureGift* get_act_treasure_gift(int32_t gift) { return table_of<ActCsvTreasureGift>().find(gift); }
const std::vector<ActCsvTreasureGift>& cfg_treasure_gift() { return table_of<ActCsvTreasureGift>().rows(); }

const ActCsvTreasureGift* get_free_treasure_box() {
    const auto& gifts = cfg_treasure_gift();
    // The test for an empty table must come before `front()`. A free pack in a later row isn't
    // looked for.
    return !gifts.empty() && gifts.front().mGiftPrice == 0 ? &gifts.front() : nullptr;
}
