#pragma once

#include <string>
#include <vector>

#include "tables/table.h"

class JXTchTree;

/// A defence building of the castle. It is a unit as well, under the same id: its base attributes come from there.
struct JXBuildCsv {
    int32_t mBuildID = 0;
    std::string mBuildNm, mDesc;
    std::string mResNm;
    int32_t mScnBan = 0;                   // the scene where it can't stand
    int32_t mActItmID = 0, mActItemN = 0;  // what unlocks it
    int32_t mMaxLv = 1;
    int32_t mTechLv = 10;  // levels for each talent point
    double mAtkCD = 0.5;   // attacks per second
    int32_t mTextID = 0;
    int32_t mAtkSkl = 0, mSkill1 = 0, mSkill2 = 0;

    static constexpr std::string_view kFile = "tables/Config_Building.csv";
    int32_t key() const { return mBuildID; }
    bool valid() const;  // its unit is there
    void read(const CsvRow& row);

    JXTchTree& get_mytech_tree() const;  // the player's points in its talents, the same for every view
};

/// What a level gives a building, and what the next one costs.
struct JxBuildUpCsv {
    int32_t mBuildingID = 0, mBuildingLv = 0;
    int32_t mTechPoint = 0;
    int32_t mUpCostItem1 = 0, mUpCostNum1 = 0;  // gold
    int32_t mUpCostItem2 = 0, mUpCostNum2 = 0;  // material
    int32_t mBuildingAttr = 0;                  // times the unit's base attributes; its combat power too
    int32_t mUpLmt = 0;                         // the castle's level for the next one

    static constexpr std::string_view kFile = "tables/Config_BuildingUp.csv";
    int64_t key() const { return joined_key(mBuildingID, mBuildingLv); }
    void read(const CsvRow& row);
};

void load_building_cfg();  // with the talents
inline const JXBuildCsv* get_building_cfg(int32_t building) { return table_of<JXBuildCsv>().find(building); }
inline const std::vector<JXBuildCsv>& get_all_building_cfg() { return table_of<JXBuildCsv>().rows(); }
inline const JxBuildUpCsv* get_building_up_cfg(int32_t building, int32_t level) {
    return table_of<JxBuildUpCsv>().find(joined_key(building, level));
}

int64_t get_building_life_value(int32_t building, int32_t level);
int64_t get_building_att_value(int32_t building, int32_t level);
int64_t get_building_defence_value(int32_t building, int32_t level);
int64_t get_building_ab_value(int32_t building, int32_t level);

/// The building's half picture for the top of its page, "" without one.
std::string get_build_top_image(int32_t building);
