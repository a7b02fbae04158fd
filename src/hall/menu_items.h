#pragma once

#include <string>
#include <vector>

#include "tables/table.h"

/// A feature's button at the left edge of the hall. The order of the table is the order on the screen.
struct CfgMenuITM {
    bool mbShow = false;  // whatever the state of its system
    int32_t mWhere = 0;   // 0 and 1: in the city too
    int32_t mSysID = 0;
    std::string mMenuN;  // for who reads the table
    int32_t mRedID = 0;  // its dot; 0: none
    std::string mNodeN;
    bool mbOnce = false;              // opens by itself once a day, as soon as its button is there
    std::vector<std::string> mDelNd;  // doesn't come while one of these buttons is there
    std::vector<double> mDelId;       // their systems
    std::string mIcnRs;

    static constexpr std::string_view kFile = "tables/Config_MenuItem.csv";
    int32_t key() const { return mSysID; }
    void read(const CsvRow& row);

    enum class Built {
        No,
        Yes,
        Ask,  // only the server knows: its answer brings the button
    };
    /// Whether a menu that is being built gets this button,
    Built menu_init_check_show() const;
    /// and whether one that stands may still get it.
    bool check_menu_is_show() const;

    void open_menu_view() const;  // nothing for a name that no feature has
};

void load_menu_items();
inline const CfgMenuITM* get_item_menu(int32_t system) { return table_of<CfgMenuITM>().find(system); }
/// In the table's order. Of two rows for one system the later one counts.
std::vector<const CfgMenuITM*> get_order_menu_items();

// A system without a row is locked and over.
bool check_menu_system_open(int32_t system);
bool check_menu_system_close(int32_t system);

/// Which of the buttons that it holds each menu shows.
bool is_in_city_menu(const CfgMenuITM& entry);
bool is_in_battle_menu(const CfgMenuITM& entry);
