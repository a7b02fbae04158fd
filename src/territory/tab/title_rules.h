#pragma once

#include <vector>

#include "protocol/territory_tax.h"
#include "tables/territory/titles.h"

/// A benefit as the peerage panel lists it for one title.
struct TitlePrivilege {
    enum Is { Kept, Raised, New, Locked };
    const JXPrerogativeCsv* row;
    Is is;
};
/// What a title grants, compared with the one before it; then what only higher ones do.
std::vector<TitlePrivilege> list_privileges(const JXLandTitleCsv& title, const JXLandTitleCsv* before);

/// The tasks that lead to a title with the player's progress, the unfinished ones first.
std::vector<TitleTask> list_title_tasks(const JXLandTitleCsv& title, const std::vector<TitleTask>& progress);
