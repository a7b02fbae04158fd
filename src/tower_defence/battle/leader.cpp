// The scene's leader: the one unit that walks where the player wants, falls, and comes back.

#include "battle/world/world.h"
#include "common/kit/toast.h"
#include "tower_defence/battle/scene.h"

void QvTdBatScn::add_td_leader(bool with_effect, bool revives) {
    mLeadPNT = nullptr;
    for (const auto& [name, point] : mTdPoints) {
        if (!mLeadPNT) mLeadPNT = dynamic_cast<TdLeadPoint*>(point);
    }
    const auto leaders = mTeamObj.get_kind_mbrs(OBJT_LEAD);
    const bool comes = mLeadPNT && !leaders.empty();
    if (comes) {
        mLeadPNT->add_cpp_leader(leaders.front(), with_effect, revives);
        ui_.leader.head->updateView({.mCfgID = leaders.front().get_cfg_id()});
        marks_.remove_grave();
    }
    ui_.leader.head->showLvInfo(false);
    ui_.leader.icon->set_touch_enabled(comes);
    ui_.leader.icon->set_grey(!comes);
    ui_.leader.life->set_percent(comes ? 100 : 0);
    ui_.leader.show(revival_);
    show_leader_select(false);
    update_lead_exp_prog();
}

void QvTdBatScn::show_leader_life(int32_t percent) {
    ui_.leader.life->set_percent(static_cast<float>(percent));
    if (percent <= 0) on_leader_fallen();
}

void QvTdBatScn::on_leader_fallen() {
    revival_.begin();
    ui_.leader.show(revival_);
    if (!mLeadPNT) return;
    const BattleObj* leader = mLeadPNT->get_td_cpp();
    const Vec2 place = leader ? leader->getPosition() : mLeadPNT->get_base_pos();
    marks_.show_grave(place);
    mLeadPNT->set_relife_pos(place, leader ? leader->getHomePosition() : place);
}

void QvTdBatScn::add_leader_exp() {
    if (mLeadPNT) mLeadPNT->add_lead_exp(1);
    update_lead_exp_prog();
}

void QvTdBatScn::update_lead_exp_prog() {
    ui_.leader.experience->set_percent(mLeadPNT ? mLeadPNT->get_up_prog() : 0);
    ui_.leader.level->set_text(std::to_string(mLeadPNT ? mLeadPNT->get_lead_level() : 0));
}

void QvTdBatScn::update_leader_relife(double dt) {
    if (revival_.pass(dt)) add_td_leader(true, true);
    ui_.leader.show(revival_);
}

bool QvTdBatScn::is_leader_on_relife() {
    if (!revival_.runs()) return false;
    touch_.mSelIdC = 0;
    show_pop_tips("复活进行中, ...");
    return true;
}

void QvTdBatScn::show_leader_select(bool shown) {
    ui_.leader.chosen->set_visible(shown);
    if (mLeadPNT) mLeadPNT->show_select_eff(shown);
}

void QvTdBatScn::enable_leader_move() {
    touch_.mSelIdC = revival_.runs() ? 0 : 2;
    if (!revival_.runs()) set_touch_opt(TD_TCH_MOVE);
}

void QvTdBatScn::send_leader(Vec2 place) {
    if (!mLeadPNT) return;
    mLeadPNT->leader_move_to(place);
    marks_.show_move_target(place);
    show_leader_select(true);
}

void QvTdBatScn::stop_leader_move() {
    if (mLeadPNT) mLeadPNT->leader_move_stop();
}

/// He also stops for every monster on his way; a finger that holds him meanwhile keeps him.
void QvTdBatScn::remove_td_move_flag() {
    marks_.remove_move_target();
    if (touch_.down) return;
    show_leader_select(false);
    touch_.mSelIdC = 0;
}
