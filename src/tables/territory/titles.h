#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "base/cells.h"
#include "tables/territory/prerogative.h"

/// A title of the peerage. Their ids follow each other, the lowest first.
struct JXLandTitleCsv {
    int32_t mNobilityId = 0;
    std::string mNobilityNa;
    std::set<int32_t> mTaskId;  // that lead to it
    std::map<int32_t, int64_t> mDailyReward;
    std::vector<ItemCount> mNobilityReward;  // for reaching it
    std::set<int32_t> mPrivilegeIds;
    std::string mNobilityRes;

    static constexpr std::string_view kFile = "tables/Config_Knighthood.csv";
    int32_t key() const { return mNobilityId; }
    void read(const CsvRow& row);

    const JXPrerogativeCsv* get_privilege_cfg(int32_t group) const;
    std::vector<ItemCount> daily_items() const;
    std::string picture() const { return "land/common/" + mNobilityRes + ".png"; }
};

struct JXLandTTaskCsv {
    int32_t mTaskID = 0, mTaskKind = 0, mTaskLv = 0;
    std::string mTaskDes;
    std::vector<double> mTaskPara;

    static constexpr std::string_view kFile = "tables/Config_KihTask.csv";
    int32_t key() const { return mTaskID; }
    void read(const CsvRow& row);

    int64_t target() const { return static_cast<int64_t>(number_at(mTaskPara, 0)); }
};

inline const JXLandTitleCsv* get_land_title_data(int32_t title) { return table_of<JXLandTitleCsv>().find(title); }
inline const JXLandTTaskCsv* get_land_title_task_data(int32_t task) { return table_of<JXLandTTaskCsv>().find(task); }
/// Every benefit that any title grants, as the lowest such title has it.
std::set<int32_t> get_all_privilege();
/// The lowest title and the highest; 0 and 0 without any.
std::pair<int32_t, int32_t> get_pri_cfg_param();
