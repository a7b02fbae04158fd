#include "territory/lord_top.h"

#include <algorithm>

#include "common/hub/calendar.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/hub/unlock_tip.h"
#include "common/kit/wide.h"
#include "net/login_inf.h"
#include "player/events.h"
#include "player/territory_sites.h"
#include "protocol/territory_city.h"
#include "protocol/territory_tax.h"
#include "tables/constant.h"
#include "tables/module_rules.h"
#include "territory/events.h"

namespace {

constexpr int32_t kTitles = 12;  // that have a picture

void opens(Widget& widget, int32_t system) {
    widget.on_click([system] { get_main_ctrl().onGoToMoudle(system); });
}

}  // namespace

LordTop::LordTop(const std::function<void(LordAffairNode::Panel)>& toggle) : ui_(load<LordTopLayout>(Fit::Own)) {
    set_name("LordTop");
    reach_across(*this);
    opens(*ui_.title, SID_LAND_TITLE);
    opens(*ui_.bounty, SID_TASK);
    opens(*ui_.xunshiBtn, ACT_XUNS_ID);
    opens(*ui_.guanjsBtn, SID_CHAMPION);
    ui_.holdings->on_click([] { show_coming_soon("领地一览"); });
    ui_.travel->on_click([toggle] { toggle(LordAffairNode::Travel); });
    ui_.buff->on_click([toggle] { toggle(LordAffairNode::Buff); });
    ui_.dragon->on_click([toggle] { toggle(LordAffairNode::Dragon); });
    init_red_view(*this, "LordTop");

    listen(MINE_REF_TERDT, [this] { updateViewInfo(); });
    listen(EVN_NEW_CASTLE, [this] { updateBtnVis(); });
    listen(MAIN_STATE_UPDATE, [this] { updateBtnVis(); });
    on_message(*this, [this](const JxGetTotalTaskMsgAck& bounties) {
        if (bounties.mRet == 0) updateTaskState(bounties.mRwdCard);
    });
    on_message(*this, [this](const JxGetTitleInfoMsgAck& title) {
        if (title.mTitleId < 1 || title.mTitleId > kTitles) return;
        ui_.title_icon->set_picture("land/common/title_" + std::to_string(title.mTitleId) + ".png");
    });
    updateViewInfo();
    updateBtnVis();
    updateTaskState(0);
    JexSendMsgToS(JxGetTotalTaskMsg{});
    JexSendMsgToS(JxGetTitleInfoMsg{get_role_id()});
}

void LordTop::update_lord_top_menu() {
    ui_.xunshiBtn->set_visible(is_in_its_time(ACT_XUNS_ID));
    ui_.guanjsBtn->set_visible(get_modoule_openSt(SID_CHAMPION) && !get_modoule_CloseSt(SID_CHAMPION));
}

void LordTop::updateViewInfo() {
    const auto held = [](LandType kind) {
        return std::to_string(std::ranges::count_if(territory_sites().known, [kind](const auto& site) {
            return site.second.mCfgData.mTerritoryType == kind && site.second.mIsCapture > 0;
        }));
    };
    ui_.cities->set_text(held(LAND_TYPE_CITY));
    ui_.mines->set_text(held(LAND_TYPE_MINE));
}

void LordTop::updateBtnVis() {
    ui_.travel->set_visible(get_modoule_openSt(SID_MYGAME));
    ui_.bounty->set_visible(get_modoule_openSt(SID_TASK));
}

void LordTop::updateTaskState(int32_t warrants) {
    const double most = std::max(get_const_value(MAX_TASK_NUM, 20000), 1.0);
    ui_.warrants->set_text(std::to_string(warrants));
    ui_.warrant_bar->run_to(static_cast<float>(warrants / most * 100), 0.4);
}
