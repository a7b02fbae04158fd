#pragma once

#include <string>

#include "tables/table.h"

struct RaceCsv {
    int32_t mRaceIndex = 0;
    int32_t mRaceID = 0;
    std::string mRaceIco;
    std::string mRaceName;
    int32_t mTextId = 0;

    static constexpr std::string_view kFile = "tables/Config_UnitRace.csv";
    int32_t key() const { return mRaceID; }
    void read(const CsvRow& row);
    std::string getRaceIcon() const { return "icons/icnrace/" + mRaceIco; }
};

struct JobCsv {
    int32_t mJobID = 0;
    std::string mName, mIcon, mDesc;

    static constexpr std::string_view kFile = "tables/Config_UnitJob.csv";
    int32_t key() const { return mJobID; }
    void read(const CsvRow& row);
};

/// What wakes a leader, an army or a building up for the first time.
struct UnitActiveCsv {
    int32_t mUnitID = 0;
    int32_t mActiveItemID = 0, mActiveItemNum = 0;
    int32_t mApplyNum = 10;  // soldiers that one army puts on the battlefield

    static constexpr std::string_view kFile = "tables/Config_UnitActive.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mUnitID; }
    void read(const CsvRow& row);
};

const RaceCsv& get_race_of(int32_t race);         // an empty row for an unknown one, as for jobs
const std::vector<RaceCsv>& get_all_race_data();  // in the order of the race buttons
const JobCsv& get_job_of(int32_t job);

const UnitActiveCsv* get_unit_active_data(int32_t unit);
int32_t get_army_counts(int32_t unit);  // 0 for a unit without a row
