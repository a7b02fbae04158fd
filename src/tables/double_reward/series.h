#pragma once

#include <string>

#include "tables/table.h"

/// The words of an event that doubles the rewards of another system. When it runs, the server says.
struct ActCsvDouble {
    int32_t mActID = 0;
    std::string mActName;
    int32_t mStartTime = 0, mEndTime = 0, mCDTime = 0;
    int32_t mText1 = 0, mText2 = 0;  // its story, and what it does

    static constexpr std::string_view kFile = "tables/Config_DoubleSeries.csv";
    int32_t key() const { return mActID; }
    void read(const CsvRow& row);
};

inline const ActCsvDouble* get_act_double_data(int32_t activity) { return table_of<ActCsvDouble>().find(activity); }
