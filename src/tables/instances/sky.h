#pragma once

#include "base/cells.h"
#include "tables/table.h"

// The towers of the sky city: their floors, what those give, and how they look.

enum TowerKind : int32_t { ENDLESS = 20101, LIGHT, FREEDOM, GLORY, WARFARE };
inline constexpr TowerKind kTowers[] = {ENDLESS, LIGHT, FREEDOM, GLORY, WARFARE};

/// A moving picture, as a cell names it: "door", or "door|open".
struct SkyEffect {
    std::string mResEff, mEffAni;
    void read(const CsvRow& row);
};

struct CpyCsvSkyResEntry : SkyEffect {
    int32_t mKind = 0;
    std::string mResFuc, mResDoor, mResBak, mTitleColor;
    int32_t mSfxID = 0, mSndOpen = 0, mSndLock = 0;

    static constexpr std::string_view kFile = "tables/Config_ClimbTowerFuc.csv";
    int32_t key() const { return mKind; }
    void read(const CsvRow& row);
};
const CpyCsvSkyResEntry* get_copy_sky_entry_res(int32_t tower);

struct CpyCsvSkyResLv : SkyEffect {
    int32_t mResID = 0;
    int32_t mSndOpen = 0, mSndLock = 0, mSndFigt = 0;
    std::string mResDoor, mResFloor;

    static constexpr std::string_view kFile = "tables/Config_ClimbTowerFloor.csv";
    int32_t key() const { return mResID; }
    void read(const CsvRow& row);
};
const CpyCsvSkyResLv* get_copy_sky_level_res(int32_t art);

/// What a day brings from this floor on.
struct CopyCsvSkyDR {
    int32_t mTowerKind = 0, mTowerH = 0;
    std::string mDayReward;

    static constexpr std::string_view kFile = "tables/Config_ClimbTowerDR.csv";
    int32_t key() const { return mTowerH; }
    void read(const CsvRow& row);
};
const CopyCsvSkyDR* get_sky_dr_data(int32_t floor);

struct CopyCsvSky {
    int32_t mTowerKind = 0, mTowerH = 0;
    std::vector<ItemCount> mPassReward, mAddReward, mDailyReward;
    int32_t mCopyID = 0, mResFloor = 0;
    double mTowerDiffPara = 1;

    static constexpr std::string_view kFile = "tables/Config_ClimbTower.csv";
    int64_t key() const { return joined_key(mTowerKind, mTowerH); }
    int32_t group() const { return mTowerKind; }
    void read(const CsvRow& row);  // the daily rewards load first

    const CpyCsvSkyResLv* get_my_res() const { return get_copy_sky_level_res(mResFloor); }
};
const CopyCsvSky* get_copy_sky_data(int32_t tower, int32_t floor);  // below 1: the first
const std::vector<const CopyCsvSky*>& get_sky_kind_data(int32_t tower);
int32_t get_max_level(int32_t tower);  // 0 for one without floors
/// Every so many floors there is an extra reward.
int32_t SKY_TABLE_STEP_ADD();
