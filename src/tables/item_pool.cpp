#include "tables/item_pool.h"

#include "base/cells.h"
#include "tables/load_table.h"

void ItemPoolsCsv::read(const CsvRow& row) {
    mPoolIdx = row.integer("PoolIndex");
    mPoolID = row.integer("PoolID");
    mRewardKind = row.integer("RewardKind");
    mRewardID = row.integer("RewardID");
    mRewardNum = row.integer("RewardNum");
    mRewardPara = get_csv_num_arry(row, "RewardPara");
    mPoolXY = row.integer("PoolXY");
}

template void load_table<ItemPoolsCsv>();
