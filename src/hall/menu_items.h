#pragma once

#include <string>
#include <vector>

#include "tables/table.h"

/// A feature's button at the left edge of the hall. The order of the table is the order on the screen.
struct CfgMenuITM {
    bool mbShow = false;  // whatever the state of its system
    int32_t mWhere = 0;   // 0 and 1: in the city too
    int32_t mSysID = 0;
    int32_t mRedID = 0;  // its dot; 0: none
    std::string mNodeN;
    bool mbOnce = false;              // opens by itself once a day, when the player comes
    std::vector<std::string> mDelNd;  // stays away while one of these buttons is there
    std::string mIcnRs;

    static constexpr std::string_view kFile = "tables/Config_MenuItem.csv";
    int32_t key() const { return mSysID; }
    void read(const CsvRow& row);
};
void load_menu_items();

/// The buttons that the player can use now.
std::vector<const CfgMenuITM*> get_menu_show_items();

/// What stands below a button that waits for something: "01:23:45", "可领取". "" for all others.
std::string get_menu_clock(const CfgMenuITM& entry);
