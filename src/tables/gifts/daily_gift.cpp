#include "tables/gifts/daily_gift.h"

#include <algorithm>

void GiftCsvDailyRed::read(const CsvRow& row) {
    mID = row.integer("GiftId");
    mType = row.integer("GiftType");
    mTime = row.integer("RefreshTime");
    mName = row.text("RefreshName");
    mMaxNum = row.integer("PurchaseLimit");
    mItemFlag = row.integer("ItemFlag");
    for (const char* column : {"RewardID1", "RewardID2", "RewardID3", "RewardID4"}) {
        if (auto group = get_csv_id_count_arry(row, column); !group.empty()) mReward.push_back(std::move(group));
    }
    mEarnPoints = get_csv_id_count_arry(row, "EarnPoints", ShortEntry::Keep);
    mShowType = row.integer("WhetherShow");
    mShowParam = row.integer("ShowPara");
}

std::vector<ItemCount> GiftCsvDailyRed::rewards(const std::vector<int32_t>& chosen) const {
    std::vector<ItemCount> all;
    for (const auto& group : mReward) {
        const auto entry = std::ranges::find(group, number_at(chosen, all.size()), &ItemCount::mCfgID);
        all.push_back(entry == group.end() ? group.front() : *entry);
    }
    return all;
}

const GiftCsvDailyRed* get_gift_daily_red(int32_t product) { return table_of<GiftCsvDailyRed>().find(product); }

const std::vector<const GiftCsvDailyRed*>& get_gift_daily_reward(int32_t page) {
    return table_of<GiftCsvDailyRed>().group(page);
}

void load_gift_daily_red() { table_of<GiftCsvDailyRed>().load(); }
