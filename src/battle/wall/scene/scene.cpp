#include "battle/wall/scene.h"

#include <algorithm>

#include "app/debug.h"
#include "app/sounds.h"
#include "battle/course/battle_debug.h"
#include "battle/course/battle_options.h"
#include "battle/course/battle_signs.h"
#include "battle/course/pause.h"
#include "battle/course/start_request.h"
#include "battle/wall/editing.h"
#include "battle/wall/scene/drops.h"
#include "battle/wall/scene/enemy_castle.h"
#include "battle/wall/scene/hud.h"
#include "battle/wall/strength.h"
#include "battle/world/land.h"
#include "battle/world/world.h"
#include "common/guide/guide.h"
#include "common/hub/campaign_tab.h"
#include "common/hub/game_world.h"
#include "common/kit/toast.h"
#include "common/popups/reward_window.h"
#include "device/settings.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/touch_catcher.h"
#include "tables/battle_copy.h"

namespace {

constexpr float kRaised = 110;                   // the field before the start
constexpr float kZoomedOut = 0.8f;               // and after the end
constexpr float kFarWall = 260, kFarEdge = 160;  // below the screen's upper edge
constexpr int kFieldZ = 10, kHudZ = 20, kDebugZ = 30, kCatcherZ = 99999;

Vec2 field_place(float height) { return {screen().whole().w / 2, height}; }

void move_hall_bars(bool in) {
    if (GameWorld* hall = get_battle_world()) hall->move_world_child(in);
}

/// A stage is as hard as the hardest of its waves, a copy as its first.
double difficulty_of(const QvBatArg& battle) {
    const auto& waves = battle.mGuaiAry;
    if (waves.empty()) return 0;
    return battle.is_main_battle() ? std::ranges::max(waves, {}, &BattleWaveGroup::mCpyDiff).mCpyDiff
                                   : waves.front().mCpyDiff;
}

}  // namespace

// The set-up ----------------------------------------------------------------------------------------------------------

QvBatSCN::QvBatSCN(BattleOrder order)
    : BattleCourse(order.battle, order.battle.is_main_battle() ? "batMain" : "batCpy", order.host,
                   std::move(order.on_end)),
      mCpyData(order.copy) {
    set_name("QvBatSCN");
    set_size(screen().whole());
    set_touch_enabled(true);
    mBatLYR = &add(make_node<Node>(), kFieldZ);
    mBatLYR->set_size({kDesignSize.w, size().h});
    mBatLYR->set_anchor({0.5f, 0});
    mBatLYR->set_position(field_place(kRaised));
    drops_ = &mBatLYR->add(make_node<BattleDrops>());
    hud_ = &add(make_node<WallHud>(*this, mCpyData, *mBatLYR, get_wall_y()), kHudZ);
    reset_locked_options();

    load_battle_scene();
    draw_lines(*get_cpp_world());
    hear_buttons();
    mBatMgr = create_qv_bat_mgr(*this);
    mBatMgr->hide_other_slots();
    if (!get_battle_arg().is_main_battle()) open_for_editing();
}
QvBatSCN::~QvBatSCN() = default;

void QvBatSCN::load_battle_scene() {
    const ScnBatCsv& scene = *mCpyData.get_data_scene();
    play_sfx_audio(scene.get_scene_music());
    const Size seen{size().w / kZoomedOut, size().h / kZoomedOut};
    add_battle_land(*mBatLYR, {.scene = &scene, .kind = mCpyData.mCpyScn, .wall = get_wall_y(), .seen = seen});
}

void QvBatSCN::draw_lines(BattleWorld& world) {
    world.attach_battle_scene(mBatLYR);
    world.lay_out({.own = {get_wall_y(), get_wall_y()},
                   .other = {size().h - kFarWall, size().h - kFarEdge},
                   .reach = get_battle_arg().mAtkY + get_dif_y() / 2,
                   .ways = mCpyData.get_data_scene()->get_scn_lgc()});
}

