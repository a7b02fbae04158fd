/*
 * Fills the tables of rewards for paying from their CSV rows and answers lookups on them. Each
 * load function has to run before the getters of its tables can find rows. The getters by stage
 * bring a stage outside the table back to one that it holds, so that callers can pass on the stage
 * they were told.
 */
#include "tables/gifts/top_up.h"

#include <algorithm>

void GiftCsvDailyRecharge::read(const CsvRow& row) {
    mIdx = row.integer("SerialNum");
    mReward = get_csv_id_count_arry(row, "RewardId", ShortEntry::Keep);
    mCount = row.integer("RechargeCount");
    mType = row.integer("ReceiveCdt");
    mParam1 = row.integer("ReceiveLV1");
    mParam2 = row.integer("ReceiveLV2");
}

void GiftCsvLCHL::read(const CsvRow& row) {
    mStage = row.integer("LoopNum");
    mDay = row.integer("SerialNum");
    mReward = get_csv_id_count_arry(row, "RewardId", ShortEntry::Keep);
}

void GiftCsvKFKH::read(const CsvRow& row) {
    mStage = row.integer("LoopNum");
    mIdx = row.integer("SerialNum");
    mReward = get_csv_id_count_arry(row, "RewardId", ShortEntry::Keep);
    mCount = row.integer("RechargeCount");
}

void PayRebateCsv::read(const CsvRow& row) {
    mCount = row.integer("RechargeCount");
    mGems = row.integer("Rebate");
}

const GiftCsvDailyRecharge* get_gift_daily_item_recharge(int32_t tier) {
    return table_of<GiftCsvDailyRecharge>().find(tier);
}

const std::vector<const GiftCsvLCHL*>& get_lchl_stage_gift(int32_t stage) {
    const auto& table = table_of<GiftCsvLCHL>();
    // Climbs from 1 while the next stage has rows: with stages 1 to 3, asking for 5 ends at 3. A
    // gap in the numbering ends the climb too. Starting at 1 keeps the free box of stage 0 out of
    // the answer.
    int32_t known = 1;
    while (known < stage && !table.group(known + 1).empty()) ++known;
    return table.group(known);
}

const GiftCsvLCHL* get_lchl_box() {
    const auto& rows = table_of<GiftCsvLCHL>().group(0);
    return rows.empty() ? nullptr : rows.back();
}

const std::vector<const GiftCsvKFKH*>& get_kfkh_stage_gift(int32_t stage) {
    const auto& table = table_of<GiftCsvKFKH>();
    // An empty table gives 0. A stage below the first isn't raised.
    const int32_t g_last_stage = table.highest() ? table.highest()->mStage : 0;
    return table.group(std::min(stage, g_last_stage));
}

const std::vector<PayRebateCsv>& get_pay_rebates() { return table_of<PayRebateCsv>().rows(); }

void load_gift_daily_recharge() {
    table_of<GiftCsvDailyRecharge>().load();
    table_of<PayRebateCsv>().load();
}
void load_gift_lchl() { table_of<GiftCsvLCHL>().load(); }
void load_gift_kfkh() { table_of<GiftCsvKFKH>().load(); }
