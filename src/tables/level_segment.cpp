#include "tables/level_segment.h"

#include "tables/load_table.h"

void BatCsvSubSet::read(const CsvRow& row) {
    mSubID = row.integer("SubID");
    mFucKind = row.integer("FucKind");
    mSecL = row.integer("SecL");
    mSecH = row.integer("SecH");
    mValueA = row.integer("ValueA");
    mValueB = row.integer("ValueB");
    mAddA = row.integer("AddA");
    mAddB = row.integer("AddB");
}

double BatCsvSubSet::value_at(int32_t level) const {
    const double steps = level - mSecL + 1;
    const double share = steps / (mSecH - mSecL + 1);
    return mValueA + steps * (mAddA + share * (mAddB - mAddA));
}

const BatCsvSubSet* get_subset_data(int32_t curve, int32_t level) {
    for (const BatCsvSubSet* segment : table_of<BatCsvSubSet>().group(curve)) {
        if (segment->mSecL <= level && level <= segment->mSecH) return segment;
    }
    return nullptr;
}

template void load_table<BatCsvSubSet>();