void QvBatSCN::hear_buttons() {
    const WallButtons& buttons = hud_->buttons();
    request_ = std::make_unique<BattleStartRequest>(std::vector{buttons.start, buttons.back});
    buttons.start->on_click([this] { click_start_battle(); });
    buttons.back->on_click([this] {
        if (request_->waits()) return;
        mBatMgr->editing().remove_unit_change(false);
        back_out();
    });
    buttons.pause->on_click([this] {
        if (running_world()) create_battle_option(*this, is_replay_offered(get_sysid_bat()));
    });
    buttons.fast->on_click([this] { switch_option(switch_fast_mode); });
    buttons.automatic->on_click([this] { switch_option(switch_auto_mode); });
    listen(EVN_SHOW_CIRCLE, [circle = buttons.circle] { circle->set_visible(true); });
    if (!is_debug()) return;
    on_touch([this](const Touch& touch) {
        BattleWorld* world = touch.phase == TouchPhase::Cancelled ? nullptr : get_cpp_world();
        if (world) world->touch_event_handler(touch.phase, mBatLYR->from_world(touch.now));
    });
}

void QvBatSCN::open_for_editing() {
    hold(hide_hall());
    hud_->show(WallHud::Mode::Editing);
    mBatMgr->man_castle();
    mBatMgr->strength().update_castle_atr(false);
    after(0, [this] {  // the editor has to come above the scene, which isn't on the screen yet
        if (phase() == BattlePhase::Preparing) mBatMgr->editing().create_unit_change(OBJT_HERO);
    });
    if (is_debug()) add_main_debug();
}

void QvBatSCN::add_main_debug() {
    const MainBugScene scene{[this] { return get_cpp_world(); }, [this] { mBatMgr->update_battle_archer(); }};
    main_debug_ = &add(create_main_bug(scene), kDebugZ);
}

void QvBatSCN::on_race_bonus(const std::vector<const AtrTeamCsv*>& active) { hud_->show_race_bonus(active); }

// The start -----------------------------------------------------------------------------------------------------------

void QvBatSCN::click_start_battle() {
    if (request_->waits()) return;
    if (!has_defenders(mBatMgr->get_my_team())) return mBatMgr->editing().create_unit_change(OBJT_HERO);
    hud_->buttons().circle->set_visible(false);
    play_sfx_sound("gamesfx/bat_start.mp3");
    mBatMgr->editing().remove_unit_change(false);
    if (!host().click_battle_start()) ask_to_start(*request_);
}

void QvBatSCN::start_main_battle_model(const BatMsgSCStart& accepted, const LevelSkip& strength) {
    if (!apply_msg_3002(accepted)) return;
    // The guide lets the player press that button himself.
    if (get_stage_id() == AUTO_MAIN_LVL && get_guide_instance().is_guide_close()) LCSetUserCfgBool("AutoSkl", true);
    hud_->show_jump_inf(strength);
    move_hall_bars(false);
    on_accepted();
}

void QvBatSCN::on_accepted() {
    BattleWorld* world = get_cpp_world();
    if (!world) return;
    remove_reward_window();
    apply_debug_set();
    play_sfx_sound("gamesfx/btn_tiaozhan.mp3");
    mBatMgr->editing().remove_unit_change(false);
    mBatMgr->strength().show_castle_atr(false);
    if (main_debug_) main_debug_->set_visible(false);
    if (const PvETeamCsv* team = get_pve_team(mCpyData.mEnemyCfg))
        enemy_ = &mBatLYR->add(make_node<EnemyCastle>(*team, *mBatLYR, size().h - kFarWall));
    prepaire_battle(*world);

    lock_world_touch();
    const auto arrived = [this] { on_move_dwn(); };
    mBatLYR->run(sequence({wait(0.5), ease_sine_out(move_to(0.5, field_place(0))), wait(0.3), call(arrived)}));
}

/// For the start, and again for each replay.
void QvBatSCN::prepaire_battle(BattleWorld& world) {
    mBatMgr->man_castle();
    WorldSetup setup = world_setup();
    setup.delay = mCpyData.mAtkLck;
    if (!get_battle_arg().is_main_battle()) {
        mBatMgr->ref_server_team();
        push_show_monster(mCpyData, get_stage_id(), setup);
    }
    world.prepare(setup);
    hud_->update_dif_coef(difficulty_of(get_battle_arg()));
    mBatMgr->arm_for_battle();
    if (enemy_) enemy_->init_top_pve_army(*mBatMgr);

    apply_options();
    hud_->show(WallHud::Mode::Starting);
    reset_battle_eff();
}

void QvBatSCN::on_move_dwn() {
    EndWaitLock();
    if (LCGetUserCfgBool("BatStartOn", true)) {
        play_sfx_sound("gamesfx/btn_tiaozhan.mp3");
        show_battle_start_anima(*this, get_battle_arg().mBatTitle);
    }
    if (!start_world()) return;
    hud_->show(WallHud::Mode::Marching);
    guide_options();
}

