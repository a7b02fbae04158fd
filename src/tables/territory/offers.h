#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

// What markets, inns and hot springs offer.

/// One of a market's goods.
struct JXMarketCsv {
    int32_t mExchangeID = 0, mMarketKind = 0;
    int32_t mCommodityID = 0, mCommodityNum = 0;
    int32_t mExchangeLimit = 0;
    int32_t mCostID = 0, mCostNum = 0;

    static constexpr std::string_view kFile = "tables/Config_Market.csv";
    int64_t key() const { return joined_key(mMarketKind, mExchangeID); }
    int32_t group() const { return mMarketKind; }
    void read(const CsvRow& row);
};
inline const JXMarketCsv* get_market_data(int32_t kind, int32_t exchange) {
    return table_of<JXMarketCsv>().find(joined_key(kind, exchange));
}
inline const std::vector<const JXMarketCsv*>& get_cfg_market_data(int32_t kind) {
    return table_of<JXMarketCsv>().group(kind);
}

struct JXInnCsv {
    int32_t mInnID = 0;
    int32_t mHeroNumMax = 0;  // with so many seated nobody can be invited
    std::string mDefaultHero;
    int32_t mRandomNum = 0, mFeastItem = 0, mFeastItemNum = 0;

    static constexpr std::string_view kFile = "tables/Config_Inn.csv";
    int32_t key() const { return mInnID; }
    void read(const CsvRow& row);
};
inline const JXInnCsv* get_cfg_inn_data(int32_t inn) { return table_of<JXInnCsv>().find(inn); }

/// A dish of the inn. It is a card, and so is what goes into it.
struct JXInnMakeCsv {
    struct Tip : ItemCount {
        int32_t mPercent = 0;
    };

    int32_t mIlluId = 0, mIlluColor = 0;
    std::vector<ItemCount> mUpSItem;
    std::vector<Tip> mPerfectRew;

    static constexpr std::string_view kFile = "tables/Config_InnMake.csv";
    int32_t key() const { return mIlluId; }
    void read(const CsvRow& row);
};
inline const JXInnMakeCsv* get_cfg_inn_make_data(int32_t dish) { return table_of<JXInnMakeCsv>().find(dish); }
inline size_t get_inn_make_count() { return table_of<JXInnMakeCsv>().rows().size(); }

/// A hot spring. Which privilege it grants, the server says.
struct JXSpringCsv {
    int32_t mSpaID = 0, mCityNum = 0, mBuffPool = 0;
    std::string mSleepDesc;
    int32_t mScriptId = 0;

    static constexpr std::string_view kFile = "tables/Config_Spa.csv";
    int32_t key() const { return mSpaID; }
    void read(const CsvRow& row);
};

enum class SPA_STATE { OPEN = 0, COLD = 1, CLOSE = 2 };  // unused, in use, dormant
inline constexpr int64_t kSpringHour = 3600;
SPA_STATE get_spa_state(int32_t level, int64_t seconds_since_use);
