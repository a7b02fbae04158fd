#include "tables/race_job.h"

#include "tables/game_text.h"
#include "tables/load_table.h"

void RaceCsv::read(const CsvRow& row) {
    mRaceIndex = row.integer("RaceIndex");
    mRaceID = row.integer("RaceID");
    mRaceIco = row.text("Icon");
    mRaceName = row.text("Name");
    mTextId = row.integer("TextID");
    if (mTextId > 0) mRaceName = get_text_info(mTextId);
}

void JobCsv::read(const CsvRow& row) {
    mJobID = row.integer("JobID");
    mName = row.text("Name");
    mIcon = row.text("Icon");
    mDesc = row.text("Desc");
}

void UnitActiveCsv::read(const CsvRow& row) {
    mUnitID = row.integer("UnitID");
    mActiveItemID = row.integer("ActiveItemID");
    mActiveItemNum = row.integer("ActiveItemNum");
    mApplyNum = row.integer("Para", 10);
}

const RaceCsv& get_race_of(int32_t race) {
    static const RaceCsv none;
    const RaceCsv* row = table_of<RaceCsv>().find(race);
    return row ? *row : none;
}

const std::vector<RaceCsv>& get_all_race_data() { return table_of<RaceCsv>().rows(); }

const JobCsv& get_job_of(int32_t job) {
    static const JobCsv none;
    const JobCsv* row = table_of<JobCsv>().find(job);
    return row ? *row : none;
}

const UnitActiveCsv* get_unit_active_data(int32_t unit) { return table_of<UnitActiveCsv>().find(unit); }

int32_t get_army_counts(int32_t unit) {
    const UnitActiveCsv* row = get_unit_active_data(unit);
    return row ? row->mApplyNum : 0;
}

template void load_table<UnitActiveCsv>();
template void load_table<JobCsv>();
template void load_table<RaceCsv>();
