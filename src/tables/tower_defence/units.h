#pragma once

#include "tables/table.h"

// What units cost and gain during a tower-defence battle, who may come along, and the battle's constants.

/// One level of everybody whose "TDup" names this row's id.
struct TdUpCsv {
    int32_t mUpID = 0, mLevel = 0;
    int32_t mCosts = 0;  // gold; the first level's is the price of placing. A leader pays in monsters beaten.
    double mBonus = 0;   // this share of its life and attack comes on top
    std::string mProps;  // "property,value|…": set outright

    static constexpr std::string_view kFile = "tables/cfgPVE/tower/Config_T_UpCost.csv";
    int64_t key() const { return joined_key(mUpID, mLevel); }
    void read(const CsvRow& row);

    std::string bonus_attributes() const;  // as operations
    std::string build_prop_value() const;  // `mProps`, as the JSON that a battle's object takes
};

/// Who may come along into a level.
struct TdPoolCsv {
    int32_t mPoolID = 0;
    std::vector<int32_t> mKinds;   // of units, in the order of their pages
    std::vector<int32_t> mBanned;  // units

    static constexpr std::string_view kFile = "tables/cfgPVE/tower/Config_T_Pool.csv";
    int32_t key() const { return mPoolID; }
    void read(const CsvRow& row);
};

struct TdConst {
    double mVa1 = 0, mVa2 = 0;
};

void load_td_up_cost();
void load_td_crdpol_cfg();
void load_td_config();

const TdUpCsv* get_td_up_prop(int32_t upgrade, int32_t level);
const TdPoolCsv* get_td_pool(int32_t pool);
TdConst get_td_const(std::string_view key);  // zeros for one that the table lacks
