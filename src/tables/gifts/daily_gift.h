#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// A pack that can be had so often in a day, a week or a month.
struct GiftCsvDailyRed {
    int32_t mID = 0;    // a product of the price chart
    int32_t mType = 0;  // its page
    int32_t mTime = 0;
    std::string mName;
    int32_t mMaxNum = 0, mItemFlag = 0;
    std::vector<std::vector<ItemCount>> mReward;  // groups; of one with several entries the player chooses
    std::vector<ItemCount> mEarnPoints;
    int32_t mShowType = 0, mShowParam = 0;  // shown from this stage (1) or level (2) on

    static constexpr std::string_view kFile = "tables/gift/Config_GiftReward.csv";
    int32_t key() const { return mID; }
    int32_t group() const { return mType; }
    bool valid() const { return mID > 0; }
    void read(const CsvRow& row);

    /// Of each group the entry with this item, or else its first one.
    std::vector<ItemCount> rewards(const std::vector<int32_t>& chosen = {}) const;
};

const GiftCsvDailyRed* get_gift_daily_red(int32_t product);
const std::vector<const GiftCsvDailyRed*>& get_gift_daily_reward(int32_t page);

void load_gift_daily_red();
