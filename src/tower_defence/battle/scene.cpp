#include "tower_defence/battle/scene.h"

#include "app/layers.h"
#include "app/sounds.h"
#include "base/format.h"
#include "battle/course/battle_debug.h"
#include "battle/course/battle_options.h"
#include "battle/course/battle_signs.h"
#include "battle/course/pause.h"
#include "battle/course/result.h"
#include "battle/sim/ground.h"
#include "battle/sim/tower_map.h"
#include "battle/sim/waves.h"
#include "battle/world/world.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "tower_defence/guide_steps.h"
#include "tower_defence/tower_progress.h"

namespace {

constexpr auto kSceneName = "MainTD";
constexpr double kUpdateEvery = 0.02, kHoldOut = 3600;  // seconds
constexpr double kHeadStart = 100;                      // of the skills' charge, when the first wave comes
constexpr int kPointsZ = 8000;
constexpr int32_t kTdMusic = 9500001, kSoundEscape = 2090001;

/// The map in the middle of the view, on a ground that reaches the edges of wide screens.
Widget& add_td_field(Node& view) {
    Image& beyond = put_td_picture(view, "batres/batmap/tower_td01.png", {view.size().w / 2, view.size().h / 2});
    beyond.set_size({screen().whole().w, std::max(screen().whole().h, TD_SCN_H)});
    beyond.set_color(Color::hex(0x707880));
    beyond.set_touch_enabled(true);
    Widget& field = view.add(make_node<Widget>(), 1);
    field.set_name("ScnTdBat");
    field.set_size({kDesignSize.w, TD_SCN_H});
    NtfCenterNode(field, view);
    return field;
}

}  // namespace

bool is_td_join_limit(const QvTdLvCFG* level) {
    if (!level) return true;
    const bool limited = level->is_limited(get_td_stars());
    if (limited) show_pop_tips(level->get_limit_tips());
    return limited;
}

QvBatArg td_battle_of(const QvTdLvCFG& level) {
    return {.mStageID = level.mTdLevel,
            .mBatSysID = BAT_KND_TOWERD,
            .mBatMode = BMODE_TOWER,
            .mBatDesc = format_text("关卡 %d-%d", {level.mChapter, level.mLvIndex})};
}

bool can_read_level(const QvTdLvCFG& level) {
    TowerMap map;
    BattleGround ground;
    if (level.mScnMap.empty() || !map.load(level.map_file(), ground)) return show_pop_tips("塔防关卡地图缺失"), false;
    if (level.mTdWave.empty() || read_wave_file(level.wave_file()).empty())
        return show_pop_tips("塔防关卡波次缺失"), false;
    return true;
}

bool create_towerd_main(const QvTdLvCFG* level, const QvTeamTd& team, const BatMsgSCStart& accepted,
                        BattleEndCall on_end) {
    if (!level) return show_pop_tips("塔防关卡配置缺失"), false;
    if (is_td_join_limit(level)) return false;
    if (get_from_scene_main(kSceneName)) return false;
    QvTdBatScn* scene = add_to_main_center(make_node<QvTdBatScn>(*level, team, std::move(on_end)), true);
    if (scene) scene->begin(accepted);
    return scene != nullptr;
}

QvTdBatScn::QvTdBatScn(const QvTdLvCFG& level, const QvTeamTd& team, BattleEndCall on_end)
    : BattleCourse(td_battle_of(level), "TowerdBAT", nullptr, std::move(on_end)),
      level_(level),
      mTeamObj(team),
      ui_(load<TdHud>()),
      field_(add_td_field(*this)),
      marks_(field_) {
    set_name(kSceneName);
    hold(hide_hall());
    battle_arg().make_over_arg = [this](const BattleTally&) { return QvBatTdOverMsgArg{level_.mTdLevel, mStarGet}; };

    const float top = TD_SCN_H - get_td_more_h() / 2 - 100;
    world().attach_battle_scene(&field_);
    world().lay_out({.own = {20, 20}, .other = {top, top}});
    wire_hud();
    every(kUpdateEvery, [this](double dt) { update_tower_battle(dt); });
}

