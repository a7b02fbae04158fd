/*
 * Turns a row of the robot table into a whole opposing side: heroes, a leader, armies and
 * buildings, each a list of units beside a list of places. Units and places belong together by
 * index. The helpers for heroes, armies and buildings therefore yield an empty entry for a cell of
 * the wrong size, so that later units keep their position. The functions at the end look up loaded
 * rows and give a robot's power as a whole number.
 */
#include "tables/robot/robot.h"

#include "tables/castle.h"
#include "tables/cell_places.h"
#include "tables/load_table.h"

namespace {

using RobotUnit = std::optional<QvRobotDT::Unit>;

/// "slot,x,y|slot,x,y"
std::vector<QvRobotDT::Place> read_robot_places(const CsvRow& row, const char* column) {
    std::vector<QvRobotDT::Place> places;
    for (const std::string& piece : get_csv_str_arry(row, column)) {
        const std::vector<double> numbers = split_strs_to_number(piece, ',');
        // "3,120.5,40" becomes slot 3 at x 120.5 and y 40. A piece with fewer than three numbers
        // is dropped, and numbers after the third are ignored.
        if (numbers.size() >= 3) places.push_back({integer_at(numbers, 0), numbers[1], numbers[2]});
    }
    return places;
}

/// "unit|grade|level", with its equipment and "artifact|level" in cells of their own.
RobotUnit read_robot_hero(const CsvRow& row, const std::string& number) {
    const auto who = get_csv_num_arry(row, "Hero" + number);
    if (who.size() != 3) return {};
    // The grade stands before the level here: "101|4|30" is unit 101 of grade 4 at level 30.
    QvRobotDT::Unit hero{.mCfgID = who[0], .mHeroLv = who[2], .mColor = who[1]};
    auto worn = get_csv_num_arry(row, "HeroEqu" + number);
    // Pads a short list with zeros, which mean an empty slot, and cuts a long one. Without the
    // cut, the copy would write past the end of mEquip.
    worn.resize(hero.mEquip.size());
    std::ranges::copy(worn, hero.mEquip.begin());
    // An artifact counts only with both id and level; otherwise both fields stay 0.
    if (const auto artifact = get_csv_num_arry(row, "HeroArti" + number); artifact.size() == 2) {
        hero.mArtifact = artifact[0];
        hero.mArtiLv = artifact[1];
    }
    return hero;
}

/// "unit|level" in numbered columns.
std::vector<RobotUnit> read_robot_units(const CsvRow& row, const std::string& column, int32_t count) {
    std::vector<RobotUnit> units;
    for (int32_t i = 1; i <= count; ++i) {
        const auto who = get_csv_num_arry(row, column + std::to_string(i));
        // A malformed cell still adds an entry, so the list has exactly `count` of them and the
        // third unit stays third when the second is absent.
        units.push_back(who.size() == 2 ? RobotUnit({.mCfgID = who[0], .mHeroLv = who[1]}) : std::nullopt);
    }
    return units;
}

}  // namespace

// Expects a newly made row, since hero and leader units are appended to the lists rather than
// replacing them.
void QvRobotDT::read(const CsvRow& row) {
    mRobotId = row.integer("RobotId");
    mRobotName = row.text("RobotName");
    mRobotLv = row.integer("RobotLv");
    mHeadId = row.integer("HeadPor");
    mFrameId = row.integer("AvatarFra");
    mArchLv = row.integer("ArcherLv");
    mCastleLv = row.integer("CastleLv");
    mRobPower = row.real("RobotPower");

    mHeros.places = read_robot_places(row, "HeroCoord");
    for (int32_t i = 1; i <= MAX_GUARD; ++i) mHeros.units.push_back(read_robot_hero(row, std::to_string(i)));
    mLead.places = read_robot_places(row, "CenturionCoord");
    // The order is unit, level, number commanded. Unlike the other groups, a missing leader leaves
    // the list empty instead of holding an empty entry.
    if (const auto leader = get_csv_num_arry(row, "Centurion"); leader.size() == 3)
        mLead.units.push_back(Unit{.mCfgID = leader[0], .mHeroLv = leader[1], .mLeaderLv = leader[2]});
    mArmys = {read_robot_units(row, "ExForce", MAX_ARMY), read_robot_places(row, "ExForceCoord")};
    mBuilds = {read_robot_units(row, "Building", MAX_BUILD), read_robot_places(row, "BuildingCoord")};
}

const QvRobotDT* get_robot_data(int32_t robot) { return table_of<QvRobotDT>().find(robot); }
const std::vector<QvRobotDT>& get_all_robots() { return table_of<QvRobotDT>().rows(); }

int64_t cal_robot_team_power(int32_t robot) {
    const QvRobotDT* row = get_robot_data(robot);
    // Converting a double that does not fit into int64_t is undefined, so the power is first held
    // between 0 and 9e18, just under the type's limit of about 9.22e18. A negative power becomes
    // 0.
    return row ? static_cast<int64_t>(std::clamp(row->mRobPower, 0.0, 9e18)) : 0;
}
