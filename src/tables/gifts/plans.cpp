#include "tables/gifts/plans.h"

#include <algorithm>

void GiftCsvFund::read(const CsvRow& row) {
    mGiftID = row.integer("SystemID");
    mIdx = row.integer("SerialNum");
    mReward = get_csv_id_count_arry(row, "RewardId", ShortEntry::Keep);
    mType = row.integer("ReceiveCdt");
    mParam = row.integer("ReceivePara");
}

void GiftCsvTouZi::read(const CsvRow& row) {
    mGiftID = row.integer("Chart");
    mType = row.integer("InvestmentType");
    mMonth = row.integer("Stage");
    mDay = row.integer("TheDay");
    mCfgID = row.integer("RewardId");
    mCount = row.integer("RewardNum");
}

void PrivilegeGiftCsv::read(const CsvRow& row) {
    mGiftID = row.integer("GiftId");
    mReward = get_csv_id_count_arry(row, "GetImmed");
    mDaily = get_csv_id_count_arry(row, "GetDaily");
    mDays = row.integer("Duration");
}

const std::vector<GiftCsvFund>& cfg_gift_fund() { return table_of<GiftCsvFund>().rows(); }
int32_t get_fund_product() { return cfg_gift_fund().empty() ? 0 : cfg_gift_fund().front().mGiftID; }

const std::vector<const GiftCsvTouZi*>& get_touzi_gift_data(int32_t plan) {
    return table_of<GiftCsvTouZi>().group(plan);
}

int32_t get_touzi_product(int32_t plan) {
    const auto& days = get_touzi_gift_data(plan);
    return days.empty() ? 0 : days.front()->mGiftID;
}

std::vector<const GiftCsvTouZi*> get_touzi_days(int32_t plan, int32_t stage) {
    std::vector<const GiftCsvTouZi*> days = get_touzi_gift_data(plan);
    const auto has = [&](int32_t month) { return std::ranges::count(days, month, &GiftCsvTouZi::mMonth) > 0; };
    if (!has(stage)) {
        stage = 1;
        while (has(stage + 1)) ++stage;
    }
    std::erase_if(days, [stage](const GiftCsvTouZi* day) { return day->mMonth != stage; });
    return days;
}

const PrivilegeGiftCsv* get_privilege_gift(int32_t product) { return table_of<PrivilegeGiftCsv>().find(product); }

void load_gift_fund() { table_of<GiftCsvFund>().load(); }
void load_touzi_gift() { table_of<GiftCsvTouZi>().load(); }
void load_privilege_gifts() { table_of<PrivilegeGiftCsv>().load(); }