void QvTdBatScn::wire_hud() {
    ui_.level->set_text(get_battle_arg().what_is_fought());
    ui_.pause->set_visible(!check_in_td_guide());
    ui_.pause->on_click([this] {
        if (phase() == BattlePhase::Running) create_battle_option(*this);
    });
    ui_.fast->on_click([this] {
        if (world().is_world_stop()) return;
        mbfast = !mbfast;
        apply_td_fast();
    });
    field_.on_touch([this](const Touch& touch) { OnTouchTdBatSCN(touch); });
    ui_.leader.icon->on_touch([this](const Touch& touch) { OnClickTdLeadIcn(touch); });
    for (size_t i = 0; i < ui_.skills.size(); ++i)
        ui_.skills[i].icon->on_touch([this, i](const Touch& touch) { OnClickTdSkill(i, touch); });
    if (Owned<Node> tools = add_batscn_debug(*this, true)) ui_.tools->add(std::move(tools));
}

void QvTdBatScn::begin(const BatMsgSCStart& accepted) {
    if (!apply_msg_3002(accepted)) return destroy_battle_model();
    play_sfx_audio(kTdMusic);
    play_sfx_sound("gamesfx/btn_tiaozhan.mp3");
    start_td_battle();
    show_battle_start_anima(*this, get_battle_arg().mBatTitle);
}

bool QvTdBatScn::replay_battle() {
    if (phase() != BattlePhase::Running) return false;
    restart_world();
    start_td_battle();
    return true;
}

void QvTdBatScn::reset_td_scn() {
    remove_td_tips();
    set_touch_opt(TD_TCH_NONE);
    marks_.clear();
    mLeadPNT = nullptr;
    for (const auto& [name, point] : std::exchange(mTdPoints, {})) point->remove();
    mTeamObj.clear_ref_count();
    waves_began_ = mbfast = false;
    mStarGet = 0;
    purse_ = {level_.mGolds, level_.mLifes};
    revival_ = TdRevival(get_td_const("LeadLife").mVa1);
    mTdSkl = {td_arrow_skill(), td_army_call(mTeamObj.get_army_cfgid())};
}

void QvTdBatScn::start_td_battle() {
    reset_td_scn();
    world().prepare({.clock = kHoldOut,
                     .strength = level_.mTdDiff,
                     .waves = {{.mGuaiFile = level_.wave_file()}},
                     .map = level_.map_file(),
                     .stage = level_.mTdLevel});
    make_points();

    apply_td_fast();
    ui_.lives->set_text(std::to_string(purse_.get_td_life()));
    ref_td_gold();
    ref_td_wave(0, world().get_max_wave());
    for (size_t i = 0; i < mTdSkl.size(); ++i) ui_.skills[i].show(mTdSkl[i]);

    if (start_world()) add_td_leader(false, false);
}

void QvTdBatScn::make_points() {
    for (const TowerMap::Point& listed : world().sim().field.map.points) {
        Owned<QvTdBasePNT> made = create_td_point(world(), listed);
        if (!made) continue;
        QvTdBasePNT*& point = mTdPoints[listed.name];
        if (point) point->remove();
        point = &field_.add(std::move(made), kPointsZ);
    }
}

void QvTdBatScn::enable_td_battle() {
    if (std::exchange(waves_began_, true)) return;
    for (TdSkill& skill : mTdSkl) skill.mCurTM += kHeadStart;
}

void QvTdBatScn::update_tower_battle(double dt) {
    if (phase() != BattlePhase::Running || !waves_began_ || world().is_paused()) return;
    dt *= get_fast_mul(mbfast);
    for (const auto& [name, point] : mTdPoints) point->update_td_point(dt);
    for (size_t i = 0; i < mTdSkl.size(); ++i) {
        mTdSkl[i].mCurTM += dt;
        ui_.skills[i].show(mTdSkl[i]);
    }
    update_leader_relife(dt);
}

void QvTdBatScn::apply_td_fast() {
    ref_fast_btn_img(mbfast, *ui_.fast);
    world().set_fast_mode(get_fast_mul(mbfast));
}

