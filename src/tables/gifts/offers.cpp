#include "tables/gifts/offers.h"

#include <algorithm>

void GiftCsvLimitReward::read(const CsvRow& row) {
    mID = row.integer("GiftId");
    mType = row.integer("GiftOpenCondition");
    mParam = row.integer("OpenPara");
    mText = row.text("Copywriting");
    mLimit = row.integer("PurchaseLimit");
    mReward = read_reward_groups(row, "GiftReward", ShortEntry::Keep);
    mTime = row.integer("AppearTime");
}

void GiftCsvXSJX::read(const CsvRow& row) {
    mID = row.integer("ContrastNum");
    mTimes = row.integer("Time");
    mReward = get_csv_id_count_arry(row, "RewardId", ShortEntry::Keep);
}

void GiftCsvSLZX::read(const CsvRow& row) {
    mGiftID = row.integer("ChartID");
    mCount = row.integer("OriginalPrice");
    mReward = read_reward_groups(row, "RewardID", ShortEntry::Keep);
    mType = row.integer("FreeReceiveCdt");
    mParam = row.integer("FreeReceivePara");
}

void GiftCsvOnline::read(const CsvRow& row) {
    mIdx = row.integer("SerialNum");
    mItemID = row.integer("RewardId");
    mItemNum = row.integer("RewardNum");
    mDelayTime = row.integer("OnlineTime");
}

void GiftCsvBlindBox::read(const CsvRow& row) {
    mGiftID = row.integer("SerialNum");
    mLvMin = row.integer("LV1");
    mLvMax = row.integer("LV2");
    mItemID = row.integer("PropPool");
    mItemNum = row.integer("PropNum");
    mItemType = row.integer("PropType");
    mProp = row.integer("Proportion");
    mDelayTime = row.integer("RefreshTime");
}

const GiftCsvLimitReward* get_limit_sel_gift(int32_t product) { return table_of<GiftCsvLimitReward>().find(product); }
const std::vector<GiftCsvXSJX>& cfg_gift_xsjx() { return table_of<GiftCsvXSJX>().rows(); }

const GiftCsvSLZX* get_gift_slzx() {
    const auto& rows = table_of<GiftCsvSLZX>().rows();
    return rows.empty() ? nullptr : &rows.front();
}

const std::vector<GiftCsvOnline>& cfg_gift_online() { return table_of<GiftCsvOnline>().rows(); }

int32_t get_online_step_time(size_t steps) {
    const auto& rows = cfg_gift_online();
    int32_t seconds = 0;
    for (size_t step = 0; step < std::min(steps, rows.size()); ++step) seconds += rows[step].mDelayTime;
    return seconds;
}

size_t count_online_steps(double seconds) {
    size_t steps = 0;
    while (steps < cfg_gift_online().size() && get_online_step_time(steps + 1) <= seconds) ++steps;
    return steps;
}

const std::vector<GiftCsvBlindBox>& cfg_gift_blind_box() { return table_of<GiftCsvBlindBox>().rows(); }
int32_t get_blind_box_product() { return cfg_gift_blind_box().empty() ? 0 : cfg_gift_blind_box().front().mGiftID; }

bool checkIsSpecialItem(int32_t item) {
    const auto& special = table_of<GiftCsvBlindBox>().group(GiftCsvBlindBox::kSpecial);
    return std::ranges::count(special, item, &GiftCsvBlindBox::mItemID) > 0;
}

void load_limit_sel_gift() { table_of<GiftCsvLimitReward>().load(); }
void load_gift_xsjx() { table_of<GiftCsvXSJX>().load(); }
void load_gift_slzx() { table_of<GiftCsvSLZX>().load(); }
void load_gift_online() { table_of<GiftCsvOnline>().load(); }
void load_gift_blind_box() { table_of<GiftCsvBlindBox>().load(); }
