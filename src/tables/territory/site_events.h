#pragma once

#include <string>
#include <vector>

#include "tables/table.h"

enum EventType : int32_t {
    EVENT_TYPE_BOX = 1,
    EVENT_TYPE_TRUCK = 2,
    EVENT_TYPE_RESIDEND = 3,  // settlers
    EVENT_TYPE_DUST = 4,      // a graveyard
    EVENT_TYPE_HERO = 5,
    EVENT_TYPE_LEAD = 6,
    EVENT_TYPE_BUSINESSMAN = 7,
    EVENT_TYPE_BANDIT = 8,
};

/// Something that happens on the map: it is fought for, and then has a reward or a wanderer waiting.
struct JXEventCsv {
    int32_t mEventID = 0, mEventType = 0;
    int32_t mCityNum = 0, mAppearanceLv = 0;
    int32_t mCostID = 0, mCostNum = 0;  // of every reward after the first
    std::vector<double> mInnHero;       // the wanderer, and his grade

    static constexpr std::string_view kFile = "tables/Config_Event.csv";
    int32_t key() const { return mEventID; }
    void read(const CsvRow& row);

    bool is_wanderer() const { return mEventType == EVENT_TYPE_HERO || mEventType == EVENT_TYPE_LEAD; }
};
inline const JXEventCsv* get_cfg_event_data(int32_t event) { return table_of<JXEventCsv>().find(event); }

struct JXEventCoordCsv {
    int32_t mEventGroup = 0;
    std::string mCoordGroup;

    static constexpr std::string_view kFile = "tables/Config_EventCoord.csv";
    int32_t key() const { return mEventGroup; }
    void read(const CsvRow& row);
};

/// A line of gossip, or what is said of one event.
struct JXDiaCsv {
    int32_t mDiaID = 0, mDiaType = 0;
    std::string mDiaContent;
    double mProportion = 0;  // an event's line counts once for every 10
    int32_t mEventID = 0;

    static constexpr std::string_view kFile = "tables/Config_Dia.csv";
    int32_t key() const { return mDiaID; }
    int32_t group() const { return mEventID > 0 ? mEventID : 0; }
    void read(const CsvRow& row);
};
inline const std::vector<const JXDiaCsv*>& get_common_dia_data() { return table_of<JXDiaCsv>().group(0); }
const JXDiaCsv* get_cfg_event_dia_data(int32_t event);
/// Never the line that was shown last.
const JXDiaCsv* get_rand_dia_data(int32_t event, int32_t last_line = 0);