void QvTdBatScn::on_world_event(const BattleNews& news) {
    std::visit(HearNews{[this](const WarningNews& warning) { show_wave_warn_msg(*this, warning.text); },
                        [this](const TowerNews& tower) { on_td_bat_evn(tower); },
                        IgnoreNews<StrengthNews, BeginNews, WaveNews, DropNews, KillNews, EnergyNews, BossLifeNews,
                                   OwnCastleNews, OtherCastleNews, BossRoundNews>(),
                        IgnoreEnd()},
               news);
}

void QvTdBatScn::on_td_bat_evn(const TowerNews& news) {
    std::visit(HearNews{[this](const TowerNews::ShowPNT& shown) {
                            for (const auto& [name, point] : mTdPoints) {
                                if (point->is_point_type(shown.type)) point->show_td_point();
                            }
                        },
                        [this](const TowerNews::ClickPNT& touched) {
                            touch_.mSelIdC = 0;
                            TdKeyPoint* point = key_point(touched.point);
                            if (point && touch_.mTchOpt != TD_TCH_MEET) on_click_td_point(*point);
                        },
                        [this](const TowerNews::BuildPNT& call) {
                            if (TdKeyPoint* point = key_point(call.point)) point->add_build_evn(call.seconds);
                        },
                        [this](const TowerNews::EnableWave& begun) {
                            ref_td_wave(begun.wave, begun.waves);
                            enable_td_battle();
                        },
                        [this](const TowerNews::EscapeTd& monster) {
                            add_td_gold(monster.reward);
                            reduce_td_life(monster.lives);
                        },
                        [this](const TowerNews::DropTd& monster) { add_td_gold(monster.reward); },
                        [this](const TowerNews::UpdateMP& hero) {
                            for (const auto& [name, point] : mTdPoints) {
                                if (point->is_point_cpp(hero.object) && key_point(name))
                                    key_point(name)->ref_td_mp(hero.energy, hero.most);
                            }
                        },
                        [this](const TowerNews::LeaderLife& life) { show_leader_life(life.percent); },
                        [this](const TowerNews::LeaderLearns&) { add_leader_exp(); },
                        [this](const TowerNews::LeaderStops&) { remove_td_move_flag(); }},
               news.what);
}

void QvTdBatScn::ref_td_wave(int32_t wave, int32_t waves) {
    ui_.wave->set_text(format_text("第 %d/%d 波", {std::min(wave, waves), waves}));
}

void QvTdBatScn::reduce_td_life(int32_t lives) {
    if (!purse_.reduce_td_life(lives)) return;
    ui_.lives->set_text(std::to_string(purse_.get_td_life()));
    ui_.lives->run(sequence({scale_to(0.08, 1.5f), scale_to(0.2, 1.f)}), 1);
    play_sfx_audio(kSoundEscape);
    if (purse_.get_td_life() < 1) world().ntf_debug_finish(false);
}

void QvTdBatScn::on_decided() {
    mStarGet = level_.make_td_stars(tally().mBatRlt == BATTLE_RESULT_WIN, purse_.get_td_life());
    remove_td_tips();
    set_touch_opt(TD_TCH_NONE);
    marks_.clear();
    for (const auto& [name, point] : mTdPoints) point->reset_td_point();
}

void QvTdBatScn::describe_result(BattleResultSheet& sheet) {
    std::vector<QvBatInf>& heroes = sheet.mInfAll1->heroInf;
    if (heroes.empty()) {  // it was over before he had placed anybody
        for (const TdTeamMbr& hero : mTeamObj.get_kind_mbrs(OBJT_HERO))
            heroes.push_back({.mUnitID = hero.get_cfg_id()});
    }
    if (tally().mBatRlt != BATTLE_RESULT_WIN) return;
    const int32_t before = level_.get_my_stars(get_td_stars());
    sheet.closed = [victory = TdVictory{mStarGet, before, before < 1, &level_}](BattleOutcome shown) {
        if (shown == BATTLE_RESULT_WIN) events().raise(EVN_TD_MAP, victory);  // else the server hasn't counted it
    };
}
