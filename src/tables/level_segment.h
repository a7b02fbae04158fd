#pragma once

#include <cstdint>

#include "tables/table.h"

/// A curve over levels, such as what the castle's next level costs, is cut into segments. Within one its value rises
/// level by level, and the step itself moves in a straight line from one size to another.
struct BatCsvSubSet {
    int32_t mSubID = 0;  // the curve
    int32_t mFucKind = 0;
    int32_t mSecL = 0, mSecH = 0;      // first and last level
    int32_t mValueA = 0, mValueB = 0;  // where it starts and ends
    int32_t mAddA = 0, mAddB = 0;      // the step at the start and at the last level

    static constexpr std::string_view kFile = "tables/Config_SubSet.csv";
    int64_t key() const { return joined_key(mSubID, mSecL); }
    int32_t group() const { return mSubID; }
    void read(const CsvRow& row);

    double value_at(int32_t level) const;
};

enum LevelCurve : int32_t {
    ARCHER_DEV_ID = 101,  // growth of the archers' attributes
    ARCHER_UP_ID = 102,   // cost of their next level
    CASTLE_DEV_ID = 103,
    CASTLE_UP_ID = 104,
};

/// The first segment of a curve that holds this level, or none.
const BatCsvSubSet* get_subset_data(int32_t curve, int32_t level);
