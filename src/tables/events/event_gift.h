#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// A pack that is sold beside an event. The patrol, the goddess and the turntables each have a file of them.
struct ActCsvGift {
    int32_t mGiftID = 0;  // of one for money, its product
    int32_t mActID = 0;
    std::string mGiftNm;
    int32_t mGiftType = 0;
    int32_t mGiftPrice = 0;  // diamonds, or yuan
    int32_t mLimitTime = 0;  // 0: no limit
    std::vector<ItemCount> mReward;
    int32_t mRefTime = 0;

    static constexpr int32_t kForGems = 1;
    bool costs_gems() const { return mGiftType == kForGems; }
    bool is_daily() const { return mRefTime > 0; }

    int32_t key() const { return mGiftID; }
    void read(const CsvRow& row, std::string_view rewards = "RewardID") {
        mGiftID = row.integer("GiftId");
        mActID = row.integer("OperateID");
        mGiftNm = row.text("RefreshName");
        mGiftType = row.integer("GiftType");
        mGiftPrice = row.integer("GiftPara");
        mLimitTime = row.integer("PurchaseLimit");
        mReward = get_csv_id_count_arry(row, rewards, ShortEntry::Keep);
        mRefTime = row.integer("RefreshTime");
    }
};
