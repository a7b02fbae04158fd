#include "tables/gifts/daily_gift.h"

void GiftCsvDailyRed::read(const CsvRow& row) {
    mID = row.integer("GiftId");
    mType = row.integer("GiftType");
    mTime = row.integer("RefreshTime");
    mName = row.text("RefreshName");
    mMaxNum = row.integer("PurchaseLimit");
    mItemFlag = row.integer("ItemFlag");
    mReward = read_reward_groups(row, "RewardID", ShortEntry::Skip);
    mEarnPoints = get_csv_id_count_arry(row, "EarnPoints", ShortEntry::Keep);
    mShowType = row.integer("WhetherShow");
    mShowParam = row.integer("ShowPara");
}

void LimitPageCsv::read(const CsvRow& row) {
    mSysId = row.integer("SysId");
    mGiftType = row.integer("Type");
    mRedId = row.integer("RedId");
    mTitle = row.text("Title");
    mMyIMG = row.text("Show");
}

void GiftCsvMRJX::read(const CsvRow& row) {
    mIdx = row.integer("Index");
    mCfgID = row.integer("UnitID");
    mGiftID = row.integer("GiftId");
    mItemID = row.integer("ItemID1");
    mItemNum = row.integer("ItemNum1");
}

void GiftCsvBuyDaily::read(const CsvRow& row) {
    mIdx = row.integer("ContrastNum");
    mDays = row.integer("CreateTime");
    mCdtShow = row.integer("ShowCdt");
    mCdtBuy = row.integer("BuyCdt");
    mNumBuy = row.integer("Time");
    mReward = get_csv_id_count_arry(row, "RewardId");
    mPrices = row.integer("Price", 648);
    mGifName = row.text("GiftName");
}

const GiftCsvDailyRed* get_gift_daily_red(int32_t product) { return table_of<GiftCsvDailyRed>().find(product); }

const std::vector<const GiftCsvDailyRed*>& get_gift_daily_reward(int32_t page) {
    return table_of<GiftCsvDailyRed>().group(page);
}

const std::vector<LimitPageCsv>& get_limit_pages() { return table_of<LimitPageCsv>().rows(); }

const std::vector<GiftCsvMRJX>& cfg_gift_mrjx_data() { return table_of<GiftCsvMRJX>().rows(); }
const std::vector<const GiftCsvMRJX*>& get_gift_mrjx(int32_t hero) { return table_of<GiftCsvMRJX>().group(hero); }

std::vector<int32_t> get_mrjx_heroes() {
    constexpr size_t kRowsOfAHero = 3;
    const auto& rows = cfg_gift_mrjx_data();
    std::vector<int32_t> heroes;
    for (size_t row = 0; row + kRowsOfAHero <= rows.size(); row += kRowsOfAHero) heroes.push_back(rows[row].mCfgID);
    return heroes;
}

const std::vector<const GiftCsvBuyDaily*>& get_daily_buy_gift_data(int32_t days) {
    return table_of<GiftCsvBuyDaily>().group(days);
}

const GiftCsvBuyDaily* get_gift_daily_buy_data(int32_t product) { return table_of<GiftCsvBuyDaily>().find(product); }

void load_gift_daily_red() {
    table_of<GiftCsvDailyRed>().load();
    table_of<LimitPageCsv>().load();
}
void load_gift_mrjx() { table_of<GiftCsvMRJX>().load(); }
void load_daily_buy_gift() { table_of<GiftCsvBuyDaily>().load(); }
