#pragma once

#include <vector>

#include "base/cells.h"
#include "tables/table.h"

// Rewards for paying, whatever is bought. Sums are whole yuan.

/// A tier of what is paid in one day, or the day's free box. The server says which ones hold for the player.
struct GiftCsvDailyRecharge {
    int32_t mIdx = 0;
    std::vector<ItemCount> mReward;
    int32_t mCount = 0;
    int32_t mType = 0, mParam1 = 0, mParam2 = 0;  // for players between these stages (1) or levels (2)

    static constexpr std::string_view kFile = "tables/gift/Config_DailyRecharge.csv";
    int32_t key() const { return mIdx; }
    void read(const CsvRow& row);
};

/// The reward for so many days with a payment. Stage 0 has one row: the free box of every day.
struct GiftCsvLCHL {
    int32_t mStage = 0, mDay = 0;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/gift/Config_Recharge.csv";
    int64_t key() const { return joined_key(mStage, mDay); }
    int32_t group() const { return mStage; }
    void read(const CsvRow& row);
};

/// A tier of what is paid during one stage of the carnival.
struct GiftCsvKFKH {
    int32_t mStage = 0, mIdx = 0;
    std::vector<ItemCount> mReward;
    int32_t mCount = 0;

    static constexpr std::string_view kFile = "tables/gift/Config_RechargeCarnival.csv";
    int64_t key() const { return joined_key(mStage, mIdx); }
    int32_t group() const { return mStage; }
    void read(const CsvRow& row);
};

/// A day's payments of so much bring back so many diamonds when the rebate ends.
struct PayRebateCsv {
    int32_t mCount = 0, mGems = 0;

    static constexpr std::string_view kFile = "tables/gift/Config_PayRebate.csv";
    int32_t key() const { return mCount; }
    void read(const CsvRow& row);
};

const GiftCsvDailyRecharge* get_gift_daily_item_recharge(int32_t tier);
/// A stage below the first counts as the first, one above the last as the last.
const std::vector<const GiftCsvLCHL*>& get_lchl_stage_gift(int32_t stage);
const GiftCsvLCHL* get_lchl_box();
/// A stage above the last counts as the last.
const std::vector<const GiftCsvKFKH*>& get_kfkh_stage_gift(int32_t stage);
const std::vector<PayRebateCsv>& get_pay_rebates();

void load_gift_daily_recharge();
void load_gift_lchl();
void load_gift_kfkh();
