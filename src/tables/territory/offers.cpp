#include "tables/territory/offers.h"

#include "tables/cell_places.h"
#include "tables/load_table.h"

void JXMarketCsv::read(const CsvRow& row) {
    mExchangeID = row.integer("ExchangeID");
    mMarketKind = row.integer("MarketKind");
    mCommodityID = row.integer("CommodityID");
    mCommodityNum = row.integer("CommodityNum");
    mExchangeLimit = row.integer("ExchangeLimit");
    mCostID = row.integer("CostID");
    mCostNum = row.integer("CostNum");
}

void JXInnCsv::read(const CsvRow& row) {
    mInnID = row.integer("InnID");
    mHeroNumMax = row.integer("HeroNumMax");
    mDefaultHero = row.text("DefaultHero");
    mRandomNum = row.integer("RandomNum");
    mFeastItem = row.integer("FeastItem");
    mFeastItemNum = row.integer("FeastItemNum");
}

void JXInnMakeCsv::read(const CsvRow& row) {
    mIlluId = row.integer("IlluId");
    mIlluColor = row.integer("IlluColor");
    mUpSItem = get_csv_id_count_arry(row, "UpSItem", ShortEntry::Keep);
    for (const std::string& piece : get_csv_str_arry(row, "PerfectRew")) {
        const std::vector<int32_t> numbers = integers_in_place(piece, ',');
        mPerfectRew.push_back({{number_at(numbers, 0), number_at(numbers, 1)}, number_at(numbers, 2)});
    }
}

void JXSpringCsv::read(const CsvRow& row) {
    mSpaID = row.integer("SpaID");
    mCityNum = row.integer("CityNum");
    mBuffPool = row.integer("BuffPool");
    mSleepDesc = row.text("SleepDesc");
    mScriptId = row.integer("ScriptId");
}

SPA_STATE get_spa_state(int32_t level, int64_t seconds_since_use) {
    if (level == 1) return SPA_STATE::COLD;
    return level != 0 && seconds_since_use > kSpringHour ? SPA_STATE::CLOSE : SPA_STATE::OPEN;
}

template void load_table<JXMarketCsv>();
template void load_table<JXInnCsv>();
template void load_table<JXInnMakeCsv>();
template void load_table<JXSpringCsv>();
