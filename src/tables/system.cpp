#include "tables/system.h"

#include "tables/game_text.h"
#include "tables/system_ids.h"

void SystemCsv::read(const CsvRow& row) {
    mSystemId = row.integer("SystemID");
    mSystemRes = row.text("SystemRes");
    mRoot1 = row.integer("Root1");
    mRoot2 = row.integer("Root2");
    mRoot3 = row.integer("Root3");
    mShowCdt = row.integer("ShowCdt");
    mShowPara = row.text("ShowPara");
    mHideCdt = row.integer("HideCdt");
    mHidePara = row.text("HidePara");
    mOpenCdt = row.integer("OpenCdt");
    mOpenPara = row.text("OpenPara");
    mCloseCdt = row.integer("CloseCdt");
    mClosePara = row.text("ClosePara");
    mResetCdt = row.integer("ResetCdt");
    mResetPara = row.text("ResetTime");
    mHideTime = row.integer("HideTime") > 0;
    mRuleDesc = row.text("RuleDesc");
    mTipsType = row.integer("TipsType");
    mMainSystemNa = row.text("MainSystemNa");
    mMainTextId = row.integer("MainSystemTextID");
    mTextId = row.integer("SystemTextID");
    mSubTipsID = row.integer("SubTipsID");

    mSystemNa = get_game_text(mMainTextId > 0 ? mMainTextId : mTextId, "name");
    mSubDesc = get_game_text(mSubTipsID, "ddddddd");
}

namespace {

struct SystemTree {
    std::map<int32_t, ModuleNode> modules;
    std::vector<int32_t> shops;
};

/// Tabs 1 to 9 stand for themselves; 21 is the first tab within tab 2.
void place_tab(ModuleNode& module, const SystemCsv& row) {
    if (row.mRoot3 >= 100) return;
    const bool nested = row.mRoot3 >= 10;
    const int32_t tab = nested ? row.mRoot3 / 10 : row.mRoot3;
    ModuleNode& node = module.subTab.try_emplace(tab, ModuleNode{row.mSystemId, {}}).first->second;
    if (nested && row.mRoot3 % 10 != 0) node.subTab[row.mRoot3 % 10] = {row.mSystemId, {}};
}

void place(std::map<int32_t, ModuleNode>& modules, const SystemCsv& row) {
    ModuleNode& big = modules[row.mRoot1];
    if (row.mRoot2 == 0 && row.mRoot3 == 0) big.mSystemId = row.mSystemId;
    ModuleNode& module = big.subTab[row.mRoot2];
    if (row.mRoot3 == 0) {
        module.mSystemId = row.mSystemId;
    } else {
        place_tab(module, row);
    }
}

}  // namespace

void load_system_cfg() {
    table_of<SystemCsv>().load();
    SystemTree tree;
    for (const SystemCsv& row : table_of<SystemCsv>().rows()) {
        place(tree.modules, row);
        const bool in_shop = row.mRoot1 == MODULE_MAIN && row.mRoot2 == SUBMOD_SHOP;
        if (in_shop && row.mRoot3 != 0) tree.shops.push_back(row.mSystemId);
    }
    reloadable<SystemTree>().replace(std::move(tree));
}

const std::map<int32_t, ModuleNode>& get_system_map() { return reloadable<SystemTree>()->modules; }
const std::vector<int32_t>& get_system_shops() { return reloadable<SystemTree>()->shops; }
