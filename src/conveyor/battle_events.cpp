#include "conveyor/battle_events.h"

#include <algorithm>

#include "app/in_battle.h"
#include "base/owner.h"
#include "battle/course/result.h"
#include "battle/course/statistics.h"
#include "battle/world/world.h"
#include "common/hub/game_world.h"
#include "common/kit/locks.h"
#include "engine/progress.h"
#include "tables/battle_config.h"
#include "tables/battle_scene.h"

namespace {

struct TimedEventIds {
    int next = 100;
};

constexpr double kTellsPercent = 1;  // the first value of the bars' events, where the second is how full they are

void on_yij_ref_wave_prog(double used, double all, const std::string&, ChoiceBattle& battle) {
    battle.wave->set_percent(static_cast<float>(std::clamp(100 - used / std::max(all, 1.0) * 100, 0.0, 100.0)));
}

void on_yij_ref_boss_hpbar(double what, double percent, const std::string&, ChoiceBattle& battle) {
    if (what != kTellsPercent) return;
    battle.bossHP->set_percent(static_cast<float>(percent));
    battle.bossHP->set_visible(percent > 0);
    battle.hpSeg->set_visible(percent > 0);
}

void on_yij_ref_castle1_hpbar(double what, double percent, const std::string&, ChoiceBattle& battle) {
    if (what != kTellsPercent) return;
    battle.BarHP->set_percent(static_cast<float>(percent));
    battle.show_castle_damage(get_eff_castle(percent), percent > 0);
}

void on_yij_bat_finish(double, double result, const std::string& statistics, ChoiceBattle& battle) {
    lock_world_touch();
    set_battle_run(false);
    try_show_connect_wait();
    lock_global_touch(TouchLock::Battle);
    battle.send_choice_over(static_cast<BattleOutcome>(result), statistics);
}

void on_yij_make_bat_inf(double, double, const std::string&, ChoiceBattle& battle) {
    const BattleWorld& world = battle.get_world_cpp();
    battle.mBatInfA.clear();
    battle.mBatInfB.clear();
    for (int32_t place = 1; place <= world.get_batinf_count(); ++place)
        battle.mBatInfA.push_back(world.get_batinf_data(place));
    battle.mWaveG = world.get_wave_num();
    battle.mRunTM = world.get_run_time();
    copy_battle_inf(battle.mRunTM, battle.mBatInfA);
}

}  // namespace

QvYJBATEvn::QvYJBATEvn(double delay) : mDelay(delay), mEvnID(app().get<TimedEventIds>().next++) {}

bool QvYJBATEvn::update_event(double dt) {
    mDelay -= dt;
    if (mDelay <= 0 && !std::exchange(done_, true)) apply();
    return done_;
}

void QvYJWavInit::apply_wave_evn() {
    mChoiceBAT.get_world_cpp().set_bat_inf(true);
    mChoiceBAT.get_world_cpp().start_world_ctrl();
}

std::map<int32_t, ChoiceBattleCall> reg_yij_bat_cpp_evn() {
    const auto nothing = [](auto&&...) {};
    return {
        {BEID_START_TIME, nothing},
        {BEID_WAVE_TIME, on_yij_ref_wave_prog},
        {BEID_UPDATE_MP,
         [](double object, double, auto&, auto& battle) { battle.ref_mp_prog(static_cast<int32_t>(object)); }},
        {BEID_BOSS_INF, on_yij_ref_boss_hpbar},
        {BEID_CASTLE1, on_yij_ref_castle1_hpbar},
        {BEID_CASTLE2, nothing},
        {BEID_HIT_NUM, [](double, double kills, auto&, auto& battle) { battle.mKilled = static_cast<int32_t>(kills); }},
        {BEID_BAT_FINISH, on_yij_bat_finish},
        {BEID_SHOW_OVER, [](auto&&...) { show_qvbat_over(); }},
        {BEID_WILL_END, nothing},
        {BEID_BAT_END, [](double, double, auto&, auto& battle) { battle.exit_choice_battle(); }},
        {BEID_RESTART, nothing},
        {BEID_BAT_INF, on_yij_make_bat_inf},
    };
}
