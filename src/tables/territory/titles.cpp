/*
 * Reads the peerage titles and their tasks, and answers which benefits the titles grant. A title
 * stores only privilege ids, which are resolved through the prerogative table at the time of
 * asking, so reading a title needs no other table. Ids are kept in sets, which drops duplicates
 * and fixes ascending order.
 */
#include "tables/territory/titles.h"

#include <algorithm>

#include "tables/load_table.h"

void JXLandTitleCsv::read(const CsvRow& row) {
    mNobilityId = row.integer("NobilityId");
    mNobilityNa = row.text("NobilityNa");
    for (const int32_t task : get_csv_num_arry(row, "TaskId")) mTaskId.insert(task);
    mDailyReward = get_csv_key_val_map(row, "DailyReward", ShortEntry::Keep);
    mNobilityReward = get_csv_id_count_arry(row, "NobilityRe", ShortEntry::Keep);
    for (const int32_t privilege : get_csv_num_arry(row, "PrivilegeId")) mPrivilegeIds.insert(privilege);
    mNobilityRes = row.text("NobilityRes");
}

const JXPrerogativeCsv* JXLandTitleCsv::get_privilege_cfg(int32_t group) const {
    for (const int32_t id : mPrivilegeIds) {
        const JXPrerogativeCsv* privilege = get_prerogative_data(id);
        // Ids are tried in ascending order, so the lowest id of the group wins; ids without a row
        // are skipped.
        if (privilege && privilege->mPrivilegeGroup == group) return privilege;
    }
    return nullptr;
}

std::vector<ItemCount> JXLandTitleCsv::daily_items() const {
    std::vector<ItemCount> items;
    // The map yields one entry for each item, in ascending order of item id.
    for (const auto& [item, count] : mDailyReward) items.push_back({item, count});
    return items;
}

void JXLandTTaskCsv::read(const CsvRow& row) {
    mTaskID = row.integer("TaskID");
    mTaskKind = row.integer("TaskKind");
    mTaskLv = row.integer("TaskLv");
    mTaskDes = row.text("TaskDes");
    mTaskPara = split_strs_to_number(row.text("TaskPara"), ',');
}

std::set<int32_t> get_all_privilege() {
    std::set<int32_t> lowest, groups;
    for (const JXLandTitleCsv& title : table_of<JXLandTitleCsv>().rows()) {
        for (const int32_t id : title.mPrivilegeIds) {
            const JXPrerogativeCsv* privilege = get_prerogative_data(id);
            // The first id met for a group is kept and later ones are skipped: if the first title
            // has ids 11 and 12 of groups 1 and 2, and the next has 21 of group 1, the result is
            // 11 and 12. Titles come in the file's order, so the lowest has to stand first. An id
            // without a row has no group and is kept as it is.
            if (!privilege || groups.insert(privilege->mPrivilegeGroup).second) lowest.insert(id);
        }
    }
    return lowest;
}

std::pair<int32_t, int32_t> get_pri_cfg_param() {
    const std::vector<JXLandTitleCsv>& titles = table_of<JXLandTitleCsv>().rows();
    // `minmax_element` returns end iterators for an empty range, which must not be dereferenced
    // below.
    if (titles.empty()) return {};
    const auto [lowest, highest] = std::ranges::minmax_element(titles, {}, &JXLandTitleCsv::mNobilityId);
    return {lowest->mNobilityId, highest->mNobilityId};
}

template void load_table<JXLandTitleCsv>();
template void load_table<JXLandTTaskCsv>();
