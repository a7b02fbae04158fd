// Battles on the castle's wall: main stages, a copy with an enemy castle, dragons.

#include "battle/course/battle_debug.h"
#include "battle/course/statistics.h"
#include "battle/wall/editing.h"
#include "battle/wall/hero_slot.h"
#include "battle/wall/scene.h"
#include "battle/wall/slots.h"
#include "battle/world/world.h"
#include "device/settings.h"
#include "player/change_bag.h"
#include "standin/instances/instances.h"
#include "standin/server.h"
#include "tables/constant.h"
#include "tools/tours/moments.h"

namespace {

BattleWorld& fought_world() {
    if (!find("QvBatSCN")) tap("QvBatSCN");  // where no battle has begun, the visit ends here
    return *need<QvBatSCN>("QvBatSCN").get_cpp_world();
}

/// The strength of enemies who are a match for the veteran's heroes.
double even_match() {
    constexpr int32_t kPowerOfStrength = 1171;
    double power = 0;
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    if (!team) return 1;
    for (const auto& [slot, member] : team->mHero) {
        if (const QvBagHERO* hero = get_battle_bag().get_bag_hero(member.mDbID)) power += hero->get_unit_power();
    }
    return power / get_const_value(kPowerOfStrength, 1);
}

/// `strength`: of its enemies, as a share of that.
void begin_stage(int32_t stage, double strength) {
    BatOBJBag& bag = change_battle_bag();
    stand_in().account.main_stage = stage - 1;
    bag.set_main_cur_wave(stage - 1, 0);
    LCSetUserCfgBool("AutoSkl", true);
    tap(find("btnGo") ? "btnGo" : "btnStart");  // the first where a jump over stages is offered too
    fought_world().sim().setup.coefficient = even_match() * strength;
}

/// Back to the hall, and to the stage at which the veteran stood.
void end_stage(int32_t passed) {
    if (auto* scene = find_as<QvBatSCN>("QvBatSCN")) scene->leave_battle();
    wait_until([] { return find("btnStart") || find("btnGo"); }, 15);
    pass(1.5);
    change_battle_bag().set_main_cur_wave(stand_in().account.main_stage = passed, 0);
}

bool visit_stage(const std::string& name, int32_t stage, double strength, std::function<void()> watch) {
    const auto play = [=] {
        const int32_t passed = stand_in().account.main_stage;
        begin_stage(stage, strength);
        watch();
        end_stage(passed);
    };
    return tour.visit(name, play, 0);
}

bool film_stage(const std::string& name, int32_t stage, std::vector<double> moments) {
    return visit_stage(name, stage, 0.5, [=] { take_moments(name, moments); });
}

void see_result(const std::string& name, const char* screen, double speed = 14) {
    fought_world().set_fast_mode(speed);
    wait_until([] { return fought_world().is_world_stop(); }, 60);
    pass(2);
    take_picture(name + "_field");
    if (!wait_for(screen)) tap(screen);  // it has ended otherwise, which ends the visit as a fault
    pass(2.5);
    await_pictures();
    take_picture(name);
}

void see_a_victory() {
    take_picture("battle_main_begins");
    pass(1.3);
    take_picture("battle_main_swords");
    wait_for("btnPause");
    pass(12);
    tap("btnPause");
    take_picture("battle_main_pause");
    tap("Continue");
    see_result("battle_main_victory", "OverVictory");
    tap("ToNxt/click");
    tap("dtBTN");
    pass(0.6);
    take_picture("battle_main_damage");
    go_back();
    tap("ToNxt/click");
    tap_outside();
    show_battle_inf();
    await_pictures();
    take_picture("battle_main_records");
    go_back();
}

/// A full hero who was told to strike, while nobody has come near.
void see_who_waits() {
    LCSetUserCfgBool("AutoSkl", false);
    wait_for("btnAuto", 30);
    BattleWorld& world = fought_world();
    const int32_t hero = first_of(need<QvBatSCN>("QvBatSCN").get_bat_ctrl().slots().heroes())->get_obj_id();
    world.set_auto_mode(false);
    world.sim().field.find(hero)->energy = world.sim().field.find(hero)->max_energy();
    pass(0.1);
    tap("guard01");
    take_picture("battle_waits_for_foes");
    tap("guard02");
    take_picture("battle_waits_for_energy");
}

/// The boss gets ready for his blow, and either lands it or is interrupted by a skill that the player releases.
void see_a_blow() {
    const auto is_ready = [] {
        if (!find("QvBatSCN")) return false;  // won already
        const BattleField& field = fought_world().sim().field;
        return std::ranges::any_of(field.fighters,
                                   [&](const Fighter& one) { return one.fights() && prepares_blow(field, one); });
    };
    if (wait_for("QvWaveMSG", 40)) pass(0.5);
    take_picture("battle_blow_warning");
    fought_world().set_auto_mode(false);
    wait_until(is_ready, 60);
    pass(0.3);
    take_picture("battle_blow_ready");
    wait_until([&] { return !is_ready(); }, 5);
    pass(0.4);
    take_picture("battle_blow_lands");
    if (!wait_until(is_ready, 60)) return;
    for (const QvMainHero* hero : need<QvBatSCN>("QvBatSCN").get_bat_ctrl().slots().heroes())
        fought_world().release_active_skill(hero->get_obj_id());
    wait_until([&] { return !is_ready(); }, 5);
    pass(0.15);
    take_picture("battle_blow_interrupted");
}

void see_a_defeat() {
    wait_for("btnPause");
    fought_world().set_fast_mode(4);
    wait_until([] { return fought_world().is_world_stop() || fought_world().sim().castle_share(OWN_SIDE) < 0.45; }, 60);
    fought_world().set_fast_mode(0.2);
    pass(1.5);
    take_picture("battle_lost_burning");
    see_result("battle_lost_defeat", "OverDefeat");
    tap_outside();
}

void see_enemy_castle() {
    LCSetUserCfgBool("AutoSkl", true);
    run_copy_battle({.mCopyID = 20704, .mAtrCoef = even_match() * 0.1, .mBatTitle = "赤炎堡"}, nullptr, {}, "terri/");
    pass(1.5);
    await_pictures();
    take_picture("battle_castle_editing");
    tap("btnStart");
    take_moments("battle_castle", {5, 8});
    for (const char* side : {"Atr1", "Atr2"}) {
        tap(side);
        take_picture(std::string("battle_castle_") + side);
        tap_outside();
    }
    see_result("battle_castle_result", "BaseND");
    tap_outside();
}

void see_dragon(int32_t number, std::vector<double> moments) {
    const std::string name = "battle_dragon" + std::to_string(number),
                      table = "tables/boss/dragon" + std::to_string(number);
    LCSetUserCfgBool("AutoSkl", true);
    run_challenge_battle({.mCopyID = 20600 + number,
                          .mAtrCoef = even_match() * 0.3,
                          .mClockSec = 70,
                          .mbChall = true,
                          .mBossCfg = table + ".csv",
                          .mBehvCfg = table + "_acts.csv",
                          .mBatTitle = "巨龙来袭"},
                         nullptr, {});
    pass(0.6);
    tap("btnStart");
    if (wait_for("QvWaveMSG", 40)) pass(0.5);
    take_picture(name + "_warning");
    take_moments(name, moments);
    see_result(name + "_finish", "OverFinish");
    tap_outside();
}

void see_debug_panels() {
    LCSetUserCfgBool("DebugOn", true);
    stand_in().account.of<Instances>().towers[20102].floor = 11;
    run_copy_battle({.mCopyID = 20102, .mStageID = 12, .mBatTitle = "暮光之塔"}, nullptr, {}, "tower/");
    pass(1);
    need<QvBatSCN>("QvBatSCN").get_bat_ctrl().editing().remove_unit_change(false);
    pass(1);
    take_picture("battle_debug_editing");
    tap("btnStart");
    wait_for("props");
    pass(3);
    take_picture("battle_debug_fight");
    tap("props");
    take_picture("battle_debug_props");
    on_click_props_btn(nullptr);
    tap("exit");
    LCSetUserCfgBool("DebugOn", false);
    pass(1.5);
}

const bool stage_visits[] = {
    visit_stage("battle_main", 57, 0.2, see_a_victory),
    visit_stage("battle_lost", 12, 6, see_a_defeat),
    visit_stage("battle_waits", 20, 0.5, see_who_waits),
    visit_stage("battle_blow", 5, 2, see_a_blow),
    film_stage("battle_stage57", 57, {5, 16, 25, 40}),
    // Each chapter's ground, under its boss
    film_stage("battle_ground1", 10, {30}),
    film_stage("battle_ground2", 20, {30}),
    film_stage("battle_ground3", 30, {30}),
    film_stage("battle_ground4", 40, {30}),
    film_stage("battle_ground5", 50, {30}),
    film_stage("battle_ground6", 60, {30}),
    tour.visit("battle_castle", see_enemy_castle, 0),
    tour.visit(
        "battle_dragon1", [] { see_dragon(1, {14}); }, 0),
    tour.visit(
        "battle_dragon5", [] { see_dragon(5, {20}); }, 0),
    tour.visit("battle_debug", see_debug_panels, 0),
};

}  // namespace
