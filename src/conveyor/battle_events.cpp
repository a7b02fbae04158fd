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

void on_yij_ref_wave_prog(const WaveNews& waves, ChoiceBattle& battle) {
    const double left = 100 - waves.spent / std::max(waves.longest, 1.0) * 100;
    battle.wave->set_percent(static_cast<float>(std::clamp(left, 0.0, 100.0)));
}

void on_yij_ref_boss_hpbar(const BossLifeNews& boss, ChoiceBattle& battle) {
    battle.bossHP->set_percent(static_cast<float>(boss.percent));
    battle.bossHP->set_visible(boss.percent > 0);
    battle.hpSeg->set_visible(boss.percent > 0);
}

void on_yij_ref_castle1_hpbar(const OwnCastleNews& castle, ChoiceBattle& battle) {
    battle.BarHP->set_percent(static_cast<float>(castle.percent));
    battle.show_castle_damage(get_eff_castle(castle.percent), castle.percent > 0);
}

void on_yij_bat_finish(const FinishNews& decided, ChoiceBattle& battle) {
    lock_world_touch();
    set_battle_run(false);
    try_show_connect_wait();
    lock_global_touch(TouchLock::Battle);
    battle.send_choice_over(decided.result, decided.totals);
}

void on_yij_make_bat_inf(const RecordsNews&, ChoiceBattle& battle) {
    const BattleWorld& world = battle.get_world_cpp();
    battle.mBatInfA.clear();
    battle.mBatInfB.clear();
    for (int32_t place = 1; place <= world.get_batinf_count(); ++place)
        battle.mBatInfA.push_back(world.get_batinf_data(place));
    battle.mWaveG = world.get_wave_num();
    battle.mRunTM = world.get_run_time();
    copy_battle_inf(battle.mRunTM, battle.mBatInfA);
}

template <class News>
std::pair<int32_t, ChoiceBattleCall> on(void (*deed)(const News&, ChoiceBattle&)) {
    return {News::kId, [deed](const BattleNews& news, ChoiceBattle& battle) { deed(std::get<News>(news), battle); }};
}

}  // namespace

QvYJBATEvn::QvYJBATEvn(double delay) : mDelay(delay), mEvnID(app().get<TimedEventIds>().next++) {}

bool QvYJBATEvn::update_event(double dt) {
    mDelay -= dt;
    if (mDelay <= 0 && !std::exchange(done_, true)) apply();
    return done_;
}

void QvYJWavInit::apply_wave_evn() { mChoiceBAT.get_world_cpp().start_battle_world(); }

std::map<int32_t, ChoiceBattleCall> reg_yij_bat_cpp_evn() {
    const auto nothing = [](auto&&...) {};
    return {
        {BEID_START_TIME, nothing},
        {BEID_CASTLE2, nothing},
        {BEID_WILL_END, nothing},
        {BEID_RESTART, nothing},
        on(on_yij_ref_wave_prog),
        on(on_yij_ref_boss_hpbar),
        on(on_yij_ref_castle1_hpbar),
        on<EnergyNews>([](const EnergyNews& hero, ChoiceBattle& battle) { battle.ref_mp_prog(hero.object); }),
        on<KillNews>([](const KillNews& news, ChoiceBattle& battle) { battle.mKilled = news.kills; }),
        on(on_yij_make_bat_inf),
        on(on_yij_bat_finish),
        on<ShowOverNews>([](const ShowOverNews&, ChoiceBattle&) { show_qvbat_over(); }),
        on<EndNews>([](const EndNews&, ChoiceBattle& battle) { battle.exit_choice_battle(); }),
    };
}
