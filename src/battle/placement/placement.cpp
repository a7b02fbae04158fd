#include "battle/placement/placement.h"

#include "app/base_config.h"
#include "app/debug.h"
#include "app/sounds.h"
#include "battle/course/battle_debug.h"
#include "battle/course/battle_options.h"
#include "battle/course/battle_signs.h"
#include "battle/course/entry.h"
#include "battle/course/pause.h"
#include "battle/course/posts.h"
#include "battle/course/start_request.h"
#include "battle/placement/editor.h"
#include "battle/placement/field.h"
#include "battle/placement/formation.h"
#include "battle/placement/hud.h"
#include "battle/placement/mirror.h"
#include "battle/placement/placed_team.h"
#include "battle/placement/roster.h"
#include "battle/world/land.h"
#include "battle/world/world.h"
#include "common/kit/locks.h"
#include "common/kit/toast.h"
#include "common/popups/reward_window.h"
#include "device/clipboard.h"
#include "engine/button.h"
#include "engine/image.h"
#include "tables/battle_copy.h"

namespace {

constexpr float kFieldScale = 0.8f, kFieldFoot = 290;  // so that bars and buttons hide nobody
constexpr int kPlacementFieldZ = 10, kPlacementHudZ = 20;

/// The territory shows again before the caller hears of the end.
BattleEndCall after_territory(BattleEndCall on_end) {
    return [on_end = std::move(on_end)](BattleOutcome result, const QvBatArg& battle, BattleCourse& scene) {
        events().raise(EVN_SHOW_LORD, true);
        if (on_end) on_end(result, battle, scene);
    };
}

class QvPvPBatSCN final : public PlacementScene {
public:
    QvPvPBatSCN(BattleOrder order, PlacementUse use);

    void hide_pause_button() override { hud_->hide_pause_button(); }
    void set_pk_player(QvPlayerTeam opponent) override { mTgtPlayer = std::move(opponent); }
    void init_pk_player() override;
    const QvPlayerTeam* get_pk_player() const override { return mTgtPlayer ? &*mTgtPlayer : nullptr; }
    const QvBatTeam& get_my_pvp_team() const override { return mine_.team(); }
    std::vector<BattleMember> get_bat_mbrs(int32_t kind) const override;

    bool replay_battle() override;
    void onCleanup() override;

private:
    int32_t get_pvp_sysid() const { return get_battle_arg().mBatSysID; }
    PlacementHost* caller() const { return dynamic_cast<PlacementHost*>(&host()); }

    void load_battle_scene(const CopyBatCsv& copy);
    void draw_lines(BattleWorld& world);
    void hear_buttons();
    void hear_debug_buttons();
    void add_pvp_self_castle(BattleWorld& world);

    void load_my_pvp_team(BattleWorld& world);
    void show_my_team(bool animate);
    QvBatTeam placed_team() const { return mine_.with(placed_.get()); }
    void save_my_pvp_team();
    void OnClickBackBTN();

    void OnClickStartBTN();
    void name_opponent();
    void on_accepted() override;
    void change_team(const TeamEdit& change) override { change(mine_.team()); }
    void start_pk_battle(BattleWorld& world);
    void prepare_pk_battle(BattleWorld& world);
    BattleWorld* running_world() const;
    void ref_fast_mode();
    void on_world_event(const BattleNews& news) override;
    void on_decided() override;
    void on_cleared() override;

    PlacementUse use_;
    std::weak_ptr<void> caller_life_;  // no end callback comes after it
    PlacementGround ground_{screen().whole().h};
    std::optional<PlacementRoster> roster_;
    PlacementField* field_ = nullptr;
    PlacementHud* hud_ = nullptr;
    Weak<PlacedTeam> placed_;  // until the battle starts
    Weak<TeamPvPEditor> editor_;
    Weak<Node> held_;  // units under the finger, over the editor
    Weak<Node> far_range_;
    std::unique_ptr<BattleStartRequest> request_;

