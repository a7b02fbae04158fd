#include "hall/top_bar.h"

#include <algorithm>

#include "app/bubble.h"
#include "app/debug.h"
#include "base/numbers.h"
#include "common/hub.h"
#include "common/power_num.h"
#include "common/red_dot.h"
#include "engine/action.h"
#include "engine/button.h"
#include "hall/wide.h"
#include "player/battle_bag.h"
#include "player/special_items.h"
#include "tables/player_tables.h"
#include "tables/red_ids.h"

void RollingNumber::set(int64_t number) {
    const int64_t from = known_ ? number_ : number;
    number_ = number;
    known_ = true;
    const auto show = [label = label_, kind = kind_](double shown) {
        label->set_text(get_num_show_by_type(std::floor(shown), kind));
    };
    if (from == number) return show(static_cast<double>(number));
    constexpr int kRoll = 1;
    label_->run(
        ease_sine_out(change(0.6,
                             [=](Node&, float part) {
                                 const auto way = static_cast<double>(number - from);
                                 show(part >= 1 ? static_cast<double>(number) : static_cast<double>(from) + way * part);
                             })),
        kRoll);
}

QvMasterInf::QvMasterInf() : SlidingBar({0, 1}, 20), ui_(load<TopBarLayout>(Fit::Own)) {
    reach_across(*this);
    gold_.show_on(*ui_.txtGold, NUM_SHOW_TYPE1);
    gems_.show_on(*ui_.txtGems, NUM_SHOW_TYPE1);

    // The whole area is the button; its plus only says so.
    ui_.btnGold->set_touch_enabled(false);
    ui_.btnGem->set_touch_enabled(false);
    ui_.GoldInf->on_click([] { get_main_ctrl().onGoToMoudle(SID_CASH_COW); });
    ui_.GemInf->on_click([] { get_main_ctrl().onGoToMoudle(SID_MAll_ZS); });
    add_base_tip2(ui_.goldIcn, ITM_MY_GOLD);
    add_base_tip2(ui_.gemIcn, ITM_MY_GEMS);
    update_red_func2(*ui_.btnGold, RID_GOLD_700003);

    headNode = &ui_.hdIcn->add(create_empty_player_icon(), 10);
    headNode->set_name("hicn");
    headNode->set_anchor({0.5f, 0.5f});
    headNode->set_position({ui_.hdIcn->size().w / 2, ui_.hdIcn->size().h / 2});
    headNode->set_scale(ui_.hdIcn->size().w / std::max(headNode->size().w, 1.0f));
    ui_.hdIcn->on_click([] { get_main_ctrl().onGoToMoudle(SID_USER); });
    update_red_func2(*ui_.hdIcn, RID_USER_201010);
    init_red_view(*this, "QvMasterInf");

    listen(INFO_INIT, [this] { update_master_inf(); });
    listen(NAME_UPDATE, [this] { ui_.nick->set_text(get_battle_bag().mNick); });
    listen(FRAME_UPDATE, [this] { update_head(); });
    listen(HEAD_UPDATE, [this] { update_head(); });
    listen(EXP_UPDATE, [this] { update_exp(); });
    listen(CURRENCY_UPDATE, [this] { update_currencies(); });
    listen(HEAD_REF_RED, [](bool waits) { setRedDotState(RID_USER_201010, waits); });
    listen(EVN_REF_POWER, [this] {
        get_battle_bag().update_slot_rune_power();
        get_battle_bag().update_main_power();
        updatePowerInfo();
    });
    update_master_inf();
}

void QvMasterInf::update_master_inf() {
    ui_.nick->set_text(get_battle_bag().mNick);
    update_exp();
    update_currencies();
    update_head();
}

void QvMasterInf::update_exp() {
    const BatOBJBag& bag = get_battle_bag();
    const auto have = static_cast<double>(std::max<int64_t>(bag.get_my_unique_item(ITM_MY_EXP), 0));
    const auto* row = get_userLV_cfg(bag.mPlyLvl);
    const double need = row ? row->mPlayerEXP : 0;
    ui_.curLvl->set_text("Lv." + std::to_string(bag.mPlyLvl));
    ui_.lvlProg->run_to(static_cast<float>(need > 0 ? have / need * 100 : 0), 0.4);
    ui_.exp->set_text(get_num_show_str(have, need, NUM_SHOW_TYPE9));
    ui_.exp->set_visible(is_debug() && need > 0);
}

void QvMasterInf::update_currencies() {
    gold_.set(get_battle_bag().get_my_unique_item(ITM_MY_GOLD));
    gems_.set(get_battle_bag().get_my_unique_item(ITM_MY_GEMS));
}

void QvMasterInf::update_head() {
    const BatOBJBag& bag = get_battle_bag();
    HeadDT head;
    if (bag.mIconUrl > 0) head.mCfgID = bag.mIconUrl;
    if (bag.mFrameUrl > 0) head.mFrameId = bag.mFrameUrl;
    headNode->updateView(head);
}

void QvMasterInf::updatePowerInfo() {
    ui_.power->remove_children();
    auto& digits = ui_.power->add(show_power_num(static_cast<double>(get_battle_bag().get_main_power())));
    digits.set_name("powerLabel");
    digits.set_anchor({0, 0});
    digits.set_position({});
    digits.set_scale(ui_.power->size().h / std::max(digits.size().h, 1.0f));
}

Vec2 QvMasterInf::get_exp_fly() const {
    const Size head = ui_.hdIcn->size();
    return position() + ui_.hdIcn->position() + Vec2{head.w / 4, head.h / 4};
}

void QvMasterInf::showHeadIconAnim() {
    constexpr int kPulse = 300;
    if (ui_.hdIcn->runs_action(kPulse)) return;
    ui_.hdIcn->run(sequence({scale_to(0.06, 1.1f), wait(0.06), scale_to(0.03, 1)}), kPulse);
}

void dispatch_update_main_power() { events().raise(EVN_REF_POWER); }
