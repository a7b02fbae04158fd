#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

enum MineType : int32_t { MINE_TYPE_GOLD = 1, MINE_TYPE_RUNE = 2 };

/// Where a miner digs in the picture of his mine, and which way he looks meanwhile.
struct MinePoint {
    PointCell point;
    int32_t dir = 0;  // FACE_TO_*
};

/// A mine of the territory.
struct JXMineCsv {
    int32_t mMineID = 0, mMineType = 0;
    int32_t mMinerNum = 0;      // the most that it takes
    int32_t mReserveLimit = 0;  // the most that it stores
    int32_t mYield = 10;        // of one miner in a day
    std::string mMinePool, mMineRes;
    std::vector<double> mRoadY;  // the heights of its roads, times 10
    std::vector<MinePoint> mMPData;

    static constexpr std::string_view kFile = "tables/Config_Mine.csv";
    int32_t key() const { return mMineID; }
    void read(const CsvRow& row);

    int32_t is_mine_rune() const { return mMineType == MINE_TYPE_GOLD || mMineType == MINE_TYPE_RUNE ? mMineType : 0; }
};

inline const JXMineCsv* get_cfg_mine_data(int32_t mine) { return table_of<JXMineCsv>().find(mine); }
