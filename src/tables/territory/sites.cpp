/*
 * Reads the territory's sites, map links and building looks from CSV rows, and gathers lists of
 * sites for callers. Coordinate cells go through one helper that turns text into points, and a
 * site's texts may be replaced by those of a text id. The list functions return pointers into the
 * table's own rows, so the results are valid only as long as those rows are.
 */
#include "tables/territory/sites.h"

#include "tables/game_text.h"
#include "tables/load_table.h"

namespace {

std::vector<PointCell> read_places(const CsvRow& row, std::string_view column) {
    std::vector<PointCell> places;
    for (const std::string& piece : get_csv_str_arry(row, column)) {
        const std::vector<double> numbers = split_strs_to_number(piece, ',');
        // A piece with fewer than two numbers is dropped, and numbers past the second are ignored:
        // "3,4,9" gives the point 3, 4.
        if (numbers.size() >= 2) places.push_back({numbers[0], numbers[1]});
    }
    // A blank or unusable cell still yields one default point, so callers may take the first
    // element unchecked.
    if (places.empty()) places.emplace_back();
    return places;
}

}  // namespace

void JXTerritoryCsv::read(const CsvRow& row) {
    mTerritoryId = row.integer("TerritoryId");
    mUrbanId = row.integer("UrbanId");
    mTerritoryType = row.integer("TerritoryType");
    mHeaderName = row.text("HeaderName");
    mTerrConfigId = row.integer("TerrConfigId");
    mTerritoryName = row.text("TerritoryName");
    mShowType = row.integer("ShowType");
    mTerritoryDesc = row.text("TerritoryDesc");
    mTaskDesc = row.text("RewardTaskDesc");
    mRecomLevel = row.real("RecomLevel");
    mChallengeRew = get_csv_id_count_arry(row, "ChallengeRew", ShortEntry::Keep);
    mStandbyRes = row.integer("StandbyRes");
    mOccupyRes = row.text("OccupyRes");
    mMainPass = row.integer("MainPass");
    mPassDete = row.integer("PassDete");
    mCopyId = row.integer("CopyId");
    mCopyDiff = row.real("CopyDiff");
    mbRandom = row.flag("RandomDec");
    mTerriCoord = read_places(row, "TerriCoord");
    mJumpCoord = read_places(row, "JumpCoord");
    mTextId = row.integer("TextID");
    // This call is given the id and both strings, so it has to follow the lines that read them.
    take_texts(mTextId, mTerritoryName, mTerritoryDesc);
    // For an id above 0 the text's `mPro1` replaces the HeaderName column, which thus counts only
    // for rows without a text id.
    if (mTextId > 0) mHeaderName = get_text_of(mTextId).mPro1;
}

void JXMapCsv::read(const CsvRow& row) {
    mMapId = row.integer("MapId");
    mTerritoryId = row.integer("TerritoryId");
    mTerriCoord = row.text("TerriCoord");
    mUseType = row.integer("UseType");
}

void JXBuildResCsv::read(const CsvRow& row) {
    mResId = row.integer("ResId");
    mBuildLv = row.integer("BuildLv");
    mBuildRes = row.text("BuildRes");
    mBuildShadow = row.text("BuildShadow");
    mClickArea = split_strs_to_number(row.text("ClickArea"), '|');
    mUpEffects = row.text("UpEffects");
    mFullEffects = row.text("FullEffects");
}

std::vector<const JXTerritoryCsv*> get_all_territory_data() {
    std::vector<const JXTerritoryCsv*> sites;
    for (const JXTerritoryCsv& row : table_of<JXTerritoryCsv>().rows()) {
        // When several rows share an id, only the one that the lookup finds is kept. The test
        // compares addresses, so the loop must bind `row` by reference; a copy would never match.
        if (get_territory_data(row.mTerritoryId) == &row) sites.push_back(&row);
    }
    return sites;
}

std::vector<const JXTerritoryCsv*> get_show_power_data() {
    std::vector<const JXTerritoryCsv*> sites;
    for (const JXTerritoryCsv& row : table_of<JXTerritoryCsv>().rows()) {
        // Rows with the same id are not filtered here, unlike in `get_all_territory_data`.
        if (row.mShowType == JXTerritoryCsv::Power) sites.push_back(&row);
    }
    return sites;
}

template void load_table<JXTerritoryCsv>();
template void load_table<JXMapCsv>();
template void load_table<JXBuildResCsv>();
