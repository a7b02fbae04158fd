#include "tables/events/patrol.h"

#include "base/text.h"

void ActCsvXunShi::read(const CsvRow& row) {
    mActID = row.integer("OperateID");
    mCoinID = row.integer("ConsumeID");
    mCoinNum = row.integer("ConsumeNum");
    const std::string chests = row.text("ActivityNum");
    for (const std::string_view entry : string_split(chests, '|')) {
        const auto numbers = string_split(entry, ',');
        if (const auto chest = to_number(number_at(numbers, 0)))
            mKeyNum[static_cast<int32_t>(*chest)] = static_cast<int32_t>(to_number(number_at(numbers, 1)).value_or(0));
    }
    mPoolID = row.integer("ExchangePoolID");
    mStartTime = row.integer("StartTime");
    mActTime = row.integer("ResetTime");
}

void ActCsvXunShiReward::read(const CsvRow& row) {
    mIdx = row.integer("Index");
    mNeedLv = row.integer("TitleLevel");
    mCfgID = row.integer("RewardID");
    mCount = row.integer("RewardNum");
    mProb = row.integer("Probability");
}

void ActCsvXunShiTH::read(const CsvRow& row) {
    mID = row.integer("SerialNum");
    mReward = get_csv_id_count_arry(row, "RewardId", ShortEntry::Keep);
    mCount = row.integer("RechargeCount");
}
