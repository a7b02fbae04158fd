#include "tables/item_way.h"

#include <algorithm>

#include "base/cells.h"
#include "tables/load_table.h"

void ItemWay::read(const CsvRow& row) {
    mWayID = row.integer("WayID");
    mWayName = row.text("WayName");
    mSystemID = row.integer("SystemID");
    mBoxID = row.integer("BoxID");
    mLastStage = row.integer("LastStage");
    mThings = get_csv_num_arry(row, "Things");
}

std::vector<const ItemWay*> get_item_ways(int32_t thing) {
    std::vector<const ItemWay*> ways;
    for (const ItemWay& way : table_of<ItemWay>().rows()) {
        if (std::ranges::count(way.mThings, thing) > 0) ways.push_back(&way);
    }
    return ways;
}

template void load_table<ItemWay>();
