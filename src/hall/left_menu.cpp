#include "hall/left_menu.h"

#include <algorithm>
#include <utility>

#include "app/voucher.h"
#include "base/times.h"
#include "common/hub/game_world.h"
#include "common/hub/red_dot.h"
#include "common/kit/wide.h"
#include "common/popups/in_turn.h"
#include "gifts/events.h"
#include "gifts/menu_news.h"
#include "hall/menu_items.h"
#include "player/events.h"
#include "protocol/server_opening.h"
#include "tables/activity/ids.h"
#include "tables/gifts/ids.h"
#include "tables/system.h"

namespace {

constexpr size_t MaxNum = 2;  // buttons that stay when the menu is folded
constexpr float kRow = 150, kTightRow = 138, kMenuEdge = 21, kArrow = 70;
constexpr float kBars = 390;  // of the screen's height, taken by the bars above and below

float room_for_rows() { return screen().whole().h - kBars - 2 * kMenuEdge - kArrow; }
/// Below so many buttons a second column begins.
size_t rows_that_fit() { return static_cast<size_t>(room_for_rows() / kTightRow); }

std::string getTimeStr1(double seconds) {
    return seconds >= 86'400 ? format_time_seconds(seconds) : format_seconds(seconds);
}

}  // namespace

LeftMenu::LeftMenu(Place place) : SlidingBar({-1, 0}, 20), place_(place), ui_(load<LeftMenuLayout>(Fit::Own)) {
    set_anchor({0.5f, 1});  // hangs from its upper edge
    ui_.upBtn->on_click([this] { expend_menu(!mbExpend); });
    listen(EVN_MENU_GIFT, [this](int32_t system) {
        buttons_.updateGiftBtn(system);
        if (system == ACT_KFQH_ID && place_ == Campaign) buttons_.add_more_btns();
        update_clocks();
    });
    listen(LEVEL_CHANGE, [this] { buttons_.updateBtnByLevel(); });
    listen(MAIN_STATE_UPDATE, [this] { buttons_.updateBtnByBatCount(); });
    listen(EVN_FIRST_RECH, [this] { on_custom_first_recharge(); });
    listen(RED_UI_UPDATE, [this] { update_up_btn_tips(); });
    every(0.25, [this](double) {
        buttons_.look_at_clocks();
        update_clocks();
    });
    if (place == City) listen(EVN_CITY_MENU, [this] { init_menu_view(); });
    if (place == Campaign) greet_server();
    reset_menu_item_pos();
}

/// Offers count their days from the server's opening, and can be paid with vouchers.
void LeftMenu::greet_server() {
    JexSendMsgToS(JexMsgServerKFDataMsg{});
    hold(req_my_voucher());
}

// Its buttons ---------------------------------------------------------------------------------------------------------

void LeftMenu::reset_menu_item_pos() {
    std::vector<Entry> before = std::exchange(mMenuBtns, {});
    for (const CfgMenuITM* row : get_order_menu_items()) {
        const bool here = place_ == City ? is_in_city_menu(*row) : is_in_battle_menu(*row);
        if (!here || !buttons_.holds(row->mNodeN)) continue;
        const auto known = std::ranges::find(before, row->mSysID, &Entry::system);
        mMenuBtns.push_back(known == before.end() ? add_menu_item(*row) : *known);
        if (known != before.end()) before.erase(known);
        if (row->mbOnce && isFirst.insert(row->mSysID).second) mRechFirst = row->mSysID;
    }
    for (const Entry& gone : before) gone.item.node->remove();
    update_clocks();

    const std::string tab = get_menu_btm_name();
    const bool unfold = place_ == City || tab == "cityBTN" || (tab != "batBTN" && mbExpend);
    expend_menu(unfold || mMenuBtns.size() <= MaxNum);
    if (is_data_update()) on_custom_first_recharge();  // the server's answer has brought it after the hall stood
}

LeftMenu::Entry LeftMenu::add_menu_item(const CfgMenuITM& row) {
    auto& node = ui_.items->add(make_row<MenuItem>(*ui_.items));
    node.set_name(row.mNodeN);
    node.row.btn->set_picture(row.mIcnRs);
    node.row.btn->on_click([system = row.mSysID] {
        if (const CfgMenuITM* entry = get_item_menu(system)) entry->open_menu_view();
    });
    if (const SystemCsv* feature = get_system_cfg(row.mSysID)) node.row.txt->set_text(feature->mSystemNa);
    if (row.mRedID > 0) update_func_red(*node.row.btn, row.mRedID);
    return {row.mSysID, row.mRedID, node.row};
}

void LeftMenu::expend_menu(bool unfold) {
    mbExpend = unfold;
    const size_t shown = unfold ? mMenuBtns.size() : MaxNum;
    const size_t rows = std::min(shown, rows_that_fit());
    const bool arrow = mMenuBtns.size() > MaxNum;
    const auto lines = static_cast<float>(rows);
    const float high = rows > 0 ? std::min(kRow, room_for_rows() / lines) : kRow;
    const float width = size().w, height = 2 * kMenuEdge + high * lines + (arrow ? kArrow : 0);
    resize_bar(*this, {width, height});
    layout().set_visible(shown > 0);
    for (size_t i = 0; i < mMenuBtns.size(); ++i) {
        Node& item = *mMenuBtns[i].item.node;
        const auto column = static_cast<float>(i / rows), row = static_cast<float>(i % rows);
        item.set_visible(i < shown);
        item.set_position({width * column + (width - item.size().w) / 2, height - kMenuEdge - high * row - kRow});
    }
    ui_.upBtn->set_visible(arrow);
    ui_.upBtn->set_rotation(unfold ? 180 : 0);
    update_up_btn_tips();
}

/// Offers end and rewards ripen while the player looks.
void LeftMenu::update_clocks() {
    for (const Entry& entry : mMenuBtns) {
        if (entry.system == SID_SXLB) entry.item.timeLable->set_text(to_hh_mm_ss(std::max(get_limit_gift_left(), 0.0)));
        if (entry.system != G_ZSJL_SYS_ID) continue;
        const double wait = get_online_wait();
        entry.item.time_label->set_text(wait > 0 ? getTimeStr1(std::ceil(wait)) : "");
        entry.item.btn->set_picture(wait > 0 ? "toolbar/new/LQJL02.png" : "toolbar/new/LQJL.png");
        if (wait <= 0 && !getRedDotState(RID_LEFT_601040)) update_red_dot(RID_LEFT_601040);
    }
}

/// Something waits behind the fold.
void LeftMenu::update_up_btn_tips() {
    const auto hidden = mMenuBtns.begin() + static_cast<ptrdiff_t>(std::min(mMenuBtns.size(), MaxNum));
    ui_.tipNode->set_visible(!mbExpend && std::any_of(hidden, mMenuBtns.end(), [](const Entry& entry) {
        return entry.red > 0 && getRedDotState(entry.red);
    }));
}

/// What the table wants to be seen opens once a day.
void LeftMenu::on_custom_first_recharge() {
    const int32_t system = std::exchange(mRechFirst, 0);
    if (system == 0) return;
    offer_once_a_day(system, [system] {
        if (const CfgMenuITM* entry = get_item_menu(system)) entry->open_menu_view();
    });
}
