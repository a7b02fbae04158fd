#include "hall/left_menu.h"

#include <algorithm>

#include "common/hub.h"
#include "common/red_dot.h"
#include "common/server_day.h"
#include "device/settings.h"
#include "hall/menu_items.h"
#include "player/events.h"
#include "tables/system.h"

namespace {

constexpr size_t MaxNum = 2;  // buttons that stay when the menu is folded
constexpr float kRow = 146, kTop = 18, kArrow = 66;

/// The campaign has only the offers that end.
constexpr int32_t kCampaign[] = {SID_SCHD, SID_SXLB, SID_ACT_7DAY, G_ZSJL_SYS_ID};

const CfgMenuITM& entry_of(int32_t system) { return *table_of<CfgMenuITM>().find(system); }

}  // namespace

LeftMenu::LeftMenu(Place place) : SlidingBar({-1, 0}, 40), place_(place), ui_(load<LeftMenuLayout>(Fit::Own)) {
    set_anchor({0.5f, 1});  // hangs from its upper edge
    ui_.upBtn->on_click([this] { fold(!folded_); });
    listen(EVN_CITY_MENU, [this] { update_menu(); });
    listen(LEVEL_CHANGE, [this] { update_menu(); });
    listen(MAIN_STATE_UPDATE, [this] { update_menu(); });
    listen(EVN_FIRST_RECH, [this] { open_of_itself(); });
    listen(RED_UI_UPDATE, [this] { update_up_btn_tips(); });
    every(1, [this](double) { update_clocks(); });
    update_menu();
}

std::vector<int32_t> LeftMenu::wanted() const {
    std::vector<int32_t> systems;
    for (const CfgMenuITM* entry : get_menu_show_items()) {
        const bool here = place_ == City ? entry->mWhere == 0 || entry->mWhere == 1
                                         : std::ranges::find(kCampaign, entry->mSysID) != std::end(kCampaign);
        if (here) systems.push_back(entry->mSysID);
    }
    return systems;
}

void LeftMenu::update_menu() {
    const std::vector<int32_t> systems = wanted();
    if (std::ranges::equal(systems, entries_, {}, {}, &Entry::system) && !entries_.empty()) return;
    ui_.items->remove_children();
    entries_.clear();
    for (const int32_t system : systems) add_menu_item(system);
    update_clocks();
    fold(place_ == Campaign && entries_.size() > MaxNum);
}

void LeftMenu::add_menu_item(int32_t system) {
    const CfgMenuITM& row = entry_of(system);
    auto& node = ui_.items->add(make_row<MenuItem>(*ui_.items));
    node.set_name(row.mNodeN);
    node.row.btn->set_picture(row.mIcnRs);
    node.row.btn->on_click([system] { get_main_ctrl().onGoToMoudle(system); });
    if (const SystemCsv* feature = get_system_cfg(system)) node.row.txt->set_text(feature->mSystemNa);
    if (row.mRedID > 0) update_red_func2(*node.row.btn, row.mRedID);
    entries_.push_back({system, row.mRedID, node.row});
}

void LeftMenu::fold(bool folded) {
    folded_ = folded;
    const size_t shown = folded ? MaxNum : entries_.size();
    const bool arrow = entries_.size() > MaxNum;
    const Size size{this->size().w, kTop + kRow * static_cast<float>(shown) + (arrow ? kArrow : 0)};
    set_size(size);
    layout().set_size(size);
    layout().set_position({size.w / 2, size.h / 2});
    layout().set_visible(!entries_.empty());
    for (size_t i = 0; i < entries_.size(); ++i) {
        Node& item = *ui_.items->children()[i];
        item.set_visible(i < shown);
        item.set_position({(size.w - item.size().w) / 2, size.h - kTop - kRow * static_cast<float>(i) - item.size().h});
    }
    ui_.upBtn->set_visible(arrow);
    ui_.upBtn->set_rotation(folded ? 0 : 180);
    update_up_btn_tips();
}

/// Offers end and rewards ripen while the player looks.
void LeftMenu::update_clocks() {
    for (const Entry& entry : entries_) {
        if (const std::string clock = get_menu_clock(entry_of(entry.system)); !clock.empty()) {
            entry.item.txt->set_text(clock);
        }
    }
    if (!std::ranges::equal(wanted(), entries_, {}, {}, &Entry::system)) update_menu();
}

/// Something waits behind the fold.
void LeftMenu::update_up_btn_tips() {
    const auto hidden = entries_.begin() + static_cast<ptrdiff_t>(std::min(entries_.size(), MaxNum));
    ui_.tipNode->set_visible(folded_ && std::any_of(hidden, entries_.end(), [](const Entry& entry) {
                                 return entry.red > 0 && getRedDotState(entry.red);
                             }));
}

/// What the table wants to be seen opens once a day, as soon as the player has come.
void LeftMenu::open_of_itself() {
    const auto last = std::find_if(entries_.rbegin(), entries_.rend(),
                                   [](const Entry& entry) { return entry_of(entry.system).mbOnce; });
    if (last == entries_.rend()) return;
    const std::string key = "first_" + std::to_string(last->system);
    if (LCGetUserCfgInt(key) == get_server_day()) return;
    LCSetUserCfgInt(key, get_server_day());
    after(0.5, [system = last->system] { get_main_ctrl().onGoToMoudle(system); });
}
