#pragma once

#include <cstdint>

/// How one unit did in a battle, as results, reports and settings know it.
struct QvBatInf {
    int32_t mUnitID = 0, mUnitLv = 0, mColor = 0;
    double mfPer = 0;  // its share of all damage, in hundredths of a percent
    int32_t mComNum = 0;
    double mComDmg = 0, mSklDmg = 0, mAtkDmg = 0, mCureOut = 0;
    int32_t mKillNum = 0;
    double mPower = 0;
    double mDmgAll = 0;  // filled in by who sums up
};
