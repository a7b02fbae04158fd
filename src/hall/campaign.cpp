#include "hall/campaign.h"

#include "app/debug.h"
#include "app/layers.h"
#include "base/log.h"
#include "battle/course/results/next_stage.h"
#include "battle/wall/main_battle.h"
#include "common/guide/guide.h"
#include "common/hub/game_world.h"
#include "common/hub/new_day.h"
#include "common/popups/in_turn.h"
#include "common/popups/message_box.h"
#include "device/settings.h"
#include "engine/button.h"
#include "hall/campaign_debug.h"
#include "hall/campaign_entries.h"
#include "hall/level_bar.h"
#include "hall/main_start.h"
#include "hall/offline_box.h"
#include "hall/world_news.h"
#include "player/battle_bag.h"
#include "player/hand_downs.h"
#include "tables/battle_copy.h"

namespace {

constexpr float kBelowTopBar = 156;
constexpr int kCoreZ = 50, kOverlayZ = 500, kMainBattleZ = 50000;  // the layout lies between the first two
constexpr auto kNext = "next";                                     // the timer of the next stage
constexpr double kHandsOff = 1;  // seconds: who has just cast by touching his heroes doesn't mean the line-up

struct CampaignLayout {
    static constexpr auto kLayout = "hall/BattleAuto";
    MainStartButtons start;
    CampaignEntriesUi entries;
    void bind(Binder& b) {
        start.bind(b);
        entries.bind(b);
    }
};

}  // namespace

Owned<TabScene> create_auto_battle() { return make_node<QvAutoBattle>(); }

QvAutoBattle::QvAutoBattle() {
    const auto ui = load<CampaignLayout>();
    set_name("QvAutoBattle");
    mBatCore = &add(create_model_battle(BAT_KND_AUTO, "batAuto", *this), kCoreZ);
    start_ =
        std::make_unique<MainStart>(ui.start, [this](const BatMsgSCStart& accepted) { enter_main_battle(accepted); });
    overlay_ = &add(make_node<Node>(), kOverlayZ);
    // What hangs under the top bar keeps clear of a phone's notch with it.
    for (Node* high : std::initializer_list<Node*>{overlay_, ui.entries.mainTaskBtn}) {
        if (get_ios_top() > 0) high->set_position(high->position() - Vec2{0, get_ios_top()});
    }
    top_ = &overlay_->add(make_node<LevelBar>());
    top_->set_anchor({0.5f, 1});
    top_->set_position({size().w / 2, size().h - kBelowTopBar});
    top_->on_retry([this] { auto_continue_battle(true); });
    entries_ = std::make_unique<CampaignEntries>(ui.entries, *this);
    if (is_debug()) switch_debug(true);
    every(0.5, [this](double) { start_->update_circle(); });
    hear_changes();
}
QvAutoBattle::~QvAutoBattle() = default;

void QvAutoBattle::hear_changes() {
    listen(MAIN_STAGE_SHOWN, [this] { update_level_top(); });
    listen(MAIN_STATE_UPDATE, [this] {
        entries_->update();
        update_level_top();  // also when the server has put the stage right
        ref_main_jump_inf();
    });
    listen(LEVEL_CHANGE, [this] { entries_->update(); });
    listen(EVN_SHOW_CIRCLE, [this] { start_->show_circle(); });
    listen(EVN_SHOW_JUMP, [this] { ref_main_jump_inf(); });
    listen(EVN_NEW_DAY, [this] { ref_main_jump_inf(); });  // the world has caught up
    listen(EVN_REF_TEAM, [this](TeamMemberType group) { refresh_team(group); });
    listen(POWER_UPDATE, [this] { mBatCore->update_castle_atr(); });  // gems and statues may come after the yard
    listen(EVN_DEBUG_OP, [this](bool on) { switch_debug(on); });
    listen(EVN_GJ_PRIZE, [this](bool news) {
        entries_->choose_treasure();
        if (news) {
            refresh_offline_box();
            if (visible()) try_enable_show_guaji();  // a slow server tells of it when the hall stands already
        } else {
            update_offline_box();
        }
    });
}

// Coming and going ----------------------------------------------------------------------------------------------------

void QvAutoBattle::on_world_ready() {
    prepaire_battle_auto();
    try_enable_show_guaji();
    init_core_pos();
}

void QvAutoBattle::set_visible(bool show) {
    mBatCore->set_bat_background(!show);
    TabScene::set_visible(show);
    if (!show) return;
    ref_main_jump_inf();
    init_core_pos();
    mBatCore->update_castle_atr();
    entries_->update();
    try_enable_show_guaji();
}

void QvAutoBattle::init_core_pos() { mBatCore->hide_other_slots(); }

/// Who has stayed away for so long that nothing more gathers is shown his treasure at once.
void QvAutoBattle::try_enable_show_guaji() {
    if (take_full_castle()) open_in_turn(Unasked::Gift, "treasure", create_offline_box);
}

