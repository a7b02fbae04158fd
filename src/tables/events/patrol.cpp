#include "tables/events/patrol.h"

void ActCsvXunShi::read(const CsvRow& row) {
    mActID = row.integer("OperateID");
    mCoinID = row.integer("ConsumeID");
    mCoinNum = row.integer("ConsumeNum");
    mKeyNum = get_csv_key_val_map(row, "ActivityNum", ShortEntry::Keep);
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
