#pragma once

#include <map>
#include <string>
#include <vector>

#include "tables/table.h"

/// One thing that the player can open: where it hangs in the module tree, when it is shown, open, over and reset, and
/// what it is called. The rules that read the conditions are in module_rules.h.
struct SystemCsv {
    int32_t mSystemId = 0;
    std::string mSystemRes;
    int32_t mRoot1 = 0, mRoot2 = 0, mRoot3 = 0;  // big module, what it holds, tab; 0: the thing above itself

    // Conditions: their kinds (RULE_ID_*), and their parameters, which each kind reads in its own way
    int32_t mShowCdt = 0, mHideCdt = 0, mOpenCdt = 0, mCloseCdt = 0, mResetCdt = 0;
    std::string mShowPara, mHidePara, mOpenPara, mClosePara, mResetPara;

    bool mHideTime = false;  // an event that doesn't tell how long it still runs
    std::string mMainSystemNa, mSystemNa;
    std::string mRuleDesc;                 // the id of its rules' text
    int32_t mMainTextId = 0, mTextId = 0;  // of its name: the first one that it has
    int32_t mTipsType = 0;                 // above 0: while locked, a panel tells what it will bring
    int32_t mSubTipsID = 0;
    std::string mSubDesc;

    static constexpr std::string_view kFile = "tables/Config_System.csv";
    int32_t key() const { return mSystemId; }
    void read(const CsvRow& row);
};

/// A place in the module tree.
struct ModuleNode {
    int32_t mSystemId = 0;  // 0 where only what lies below it is known
    std::map<int32_t, ModuleNode> subTab;
};

/// The big modules by number. Each also stands below itself as number 0.
const std::map<int32_t, ModuleNode>& get_system_map();
/// The shop's tabs in the order of the table, which is that of the shop's pages.
const std::vector<int32_t>& get_system_shops();

void load_system_cfg();
inline const SystemCsv* get_system_cfg(int32_t system) { return table_of<SystemCsv>().find(system); }
