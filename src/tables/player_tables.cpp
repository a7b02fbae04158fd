#include "tables/player_tables.h"

#include "tables/constant.h"
#include "tables/load_table.h"
#include "tables/territory/ids.h"

void UserCsvLV::read(const CsvRow& row) {
    mPlayerLv = row.integer("PlayerLv");
    mPlayerEXP = row.integer("PlayerEXP");
    mPlayerEXPA = row.integer("PlayerEXPA");
}

void CastleCsvMine::read(const CsvRow& row) {
    mMineLv = row.integer("MineID");
    mMinerNum = row.integer("MinerNum");
    mYield = row.integer("Yield");
    mLvUpCost1 = row.integer("LvUpCost1");
    mLvUpCost2 = row.integer("LvUpCost2");
    mReserves = row.integer("Reserves");
}

std::vector<ItemCount> CastleCsvMine::getCostItems() const {
    std::vector<ItemCount> costs;
    const auto add = [&](int32_t constant, int32_t count) {
        if (count > 0) costs.push_back({get_const_whole(constant), count});
    };
    add(COMMON_MINE_UP_ID1, mLvUpCost1);
    add(COMMON_MINE_UP_ID2, mLvUpCost2);
    return costs;
}

const CastleCsvMine* get_castle_mine(int32_t level) {
    const CastleCsvMine* row = table_of<CastleCsvMine>().find(level);
    return row ? row : table_of<CastleCsvMine>().last();
}

void HeadFrameCsv::read(const CsvRow& row) {
    mHeadFrameId = row.integer("HeadFrameId");
    mHeadFrameName = row.text("HeadFrameName");
    mHeadFrameIco = row.text("HeadFrameIco");
}

const HeadFrameCsv& get_frame_of(int32_t frame) {
    static const HeadFrameCsv none;
    const HeadFrameCsv* row = table_of<HeadFrameCsv>().find(frame);
    return row ? *row : none;
}

void FastGuajiCsv::read(const CsvRow& row) {
    mUseCount = row.integer("UseCount");
    mUseCost = get_csv_id_count_arry(row, "UseCost");
    std::erase_if(mUseCost, [](const ItemCount& cost) { return cost.mCfgID <= 0 || cost.mCount <= 0; });
}

template void load_table<CastleCsvMine>();
template void load_table<UserCsvLV>();
template void load_table<HeadFrameCsv>();
template void load_table<FastGuajiCsv>();