void QvBatSCN::guide_options() {
    const int32_t passed = get_stage_id() - 1;
    if (get_sysid_bat() != BAT_KND_MAIN || get_guide_instance().is_guide_close()) return;
    if (passed == GUIDE931_LVL_PASS) get_guide_instance().add_bat_guide_timer(GUIDE_AUTO_SKIL, *this);
    if (passed == GUIDE941_LVL_PASS) get_guide_instance().add_bat_guide_timer(GUIDE_FAST_MODE, *this);
}

// While it runs -------------------------------------------------------------------------------------------------------

void QvBatSCN::tick(double dt) {
    if (mBatMgr && get_cpp_world()) mBatMgr->update_bat_ctrl(dt);
}

void QvBatSCN::on_world_event(const BattleNews& news) {
    std::visit(HearNews{[this](const StrengthNews& enemies) { hud_->update_dif_coef(enemies.coefficient); },
                        [this](const BeginNews&) { hud_->show(WallHud::Mode::Fighting); },
                        [this](const WaveNews& waves) { hud_->show_waves(waves.spent, waves.longest); },
                        [this](const WarningNews& warning) { show_wave_warn_msg(*this, warning.text); },
                        [this](const DropNews& drop) {
                            if (!get_battle_arg().is_main_battle()) drops_->on_drop_item(drop);
                        },
                        [this](const EnergyNews& hero) { mBatMgr->ref_mp_prog(hero.object); },
                        [this](const BossLifeNews& boss) { hud_->show_boss(boss.percent); },
                        [this](const OwnCastleNews& castle) { hud_->show_castle(castle.percent); },
                        [this](const OtherCastleNews& castle) {
                            if (enemy_) enemy_->show_life(castle.percent, get_cpp_world());
                        },
                        IgnoreNews<KillNews, BossRoundNews, TowerNews>(), IgnoreEnd()},
               news);
}

BattleWorld* QvBatSCN::running_world() const {
    BattleWorld* world = get_cpp_world();
    return world && !world->is_world_stop() ? world : nullptr;
}

void QvBatSCN::switch_option(bool (*switched)()) {
    if (!running_world() || !switched()) return;
    apply_options();
}

void QvBatSCN::apply_options() {
    mfastMul = update_fast_mode_sta(*hud_->buttons().fast, *get_cpp_world());
    update_auto_mode(*hud_->buttons().automatic, *get_cpp_world());
}

void QvBatSCN::set_bat_background(bool on) {
    if (BattleWorld* world = get_cpp_world()) world->set_back_ground(on);
    set_visible(!on);
    host().on_back_ground(on);
}

bool QvBatSCN::replay_battle() {
    BattleWorld* world = running_world();
    if (!world) return false;
    if (!host().click_replay_battle()) {
        show_tips_pop(3028, "重新开始已被拒, 请确定逻辑");
        return false;
    }
    change_team([](QvBatTeam& team) {
        team.clear_lost_members();
        team.update_team_on_battle();
    });
    restart_world();
    prepaire_battle(*world);
    on_move_dwn();
    drop_unused_pictures();
    return true;
}

// The end -------------------------------------------------------------------------------------------------------------

void QvBatSCN::on_decided() {
    destroy_start_ani(*this);
    add(make_node<TouchCatcher>(), kCatcherZ).set_name("batTchUI");
    hud_->show(WallHud::Mode::Over);
    mBatLYR->run(ease_sine_out(scale_to(3, kZoomedOut)));
}

void QvBatSCN::on_cleared() {
    mBatMgr->run_qvobj_stop();
    mBatMgr->hide_other_slots();
    if (!get_battle_arg().is_main_battle()) return exit_battle();

    reset_battle_eff();
    lock_world_touch();
    move_hall_bars(true);
    const auto arrived = [this] {
        host().on_moveup_end();
        EndWaitLock();
    };
    mBatLYR->stop_actions();
    mBatLYR->run(sequence({parallel({move_to(0.3, field_place(kRaised)), scale_to(0.3, 1)}), call(arrived)}));
    host().on_moveup_start();
}

void QvBatSCN::reset_battle_eff() {
    hud_->show_boss(0);
    hud_->show_castle(100);
    drops_->clear_drop_box();
    if (enemy_) enemy_->reset();
}

void QvBatSCN::onCleanup() {
    request_.reset();
    mBatMgr.reset();
    BattleCourse::onCleanup();
}
