#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// A site of the territory: what it is, where it stands, and what it takes to capture it.
struct JXTerritoryCsv {
    enum Shows : int32_t { Nothing = 0, Power = 1, Name = 2 };

    int32_t mTerritoryId = 0;
    int32_t mUrbanId = 0;        // its group of cities; the leader walks to sites that have one
    int32_t mTerritoryType = 0;  // a LandType
    std::string mHeaderName;     // what its kind is called
    int32_t mTerrConfigId = 0;   // its row in its kind's table
    std::string mTerritoryName;
    int32_t mShowType = Nothing;  // below it, until it is captured
    std::string mTerritoryDesc, mTaskDesc;
    double mRecomLevel = 0;  // recommended power
    std::vector<ItemCount> mChallengeRew;
    int32_t mStandbyRes = 0;  // its art
    std::string mOccupyRes;
    int32_t mMainPass = 0;  // locked until a later main stage is passed
    int32_t mPassDete = 0;  // above 0: it leaves the map when it is used up
    int32_t mCopyId = 0;
    double mCopyDiff = 0;
    bool mbRandom = false;                           // it is there only when the server says so
    std::vector<PointCell> mTerriCoord, mJumpCoord;  // where it may stand, and where the leader stops; never empty
    int32_t mTextId = 0;

    static constexpr std::string_view kFile = "tables/Config_Territory.csv";
    int32_t key() const { return mTerritoryId; }
    int32_t group() const { return mTerritoryType; }
    void read(const CsvRow& row);

    bool is_random_add() const { return mbRandom; }
    bool show_territory_name() const { return mShowType == Name; }
};

/// Links a site to an item of a map's layout.
struct JXMapCsv {
    int32_t mMapId = 0, mTerritoryId = 0;
    std::string mTerriCoord;
    int32_t mUseType = 0;

    static constexpr std::string_view kFile = "tables/Config_Map.csv";
    int32_t key() const { return mMapId; }
    void read(const CsvRow& row);
};

/// How a site looks at a level. Gates have level 0 while their feature is closed, then 1.
struct JXBuildResCsv {
    int32_t mResId = 0, mBuildLv = 0;
    std::string mBuildRes;  // a picture, or "skeleton|animation"
    std::string mBuildShadow;
    std::vector<double> mClickArea;  // x, y, width, height; without it the picture's own box
    std::string mUpEffects, mFullEffects;

    static constexpr std::string_view kFile = "tables/Config_BuildRes.csv";
    int64_t key() const { return joined_key(mResId, mBuildLv); }
    void read(const CsvRow& row);
};

inline const JXTerritoryCsv* get_territory_data(int32_t site) { return table_of<JXTerritoryCsv>().find(site); }
std::vector<const JXTerritoryCsv*> get_all_territory_data();  // one for each id, in the file's order
inline const std::vector<const JXTerritoryCsv*>& get_territory_data_by_type(int32_t kind) {
    return table_of<JXTerritoryCsv>().group(kind);
}
std::vector<const JXTerritoryCsv*> get_show_power_data();  // those that show their recommended power
inline const JXBuildResCsv* get_build_res_data(int32_t art, int32_t level) {
    return table_of<JXBuildResCsv>().find(joined_key(art, level));
}
