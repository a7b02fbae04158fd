/*
 * Reads the building tables and joins each building with the unit of the same id. The skills are
 * copied from that unit while a row is read, whereas the attribute values and the top picture are
 * looked up at each call and fall back to 0 or an empty string when a row is missing. The player's
 * talent points live in the session, apart from the table rows.
 */
#include "tables/building.h"

#include <cmath>

#include "base/cells.h"
#include "base/log.h"
#include "tables/building_tech.h"
#include "tables/display_res.h"
#include "tables/game_text.h"
#include "tables/load_table.h"
#include "tables/unit.h"

void JXBuildCsv::read(const CsvRow& row) {
    mBuildID = row.integer("BuildingID");
    mBuildNm = row.text("BuildingName");
    mResNm = row.text("BuildingRes");
    mScnBan = row.integer("ScenceBan");
    mActItmID = row.integer("ActiveItemID");
    mActItemN = row.integer("ActiveItemNum");
    mMaxLv = row.integer("MaxLv", 1);
    mTechLv = row.integer("TechLv", 10);
    mAtkCD = row.real("AttSpeed", 0.5);
    mDesc = row.text("BuildingDes");
    mTextID = row.integer("TextID");
    take_texts(mTextID, mBuildNm, mDesc);
    // Units have to be loaded before this table, since the skills are taken over only here.
    if (const JXUnitDT* unit = get_unit_data(mBuildID)) {
        mAtkSkl = unit->mAtkSkl;
        mSkill1 = number_at(unit->mSkill, 0);
        mSkill2 = number_at(unit->mSkill, 1);
    }
}

bool JXBuildCsv::valid() const {
    if (get_unit_data(mBuildID)) return true;
    log_line("load_building_cfg", {{"building", mBuildID}}, "lostUnit");
    return false;
}

JXTchTree& JXBuildCsv::get_mytech_tree() const {
    // The tree is built at the first request, and later calls get the same one. References into a
    // std::map stay valid when trees of other buildings are added.
    struct Trees : std::map<int32_t, JXTchTree> {};
    return session().get<Trees>().try_emplace(mBuildID, mBuildID).first->second;
}

void JxBuildUpCsv::read(const CsvRow& row) {
    mBuildingID = row.integer("BuildingID");
    mBuildingLv = row.integer("BuildingLv");
    mTechPoint = row.integer("TechPoint");
    mUpCostItem1 = row.integer("UpCostItem1");
    mUpCostNum1 = row.integer("UpCostNum1");
    mUpCostItem2 = row.integer("UpCostItem2");
    mUpCostNum2 = row.integer("UpCostNum2");
    mBuildingAttr = row.integer("BuildingAttr");
    mUpLmt = row.integer("Lmt");
}

// The order matters: placing a talent looks up its building and skips it if that isn't there yet.
void load_building_cfg() {
    table_of<JXBuildCsv>().load();
    load_building_techs();
}

namespace {

int64_t value_at(int32_t building, int32_t level, BaseAttribute JXUnitDT::*attribute) {
    const JxBuildUpCsv* up = get_building_up_cfg(building, level);
    const JXUnitDT* unit = get_unit_data(building);
    // The level's factor multiplies the unit's base, rounded down: a factor of 3 and a base of
    // 12.5 give 37. A missing level or unit gives 0.
    return up && unit ? static_cast<int64_t>(std::floor(up->mBuildingAttr * (unit->*attribute).base)) : 0;
}

}  // namespace

int64_t get_building_life_value(int32_t building, int32_t level) {
    return value_at(building, level, &JXUnitDT::mHPBase);
}
int64_t get_building_att_value(int32_t building, int32_t level) {
    return value_at(building, level, &JXUnitDT::mAttBase);
}
int64_t get_building_defence_value(int32_t building, int32_t level) {
    return value_at(building, level, &JXUnitDT::mDFBase);
}
int64_t get_building_ab_value(int32_t building, int32_t level) { return value_at(building, level, &JXUnitDT::mABBase); }

std::string get_build_top_image(int32_t building) {
    const JXUnitDT* unit = get_unit_data(building);
    const JXRWuCsv* look = unit ? unit->get_unit_res() : nullptr;
    return look ? "institute/" + look->mUnitResHaf + ".png" : "";
}

template void load_table<JxBuildUpCsv>();
