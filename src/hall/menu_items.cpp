#include "hall/menu_items.h"

#include <algorithm>

#include "base/cells.h"
#include "base/text.h"
#include "common/hub/hub.h"
#include "gifts/daily_deals.h"
#include "gifts/menu_news.h"
#include "gifts/records/offers.h"
#include "tables/activity/ids.h"
#include "tables/gifts/ids.h"
#include "tables/module_rules.h"

namespace {

using Built = CfgMenuITM::Built;

Built yes_if(bool holds) { return holds ? Built::Yes : Built::No; }
Built always() { return Built::Yes; }
Built never() { return Built::No; }  // comes in another one's place, or afterwards
Built by_answer() { return Built::Ask; }

/// The buttons that there can be: what each opens, and whether a new menu has it while its system runs.
struct KnownButton {
    std::string_view name;
    int32_t feature;
    Built (*built)();
};
constexpr KnownButton kButtons[] = {
    {"fuliBtn", F_FULI_ID, always},
    {"activityBtn", SID_ACT, [] { return yes_if(getActOpenState()); }},
    {"rechargeBtn", SID_SCHD, by_answer},
    {"mrczBtn", G_MRCZ_SYS_ID, never},
    {"LimitBtn", SID_SXLB, by_answer},
    {"SLZXBtn", G_SLZX_SYS_ID, never},
    {"OnlineBtn", G_ZSJL_SYS_ID, by_answer},
    {"7DayBtn", SID_ACT_7DAY, by_answer},
    {"hlxzBtn", ACT_HLXZ_ID, [] { return yes_if(checkIsGiftGiveActTime()); }},
    {"kfqhBtn", ACT_KFQH_ID, by_answer},
    {"DailyBtn", SID_DAILY_BUY, never},
    {"hdunsBtn", ACT_HDYX_ID, never},
    {"chaoZBtn", G_TZLB_SYS_ID, always},
    {"xshouBtn", G_XSLB_SYS_ID, [] { return yes_if(!is_chzhu_open() && is_in_its_time(G_XSLB_SYS_ID)); }},
    {"hyzhanBtn", G_MLLB_SYS_ID, always},
    {"zhulBtn", G_ZHULI_SYS_ID, [] { return yes_if(is_chzhu_open()); }},
};

const KnownButton* find_button(std::string_view name) {
    const auto found = std::ranges::find(kButtons, name, &KnownButton::name);
    return found == std::end(kButtons) ? nullptr : found;
}

/// What holds before anybody asks the feature itself. None: it runs, and has the last word.
std::optional<bool> is_shown_by_state(const CfgMenuITM& entry) {
    if (entry.mNodeN == "DailyBtn") return !daily_deals().deals.empty();
    // The chaos hero is announced before he can be had.
    if (!check_menu_system_open(entry.mSysID)) return entry.mSysID == ACT_HDYX_ID && get_modoule_ShowSt(ACT_HDYX_ID);
    if (check_menu_system_close(entry.mSysID)) return false;
    return {};
}

bool has_city_row(int32_t system) {
    const CfgMenuITM* entry = get_item_menu(system);
    return entry && (entry->mWhere == 0 || entry->mWhere == 1);
}

}  // namespace

void CfgMenuITM::read(const CsvRow& row) {
    mbShow = row.flag("IsShow");
    mWhere = row.integer("where");
    mSysID = row.integer("sysID");
    mMenuN = row.text("name");
    mRedID = row.integer("redId");
    mNodeN = row.text("itmNm");
    mbOnce = row.flag("isTk");
    const std::string barred_by = row.text("itmOnly");
    for (const std::string_view name : string_split(barred_by, '|')) {
        if (!name.empty()) mDelNd.emplace_back(name);
    }
    mDelId = split_strs_to_number(row.text("sysOnly"), '|');
    mIcnRs = row.text("icnRes");
}

Built CfgMenuITM::menu_init_check_show() const {
    if (mbShow) return Built::Yes;
    if (const auto shown = is_shown_by_state(*this)) return yes_if(*shown);
    const KnownButton* button = find_button(mNodeN);
    return button ? button->built() : Built::No;
}

bool CfgMenuITM::check_menu_is_show() const {
    if (const auto shown = is_shown_by_state(*this)) return *shown;
    if (mNodeN == "activityBtn") return getActOpenState();
    return mNodeN != "hlxzBtn" || checkIsGiftGiveActTime();
}

void CfgMenuITM::open_menu_view() const {
    if (const KnownButton* button = find_button(mNodeN)) get_main_ctrl().open_window(button->feature);
}

void load_menu_items() { table_of<CfgMenuITM>().load(); }

std::vector<const CfgMenuITM*> get_order_menu_items() {
    std::vector<const CfgMenuITM*> entries;
    for (const CfgMenuITM& entry : table_of<CfgMenuITM>().rows()) {
        if (get_item_menu(entry.mSysID) == &entry) entries.push_back(&entry);
    }
    return entries;
}

bool check_menu_system_open(int32_t system) {
    const CfgMenuITM* entry = get_item_menu(system);
    if (!entry) return false;
    if (entry->mbShow) return true;
    return system == G_ZHULI_SYS_ID ? is_chzhu_open() : get_modoule_openSt(system);
}

bool check_menu_system_close(int32_t system) {
    if (!get_item_menu(system)) return true;
    return system == G_ZHULI_SYS_ID ? !is_chzhu_open() : get_modoule_CloseSt(system);
}

bool is_in_city_menu(const CfgMenuITM& entry) {
    if (entry.mSysID == G_XSLB_SYS_ID && is_chzhu_open() && has_city_row(SID_SCHD)) return false;
    if (entry.mSysID == ACT_HDYX_ID && is_milicn_join_city_menu() && has_city_row(G_MLLB_SYS_ID)) return false;
    return has_city_row(entry.mSysID);
}

bool is_in_battle_menu(const CfgMenuITM& entry) {
    constexpr int32_t kOffersThatEnd[] = {SID_SCHD, SID_SXLB, SID_ACT_7DAY, G_ZSJL_SYS_ID};
    return std::ranges::find(kOffersThatEnd, entry.mSysID) != std::end(kOffersThatEnd);
}
