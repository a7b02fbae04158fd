#pragma once

#include <string>
#include <vector>

#include "tables/table.h"

/// The benefits that the territory reckons with, by their groups.
enum PrivilegeGroup : int32_t {
    PRIVILEGE_CITY_TAX = 1,
    PRIVILEGE_FREE_BOUNTIES = 2,
    PRIVILEGE_GOLD_MINE = 3,
    PRIVILEGE_RUNE_MINE = 4,
    PRIVILEGE_MORE_BOUNTIES = 5,
};

/// A benefit that a title, a spring or the member privilege grants.
struct JXPrerogativeCsv {
    int32_t mPrivilegeId = 0;
    int32_t mSystemUse = 0;       // who grants it
    int32_t mPrivilegeGroup = 0;  // those of one group are levels of one benefit
    std::string mPrivilegeDesc;
    std::string mPrivilegePara;   // its value
    int32_t mPercent = 0;         // above 0: that is a share
    int32_t mDuration = 0;        // hours, of a spring's
    int32_t mPrivilegeColor = 0;  // 1 to 5
    std::string mPrivilegeName, mPrivilegeRes;

    static constexpr std::string_view kFile = "tables/Config_Prerogative.csv";
    int32_t key() const { return mPrivilegeId; }
    int32_t group() const { return mSystemUse; }
    void read(const CsvRow& row);

    double value() const;
    std::string showPara() const;  // "15%", or the value as it stands
    std::string_view getBuffNameColor() const;
    std::string getBuffBgRes() const;  // "" for an unknown quality
    std::string getBuffIcon() const { return "icons/icnskill/" + mPrivilegeRes + ".png"; }
};

inline const JXPrerogativeCsv* get_prerogative_data(int32_t id) { return table_of<JXPrerogativeCsv>().find(id); }

/// What the member privilege grants, as numbered lines.
std::vector<std::string> get_member_privilege_lines();

void load_prerogative_cfg();
