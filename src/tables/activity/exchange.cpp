#include "tables/activity/exchange.h"

void ActCsvExchange::read(const CsvRow& row) {
    mActID = row.integer("OperateID");
    mActName = row.text("Name");
    mPoolID = row.integer("PoolNumber");
    mSystemID = row.integer("SystemID");
    mStartTime = row.integer("StartTime");
    mEndTime = row.integer("EndTime");
}

const ActCsvExchange* get_act_exchange_data(int32_t activity) { return table_of<ActCsvExchange>().find(activity); }

void ActCsvExItemPool::read(const CsvRow& row) {
    mPoolIdx = row.integer("SerialNumber");
    mPoolID = row.integer("PoolNumber");
    mRewardKind = row.integer("RewardKind");
    mRewardID = row.integer("RewardID");
    mRewardNum = row.integer("RewardNum");
    mRewardPara = get_csv_num_arry(row, "RewardPara");
    mCoinID = row.integer("ExID");
    mCoinNum = row.integer("ExNum");
    mExTimes = row.integer("Limit");
}

const std::vector<const ActCsvExItemPool*>& get_act_ex_item_pool(int32_t pool) {
    return table_of<ActCsvExItemPool>().group(pool);
}

std::vector<const ActCsvExItemPool*> get_pub_exch_cfg() {
    std::vector<const ActCsvExItemPool*> entries;
    for (const CsvExchCFG& row : table_of<CsvExchCFG>().rows()) entries.push_back(&row);
    return entries;
}

int32_t get_pub_exch_need() {
    const auto& rows = table_of<CsvExchCFG>().rows();
    return rows.empty() ? 0 : rows.front().mCoinID;
}
