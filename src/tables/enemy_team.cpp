/*
 * Reads enemy teams, one row each, and finds them by id. The numbered columns go through one
 * template, whose unit type follows from the array being filled.
 */
#include "tables/enemy_team.h"

#include "base/cells.h"
#include "tables/load_table.h"

namespace {

/// A cell such as "10101|30|5": unit, level and, for heroes, grade. Fewer than two numbers leave the place empty.
template <class Unit>
std::optional<Unit> read_unit(const CsvRow& row, const std::string& column) {
    const auto numbers = get_csv_num_arry(row, column);
    if (numbers.size() < 2) return std::nullopt;
    Unit unit;
    unit.mCfgID = numbers[0];
    unit.mHeroLv = numbers[1];
    // Compiled only for units that have a grade: "10101|30" gives a hero grade 0, while other
    // units ignore a third number.
    if constexpr (requires { unit.mColor; }) unit.mColor = numbers.size() > 2 ? numbers[2] : 0;
    return unit;
}

template <class Places>
void read_units(const CsvRow& row, const std::string& column, Places& places) {
    for (size_t i = 0; i < places.size(); ++i) {
        // The array's size decides how many columns are read; index 0 reads "Hero1". The inner
        // value_type takes the unit out of its optional.
        places[i] = read_unit<typename Places::value_type::value_type>(row, column + std::to_string(i + 1));
    }
}

}  // namespace

void PvETeamCsv::read(const CsvRow& row) {
    id = row.integer("CfgID");
    read_units(row, "Hero", mHeros);
    read_units(row, "Building", mBuild);
    read_units(row, "ExForce", mArmY);
    mLeadDT = read_unit<PvELeadDT>(row, "Centurion");
    mformID = row.integer("ExForceLayout");
    mArchLv = row.integer("ArcherLv");
    mCastleLv = row.integer("CastleLv");
}

const PvETeamCsv* get_pve_team(int32_t team) { return table_of<PvETeamCsv>().find(team); }

template void load_table<PvETeamCsv>();
