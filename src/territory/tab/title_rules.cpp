#include "territory/tab/title_rules.h"

#include <algorithm>

std::vector<TitlePrivilege> list_privileges(const JXLandTitleCsv& title, const JXLandTitleCsv* before) {
    std::vector<TitlePrivilege> listed;
    for (const int32_t id : title.mPrivilegeIds) {
        const JXPrerogativeCsv* row = get_prerogative_data(id);
        if (!row) continue;
        if (!before || before->mPrivilegeIds.contains(id)) {
            listed.push_back({row, TitlePrivilege::Kept});
        } else {
            listed.push_back(
                {row, before->get_privilege_cfg(row->mPrivilegeGroup) ? TitlePrivilege::Raised : TitlePrivilege::New});
        }
    }
    for (const int32_t id : get_all_privilege()) {
        const JXPrerogativeCsv* row = get_prerogative_data(id);
        if (row && !title.get_privilege_cfg(row->mPrivilegeGroup)) listed.push_back({row, TitlePrivilege::Locked});
    }
    return listed;
}

std::vector<TitleTask> list_title_tasks(const JXLandTitleCsv& title, const std::vector<TitleTask>& progress) {
    std::vector<TitleTask> tasks;
    for (const int32_t id : title.mTaskId) {
        const auto told = std::ranges::find(progress, id, &TitleTask::mTaskId);
        tasks.push_back(told == progress.end() ? TitleTask{id} : *told);
    }
    std::ranges::stable_sort(tasks, {}, &TitleTask::mState);
    return tasks;
}
