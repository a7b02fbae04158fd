#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

// What the coins of events buy.

struct ActCsvExchange {
    int32_t mActID = 0;
    std::string mActName;
    int32_t mPoolID = 0;
    int32_t mSystemID = 0;  // whose time it runs in
    int32_t mStartTime = 0, mEndTime = 0;

    static constexpr std::string_view kFile = "tables/Config_Exchange.csv";
    int32_t key() const { return mActID; }
    void read(const CsvRow& row);
};
const ActCsvExchange* get_act_exchange_data(int32_t activity);

/// Something that can be had for coins, so many times.
struct ActCsvExItemPool {
    int32_t mPoolIdx = 0;  // its place in the list
    int32_t mPoolID = 0;
    int32_t mRewardKind = 0;  // POL_*
    int32_t mRewardID = 0, mRewardNum = 0;
    std::vector<int32_t> mRewardPara;  // a hero's grade or an artifact's level first
    int32_t mCoinID = 0, mCoinNum = 0;
    int32_t mExTimes = 0;

    static constexpr std::string_view kFile = "tables/Config_ExchangePool.csv";
    int64_t key() const { return joined_key(mPoolID, mPoolIdx); }
    int32_t group() const { return mPoolID; }
    void read(const CsvRow& row);
};
const std::vector<const ActCsvExItemPool*>& get_act_ex_item_pool(int32_t pool);

/// The shining exchange has the same columns in a file of its own. The server counts its entries by their place.
struct CsvExchCFG : ActCsvExItemPool {
    static constexpr std::string_view kFile = "tables/activity/Config_ExchangeC.csv";
    bool valid() const { return mPoolIdx > 0; }
};
std::vector<const ActCsvExItemPool*> get_pub_exch_cfg();
int32_t get_pub_exch_need();  // its coin
