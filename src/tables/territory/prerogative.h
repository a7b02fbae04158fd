#pragma once

#include <string>
#include <vector>

#include "tables/table.h"

/// A benefit that a title, a spring or the member privilege grants.
struct JXPrerogativeCsv {
    int32_t mPrivilegeId = 0;
    int32_t mSystemUse = 0;       // who grants it
    int32_t mPrivilegeGroup = 0;  // those of one group are levels of one benefit
    std::string mPrivilegeDesc;

    static constexpr std::string_view kFile = "tables/Config_Prerogative.csv";
    int32_t key() const { return mPrivilegeId; }
    int32_t group() const { return mSystemUse; }
    void read(const CsvRow& row);
};

/// What the member privilege grants, as numbered lines.
std::vector<std::string> get_member_privilege_lines();

void load_prerogative_cfg();
