#include "hall/top_bar.h"

#include <algorithm>
#include <utility>

#include "app/bubble.h"
#include "app/debug.h"
#include "base/level_text.h"
#include "base/numbers.h"
#include "common/cells/power_num.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/kit/fit.h"
#include "common/kit/wide.h"
#include "debug/gm.h"
#include "engine/action.h"
#include "engine/button.h"
#include "player/battle_bag.h"
#include "tables/gifts/ids.h"
#include "tables/player_tables.h"
#include "tables/profile/ids.h"
#include "tables/purchase/ids.h"
#include "tables/special_items.h"

RollingNumber::RollingNumber(Label& label, int32_t kind)
    : RollingNumber(label, [&label, kind](double number) { label.set_text(get_num_show_by_type(number, kind)); }) {}

void RollingNumber::set(int64_t number) {
    constexpr int kRoll = 1;
    const std::optional<int64_t> before = std::exchange(goal_, number);
    if (before == number) return;
    host_.stop_action(kRoll);
    const auto roll = [this, from = shown_, to = static_cast<double>(number)](Node&, float part) {
        shown_ = part >= 1 ? to : std::floor(from + (to - from) * part);
        show_(shown_);
    };
    if (before) {
        host_.run(ease_sine_out(change(0.6, roll)), kRoll);
    } else {
        roll(host_, 1);
    }
}

QvMasterInf::QvMasterInf()
    : SlidingBar({0, 1}, 20),
      ui_(load<TopBarLayout>(Fit::Own)),
      gold_(*ui_.txtGold, NUM_SHOW_TYPE1),
      gems_(*ui_.txtGems, NUM_SHOW_TYPE1),
      power_(*ui_.power, [this](double power) { show_power(power); }) {
    reach_across(*this);

    // The whole area is the button; its plus only says so.
    ui_.btnGold->set_touch_enabled(false);
    ui_.btnGem->set_touch_enabled(false);
    ui_.GoldInf->on_click([] {
        if (is_debug()) return create_GMView();
        get_main_ctrl().onGoToMoudle(SID_CASH_COW);
    });
    ui_.GemInf->on_click([] { get_main_ctrl().onGoToMoudle(SID_MAll_ZS); });
    add_base_tip2(ui_.goldIcn, ITM_MY_GOLD);
    add_base_tip2(ui_.gemIcn, ITM_MY_GEMS);
    update_red_func2(*ui_.btnGold, RID_GOLD_700003);

    headNode = &ui_.hdIcn->add(create_empty_player_icon(), 10);
    headNode->set_name("hicn");
    headNode->set_anchor({0.5f, 0.5f});
    headNode->set_position({ui_.hdIcn->size().w / 2, ui_.hdIcn->size().h / 2});
    headNode->set_scale(ui_.hdIcn->size().w / std::max(headNode->size().w, 1.0f));
    ui_.hdIcn->on_click([] { get_main_ctrl().open_window(SID_USER); });
    update_red_func2(*ui_.hdIcn, RID_USER_201010);
    init_red_view(*this, "QvMasterInf");

    listen(INFO_INIT, [this] { update_master_inf(); });
    listen(NAME_UPDATE, [this] { update_nick(); });
    listen(EXP_UPDATE, [this] { update_exp(true); });
    listen(CURRENCY_UPDATE, [this] { update_currencies(); });
    listen(HEAD_REF_RED, [this](bool waits) { ui_.red->set_visible(waits); });
    listen(POWER_UPDATE, [this] { updatePowerInfo(); });
    listen(EVN_REF_POWER, [this] { updatePowerInfo(); });
    update_master_inf();
}

void QvMasterInf::update_master_inf() {
    update_nick();
    update_exp(false);
    update_currencies();
    update_head();
}

void QvMasterInf::update_nick() {
    ui_.nick->set_text(get_battle_bag().mNick);
    fit_width(*ui_.nick, 360);  // up to the gold
}

void QvMasterInf::update_exp(bool short_numbers) {
    const BatOBJBag& bag = get_battle_bag();
    const auto have = static_cast<double>(std::max<int64_t>(bag.get_my_unique_item(ITM_MY_EXP), 0));
    const auto* row = get_userLV_cfg(bag.mPlyLvl);
    const double need = row ? row->mPlayerEXP : 0;
    ui_.curLvl->set_text(level_text(bag.mPlyLvl));
    fit_width(*ui_.curLvl, 88);
    ui_.lvlProg->run_to(static_cast<float>(need > 0 ? have / need * 100 : 0), 0.4);
    if (!row) return;
    ui_.exp->set_text(short_numbers ? get_num_show_str(have, need, NUM_SHOW_TYPE9)
                                    : format_number_2f(have) + "/" + format_number_2f(need));
    ui_.exp->set_visible(is_debug());
}

void QvMasterInf::update_currencies() {
    gold_.set(get_battle_bag().get_my_unique_item(ITM_MY_GOLD));
    gems_.set(get_battle_bag().get_my_unique_item(ITM_MY_GEMS));
}

void QvMasterInf::update_head() {
    const BatOBJBag& bag = get_battle_bag();
    headNode->updateView({.mCfgID = bag.mIconUrl, .mFrameId = bag.mFrameUrl});
}

void QvMasterInf::updatePowerInfo() { power_.set(static_cast<int64_t>(get_battle_bag().get_main_power())); }

void QvMasterInf::show_power(double power) {
    ui_.power->remove_children();
    auto& digits = ui_.power->add(show_power_num(power));
    digits.set_name("powerLabel");
    digits.set_anchor({0, 0});
    digits.set_position({});
    digits.set_scale(ui_.power->size().h / std::max(digits.size().h, 1.0f));
}

void QvMasterInf::showHeadIconAnim() {
    constexpr int kPulse = 300;
    if (ui_.hdIcn->runs_action(kPulse)) return;
    ui_.hdIcn->run(sequence({scale_to(0.06, 1.1f), wait(0.06), scale_to(0.03, 1)}), kPulse);
}
