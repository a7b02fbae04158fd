/*
 * Fills event, coordinate-group and dialogue rows from their CSV tables and picks a line of talk
 * to show. A random pick starts from the common lines, weights in the event's own line, drops the
 * line shown last and draws from what remains. The table rows stay untouched, since the mixing is
 * done on a local copy.
 */
#include "tables/territory/site_events.h"

#include "base/cells.h"
#include "base/random.h"
#include "tables/load_table.h"

void JXEventCsv::read(const CsvRow& row) {
    mEventID = row.integer("EventID");
    mEventType = row.integer("EventType");
    mCityNum = row.integer("CityNum");
    mAppearanceLv = row.integer("AppearanceLv");
    mCostID = row.integer("CostID");
    mCostNum = row.integer("CostNum");
    mInnHero = split_strs_to_number(row.text("InnHero"), ',');
}

void JXEventCoordCsv::read(const CsvRow& row) {
    mEventGroup = row.integer("EventGroup");
    mCoordGroup = row.text("CoordGroup");
}

void JXDiaCsv::read(const CsvRow& row) {
    mDiaID = row.integer("DiaID");
    mDiaType = row.integer("DiaType");
    mDiaContent = row.text("DiaContent");
    mProportion = row.real("Proportion");
    mEventID = row.integer("EventID");
}

const JXDiaCsv* get_cfg_event_dia_data(int32_t event) {
    const auto& lines = table_of<JXDiaCsv>().group(event);
    // Group 0 holds the common lines, so without the check on `event` an id of 0 would pass one
    // off as the event's own. With several lines for one event, the last in the group wins.
    return event > 0 && !lines.empty() ? lines.back() : nullptr;
}

const JXDiaCsv* get_rand_dia_data(int32_t event, int32_t last_line) {
    std::vector<const JXDiaCsv*> lines = get_common_dia_data();
    const JXDiaCsv* own = get_cfg_event_dia_data(event);
    // The quotient is cut to a whole number: a proportion of 25 adds two copies, and one below 10
    // adds none.
    if (own && own->mDiaID > 0 && own->mProportion > 0)
        lines.insert(lines.end(), static_cast<size_t>(own->mProportion / 10), own);
    // This removes all copies of the event's line too if it was shown last, so the list can end up
    // empty.
    std::erase_if(lines, [last_line](const JXDiaCsv* line) { return line->mDiaID == last_line; });
    return lines.empty() ? nullptr : lines[static_cast<size_t>(LCRandAB(0, std::ssize(lines) - 1))];
}

template void load_table<JXEventCsv>();
template void load_table<JXEventCoordCsv>();
template void load_table<JXDiaCsv>();