    PlacedFormation mine_;
    std::vector<Weak<BattleObj>> archers_;
    std::map<int32_t, std::vector<BattleMember>> mOutOBJ;
    std::optional<QvPlayerTeam> mTgtPlayer;
    std::optional<LoadedOpponent> top_;
};

// The set-up ----------------------------------------------------------------------------------------------------------

QvPvPBatSCN::QvPvPBatSCN(BattleOrder order, PlacementUse use)
    : PlacementScene(order.battle, "BatPvP", order.host, after_territory(std::move(order.on_end))), use_(use) {
    caller_life_ = host().host_life();
    set_name("mainpvp");
    set_size(screen().whole());
    set_touch_enabled(true);
    events().raise(EVN_SHOW_LORD, false);
    hold(hide_hall());
    roster_.emplace(get_battle_arg(), [this] { return caller(); });
    reset_locked_options();

    BattleWorld& world = *get_cpp_world();
    load_battle_scene(order.copy);
    draw_lines(world);
    hud_ = &add(make_node<PlacementHud>(*this, use, *field_, ground_), kPlacementHudZ);
    hear_buttons();
    if (use == PlacementUse::Watch) {
        create_self_castle_obj(world, ground_.castle_y(true));
        return;
    }

    add_pvp_self_castle(world);
    mine_.find(use == PlacementUse::Defence ? TEAM_FOR_DEFEN : TEAM_FOR_ATACK, get_pvp_sysid());
    load_my_pvp_team(world);
    const float middle = field_->transform()({0, ground_.height / 2}).y;
    editor_ = &add(make_node<TeamPvPEditor>(*placed_.get(), *roster_, middle), kEditorZ);
    held_ = &add(field_->make_upper_part(), kEditorZ + 1);
}

void QvPvPBatSCN::load_battle_scene(const CopyBatCsv& copy) {
    field_ = &add(make_node<PlacementField>(), kPlacementFieldZ);
    field_->set_name("PvPScn");
    field_->set_size({kDesignSize.w, ground_.height});
    field_->set_anchor({0.5f, 0});
    field_->set_scale(kFieldScale);
    field_->set_position({size().w / 2, kFieldFoot});

    const ScnBatCsv& scene = *copy.get_data_scene();
    play_sfx_audio(scene.get_scene_music());
    add_battle_land(*field_, {.scene = &scene,
                              .kind = copy.mCpyScn,
                              .wall = ground_.castle_y(true),
                              .seen = {size().w / kFieldScale, (size().h - kFieldFoot) / kFieldScale},
                              .far_wall = use_ == PlacementUse::Copy ? 0 : ground_.castle_y(false) - 50});
    if (use_ != PlacementUse::Watch && !get_battle_arg().mbVieawT) return;
    const Rect room = ground_.get_place_rect();
    far_range_ = &field_->add(make_node<Image>("placement/range_foe.png"), 90);
    far_range_->set_name("tRanG");
    far_range_->set_size({room.w + 20, room.h + 10});
    far_range_->set_anchor({0.5f, 0.5f});
    far_range_->set_position(ground_.xy_trans_to_top({room.w / 2, room.h / 2}));
}

void QvPvPBatSCN::draw_lines(BattleWorld& world) {
    world.attach_battle_scene(field_);
    world.lay_out({.own = {ground_.castle_y(true), ground_.move_y(true)},
                   .other = {ground_.castle_y(false), ground_.move_y(false)}});
}

void QvPvPBatSCN::hear_buttons() {
    const PlacementButtons& buttons = hud_->buttons();
    request_ = std::make_unique<BattleStartRequest>(std::vector{buttons.start, buttons.back});
    buttons.start->on_click([this] { OnClickStartBTN(); });
    buttons.back->on_click([this] { OnClickBackBTN(); });
    buttons.save->on_click([this] {
        OnClickBackBTN();
        show_tips_pop(23000090, "保存阵容成功");
    });
    buttons.pause->on_click([this] {
        if (running_world()) create_battle_option(*this);
    });
    buttons.fast->on_click([this] {
        if (running_world() && switch_fast_mode()) ref_fast_mode();
    });
    if (is_debug()) hear_debug_buttons();
}

void QvPvPBatSCN::hear_debug_buttons() {
    if (is_development_build()) request_->overrule_refusals();
    on_touch([this](const Touch& touch) {
        BattleWorld* world = touch.phase == TouchPhase::Cancelled ? nullptr : running_world();
        if (world) world->touch_event_handler(touch.phase, field_->from_world(touch.now));
    });

    const auto meet_local_player = [this] {
        if (use_ != PlacementUse::Duel || !mTgtPlayer || !get_cpp_world()) return;
        top_.reset();
        get_cpp_world()->clear_player_team();
        load_local_player(get_pvp_sysid(), *mTgtPlayer);
        init_pk_player();
    };
    const auto [copy, copy_all, mirror, local] = hud_->buttons().debug;
    copy->on_click([this] {
        if (editor_) LCSetClicpBoardTxt(make_clicpboard_str(placed_team(), editor_->get_cur_kind()));
    });
    copy_all->on_click([this] { LCSetClicpBoardTxt(make_clicpboard_str(placed_team())); });
    local->on_click(meet_local_player);
    mirror->on_click([this, meet_local_player] {
        if (use_ == PlacementUse::Defence) return;
        copy_team_to_top(placed_team());
        meet_local_player();
    });
}

void QvPvPBatSCN::add_pvp_self_castle(BattleWorld& world) {
    BattleObj* castle = world.get_castle_obj();
    if (!castle) castle = create_self_castle_obj(world, ground_.castle_y(true));
    if (!castle) return;
    if (caller()) caller()->apply_castle_props(world);
    castle->apply_obj_init(OBJ_ST_IDLE);
}

void QvPvPBatSCN::init_pk_player() {
    BattleWorld* world = get_cpp_world();
    if (!world || use_ == PlacementUse::Copy || use_ == PlacementUse::Defence) return;
    if (mTgtPlayer && !top_) {
        top_ = load_target_pvp_team(*mTgtPlayer, get_pvp_sysid(), *world, ground_);
        hud_->show_race_bonus(false, top_->bonus);
    }
    hud_->update_target_pvp_team_inf(mTgtPlayer ? static_cast<double>(mTgtPlayer->get_pk_team_power()) : 0);
}

// The player's team ---------------------------------------------------------------------------------------------------

void QvPvPBatSCN::load_my_pvp_team(BattleWorld& world) {
    archers_ = load_my_archer(world, ground_);
    placed_ = &field_->add(make_node<PlacedTeam>(*field_, world, ground_, *roster_));
    placed_->on_change = [this] { show_my_team(true); };
    mine_.set_up(*placed_.get());
    show_my_team(false);
}

void QvPvPBatSCN::show_my_team(bool animate) {
    BattleWorld* world = get_cpp_world();
    if (!world || !placed_) return;
    const auto find = [this](int64_t unit) { return roster_->find_unit(unit); };
    const QvBatTeam team = placed_team();
    hud_->show_race_bonus(true, push_team_expend_atrs(true, team.mHero, *world, find));
    hud_->update_my_pvp_team_inf(*placed_.get(), *roster_, animate);
}

void QvPvPBatSCN::save_my_pvp_team() {
    if (placed_) mine_.save(*placed_.get());
}

void QvPvPBatSCN::OnClickBackBTN() {
    if (request_->waits()) return;
    save_my_pvp_team();
    back_out();
}

// The start -----------------------------------------------------------------------------------------------------------

void QvPvPBatSCN::OnClickStartBTN() {
    if (request_->waits() || !placed_) return;
    const QvBatTeam placed = placed_team();  // the server hears of nobody who has fallen, or has no place
    if (!has_defenders(placed)) return;
    play_sfx_sound("gamesfx/bat_start.mp3");
    hud_->show_start_asked();
    if (editor_) std::exchange(editor_, {})->move_out_team_editor();
    init_pk_player();

    for (const auto& [group, kind] : kPlacedKinds)
        placed_->mbDirty |= placed.get_team_members(group)->size() != mine_.team().get_team_members(group)->size();
    save_my_pvp_team();
    mine_.save_as_defence();
    name_opponent();
    ask_to_start(*request_);
}

void QvPvPBatSCN::name_opponent() {
    const int64_t opponent = mTgtPlayer ? mTgtPlayer->mPlyID : 0;
    const auto heroes_of = [](const QvBatTeam* team) {
        std::vector<int32_t> units;
        for (const auto& [slot, member] : team ? team->mHero : TeamGroup{}) units.push_back(member.mCfgID);
        return units;
    };
    const BattleCopy type = get_msg_copy_type(get_pvp_sysid());
    if (type == eBATTLE_COPY_PVP1) battle_arg().mStarArg = QVBatArenaStartMsgArg{opponent};
    if (type != eBATTLE_COPY_PVP2) return;
    const QvBatTeam* defence = mTgtPlayer ? mTgtPlayer->get_player_team(TEAM_FOR_DEFEN, get_pvp_sysid()) : nullptr;
    battle_arg().mStarArg = QVBatScoreStartMsgArg{opponent, heroes_of(&mine_.team()), heroes_of(defence)};
}

void QvPvPBatSCN::on_accepted() {
    BattleWorld* world = get_cpp_world();
    if (!world) return;
    save_my_pvp_team();  // somebody may have been moved meanwhile
    remove_reward_window();
    apply_debug_set();
    start_pk_battle(*world);
}

void QvPvPBatSCN::start_pk_battle(BattleWorld& world) {
    add_pvp_self_castle(world);
    if (placed_) {
        mOutOBJ = placed_->march_out();
        placed_->remove();
    }
    if (held_) held_->remove();
    if (far_range_) far_range_->remove();
    for (const Weak<BattleObj>& hero : top_.value_or(LoadedOpponent{}).heroes) {
        if (hero) hero->remove_color_help();
    }

    ref_fast_mode();
    prepare_pk_battle(world);
    hud_->show_battle();
    if (start_world() && caller()) caller()->on_pvp_battle_start(*this);
}

void QvPvPBatSCN::prepare_pk_battle(BattleWorld& world) {
    WorldSetup setup = world_setup();
    setup.delay = use_ == PlacementUse::Copy ? get_battle_arg().get_copy_cfg()->mAtkLck : 1;
    world.prepare(setup);
}

// The battle ----------------------------------------------------------------------------------------------------------

BattleWorld* QvPvPBatSCN::running_world() const {
    BattleWorld* world = get_cpp_world();
    return world && !world->is_world_stop() ? world : nullptr;
}

void QvPvPBatSCN::ref_fast_mode() { update_fast_mode_sta(*hud_->buttons().fast, *get_cpp_world()); }

std::vector<BattleMember> QvPvPBatSCN::get_bat_mbrs(int32_t kind) const {
    const auto members = mOutOBJ.find(kind);
    return members == mOutOBJ.end() ? std::vector<BattleMember>{} : members->second;
}

void QvPvPBatSCN::on_world_event(const BattleNews& news) {
    std::visit(
        HearNews{
            [this](const StrengthNews& enemies) { hud_->update_dif_coef(enemies.coefficient); },
            [this](const WarningNews& warning) {
                battle_arg().mWavMsgT = 1;
                show_wave_warn_msg(*this, warning.text);
            },
            [this](const OwnCastleNews& castle) { hud_->show_castle(true, castle.percent); },
            [this](const OtherCastleNews& castle) { hud_->show_castle(false, castle.percent); },
            IgnoreNews<BeginNews, WaveNews, DropNews, KillNews, EnergyNews, BossLifeNews, BossRoundNews, TowerNews>(),
            IgnoreEnd()},
        news);
}

bool QvPvPBatSCN::replay_battle() {
    if (use_ != PlacementUse::Copy) {
        show_tips_pop(3214, "玩家对战不支持重新开始");
        return false;
    }
    BattleWorld* world = running_world();
    if (!world) return false;
    mine_.team().clear_lost_members();
    mine_.team().update_team_on_battle();
    restart_world();
    dismiss(archers_, world);
    for (const auto& [kind, members] : std::exchange(mOutOBJ, {})) {
        for (const BattleMember& member : members) {
            for (const int32_t object : member.mCppIDs) world->remove_battle_obj(object);
        }
    }
    load_my_pvp_team(*world);
    start_pk_battle(*world);
    return true;
}

void QvPvPBatSCN::on_decided() {
    if (caller()) caller()->on_pvp_battle_finish(tally().mBatRlt, *this);
}

void QvPvPBatSCN::on_cleared() {
    if (!get_battle_arg().mbOver) play_sfx_audio(get_battle_arg().mSfxBack);  // else the result does
    exit_battle();
}

void QvPvPBatSCN::onCleanup() {
    request_.reset();
    if (editor_) editor_->remove();
    if (placed_) placed_->remove();
    roster_->end_lending();
    if (caller_life_.expired() && get_dororu_scene()) events().raise(EVN_SHOW_LORD, true);
    BattleCourse::onCleanup();
}

}  // namespace

void add_battle_placement() {
    const auto scene_for = [](PlacementUse use) {
        return [use](BattleOrder order) -> Owned<BattleCourse> {
            const PlacementUse asked = order.battle.mbGodMod ? PlacementUse::Watch : use;
            return make_node<QvPvPBatSCN>(std::move(order), asked);
        };
    };
    add_battle_scene(BattleSceneUse::FreeDuel, scene_for(PlacementUse::Duel));
    add_battle_scene(BattleSceneUse::FreeCopy, scene_for(PlacementUse::Copy));
    add_battle_scene(BattleSceneUse::FreeDefence, scene_for(PlacementUse::Defence));
}
