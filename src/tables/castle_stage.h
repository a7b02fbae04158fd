#pragma once

#include <string>

#include "tables/table.h"

/// The castle grows level by level. Ten levels make a stage, and going past one takes an advance, which changes the
/// castle's look and lets more heroes and buildings stand on its wall.
struct InstituteCsvCastle {
    int32_t mLmtVaLv = 0;  // shared level of the hall of valour that the advance asks for
    int32_t mCastleS = 0;
    int32_t mCastleLv = 0;  // the stage's last level
    std::string mAvatar;
    int32_t mHeroNum = 0;
    double mBuildingNum = 0;
    int32_t mUpCost = 0;
    double mAtrAdd = 1;  // strengthens all that grows with the level

    static constexpr std::string_view kFile = "tables/Config_CastleS.csv";
    int32_t key() const { return mCastleLv; }
    void read(const CsvRow& row);
};

const InstituteCsvCastle* get_castle_data(int32_t level);             // only for a stage's last level
const InstituteCsvCastle* get_castle_data_with_index(int32_t index);  // stages count from 1
int32_t get_castle_data_index(int32_t level);  // the first stage that ends above the level, else the last one
int32_t get_castle_max_level();
const InstituteCsvCastle* get_level_data_of_castle(int32_t level);  // the stage whose strength holds at a level
int64_t get_castle_up_cost(int32_t level);

/// The archers on the wall grow in the same way, in stages of twenty levels.
struct TrainingCsvArcher {
    int32_t mArcherS = 0;
    int32_t mArcherLv = 0;
    std::string mAvatar;
    int32_t mUpCost = 0;  // of the second item, for each level of the stage
    double mAtrAdd = 1;
    int32_t mUpLmt = 0;  // castle level that going past the stage asks for

    static constexpr std::string_view kFile = "tables/Config_ArcherS.csv";
    int32_t key() const { return mArcherLv; }
    void read(const CsvRow& row);
};

const TrainingCsvArcher* get_archer_data(int32_t level);
const TrainingCsvArcher* get_archer_data_with_index(int32_t index);
int32_t get_archer_data_index(int32_t level);
const TrainingCsvArcher* get_last_archer_data();
const TrainingCsvArcher* get_level_data_of_archer(int32_t level);
/// The last stage end that the level has reached; 0 in the first stage and at the very top.
int32_t get_archer_cur_lv(int32_t level);
int32_t get_archer_pre_lv(int32_t level);  // the stage end below the one that the level is on the way to
std::string get_archer_res(int32_t outfit);
int64_t get_archer_up_cost(int32_t level);