Vec2 QvAutoBattle::get_adventure_entry_wpos() const { return entries_->get_adventure_entry_wpos(); }

// The idle show -------------------------------------------------------------------------------------------------------

void QvAutoBattle::prepaire_battle_auto() {
    const BatOBJBag& bag = get_battle_bag();
    const int32_t passed = bag.get_main_cur_wave();
    const MainBatCsv* row = get_bat_view_data();
    const CopyBatCsv* copy = row ? row->get_main_copy(passed) : nullptr;
    if (!copy) return log_line("lostGJCopy", {{"Wave", passed}});
    mBatCore->prepaire_battle_model(*copy, row->get_prop_coef(passed, bag.main_power()));
    if (LCGetUserCfgBool("ArchOn", true) && LCGetUserCfgBool("BatAutoOn", true)) mBatCore->start_auto_model();
}

void QvAutoBattle::on_battle_evn(const BattleNews& news) {
    if (const auto* drop = std::get_if<DropNews>(&news)) entries_->gather_gold(mBatCore->field().to_world(drop->from));
}

/// The line-up has changed: whoever the player no longer has goes, the server hears of it, and others fight.
void QvAutoBattle::refresh_team(TeamMemberType group) {
    ref_main_jump_inf();
    if (group == TEAM_TYPE_NONE || !get_battle_bag().get_main_bat_team() || !mBatCore->get_cpp_world()) return;
    if (group == TEAM_TYPE_ARCH) {
        mBatCore->update_battle_archer();
    } else {
        change_main_team([&](QvBatTeam& wall) {
            if (group == TEAM_TYPE_HERO && wall.clear_limit_soul()) update_pvp_def_team();
        });
        mBatCore->update_battle_member(group);
        change_main_team([](QvBatTeam& wall) { wall.send_team_to_server(); });
        mBatCore->update_castle_atr();
    }
    dispatch_update_main_power();
}

// The main stage ------------------------------------------------------------------------------------------------------

const LevelSkip& QvAutoBattle::get_jump_inf() const { return start_->get_jump_inf(); }

void QvAutoBattle::ref_main_jump_inf() {
    start_->ref_main_jump_inf();
    top_->show_difficulty(get_jump_inf());
}

void QvAutoBattle::update_level_top() {
    top_->update_lv_top();
    if (debug_) debug_->update_main_pass_level();
}

void QvAutoBattle::enter_main_battle(const BatMsgSCStart& accepted) {
    // He may have looked elsewhere while the server thought.
    close_windows_over_hall();
    if (!visible()) switch_bottom_button("batBTN");
    MainBattle& battle = add(create_battle_main(*this), kMainBattleZ);
    battle_ = &battle;
    battle.set_name("QvBatMain");
    battle.set_inf_jump(get_jump_inf());
    enable_auto_battle(false);  // first: a battle that can't start gives the tab back at once
    battle.start_battle_main(accepted);
}

void QvAutoBattle::enable_auto_battle(bool enable) {
    mBatCore->pause_battle_world(!enable);
    layout().set_visible(enable);
    show_auto_battle_child(enable);
}

void QvAutoBattle::show_auto_battle_child(bool show) {
    overlay_->set_visible(show);
    if (show) update_level_top();
}

void QvAutoBattle::auto_continue_battle(bool bGo) {
    stop_timer(kNext);
    if (bGo && !is_text_box_open() && !is_turn_taken()) return start_->click_battle_start(true);
    ref_main_jump_inf();
    show_auto_battle_child(true);
    mBatCore->take_no_touch(kHandsOff);
    // A new level, or whatever asks the player something, holds the next stage back.
    if (bGo) once_free([this] { auto_continue_battle(true); });
}

void QvAutoBattle::on_uiover_closed(bool success) {
    auto_continue_battle(false);
    if (!success || !LCGetUserCfgBool("AutoMainBAT")) return;
    once_free([this] {
        add_to_main_center(create_next_bat([tab = Weak<QvAutoBattle>(this)](bool go) {
            if (tab && go) tab->auto_continue_battle(true);
        }));
    });
}

/// When the player has answered what he is asked, and seen what has opened by itself; not if he leaves the wall, or
/// opens something.
void QvAutoBattle::once_free(std::function<void()> go_on) {
    every(
        0.5,
        [this, go_on = std::move(go_on)](double) {
            if (is_text_box_open() || is_turn_taken()) return;
            const auto then = go_on;  // ends with its timer
            stop_timer(kNext);
            if (shown() && !battle_ && windows_over_hall().empty()) then();
        },
        kNext);
}

void QvAutoBattle::switch_debug(bool on) {
    EnableDebugOf(DBST_INF, on);
    if (on && !debug_) debug_ = &overlay_->add(make_node<CampaignDebug>(*mBatCore), 1);
    if (debug_) debug_->set_visible(on);
    entries_->update();  // in debug mode everything is open
}
