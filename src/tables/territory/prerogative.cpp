#include "tables/territory/prerogative.h"

#include <algorithm>

#include "base/format.h"

void JXPrerogativeCsv::read(const CsvRow& row) {
    mPrivilegeId = row.integer("PrivilegeId");
    mSystemUse = row.integer("SystemUse");
    mPrivilegeGroup = row.integer("PrivilegeGroup");
    mPrivilegeDesc = row.text("PrivilegeDesc");
}

std::vector<std::string> get_member_privilege_lines() {
    constexpr int32_t kMemberPrivilege = 2;
    std::vector<const JXPrerogativeCsv*> rows = table_of<JXPrerogativeCsv>().group(kMemberPrivilege);
    std::ranges::sort(rows, {}, &JXPrerogativeCsv::mPrivilegeId);
    std::vector<std::string> lines;
    for (const JXPrerogativeCsv* row : rows)
        lines.push_back(format_text("%d.%s", {lines.size() + 1, row->mPrivilegeDesc}));
    return lines;
}

void load_prerogative_cfg() { table_of<JXPrerogativeCsv>().load(); }
