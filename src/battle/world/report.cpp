// What a world tells its host.

#include <algorithm>
#include <cmath>

#include "battle/world/measures.h"
#include "battle/world/world.h"

namespace {

int32_t percent(double share) { return share <= 0 ? 0 : std::max(1, static_cast<int32_t>(std::floor(share * 100))); }

/// Whether a use of an active skill can still hurt somebody.
bool at_work(const BattleField& field, int32_t cast) {
    if (std::ranges::find(field.shots, cast, &BattleShot::cast) != field.shots.end()) return true;
    for (int32_t i = 0; i < field.used; ++i) {
        const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        for (size_t s = 0; fighter.fights() && s < fighter.status_count; ++s) {
            const StatusOn& on = fighter.statuses[s];
            if (on.cast == cast && field.book.status_plan(on.plan).every > 0) return true;
        }
    }
    return false;
}

}  // namespace

bool BattleWorld::emit(const BattleNews& news) {
    const EventCall callback = on_event_;  // it may set another one
    const int run = run_;
    if (callback) callback(news);
    return run == run_;
}

bool BattleWorld::tell(int32_t id, const HeroNews& news) {
    const int run = run_;
    if (BattleObj* object = kind_ == BAT_KND_AUTO ? nullptr : get_battle_obj(id)) object->tell(news);
    return run == run_;
}

// While it runs -------------------------------------------------------------------------------------------------------

bool BattleWorld::report() {
    if (battle_.begun() && !std::exchange(told_.begin, true) && !emit(BeginNews())) return false;
    if (!report_bars() || !report_drops()) return false;
    if (!battle_.begun()) return true;
    if (!report_waves() || !report_boss() || (battle_.field.tower && !report_tower())) return false;
    for (int32_t i = 0; i < battle_.field.used; ++i) {
        const Fighter& fighter = battle_.field.fighters[static_cast<size_t>(i)];
        const bool has_slot = fighter.side == OWN_SIDE && (fighter.wall > 0 || battle_.field.tower);
        if (has_slot && fighter.active.plan >= 0 && fighter.fights() && !report_hero(fighter)) return false;
    }
    return true;
}

bool BattleWorld::report_bars() {
    const auto changed = [](int32_t& told, int32_t now) { return std::exchange(told, now) != now; };
    for (const uint8_t side : {OWN_SIDE, FOE_SIDE}) {
        if (battle_.field.sides[side].castle == 0) continue;
        const int32_t left = percent(battle_.castle_share(side));
        if (!changed(told_.castle[side], left)) continue;
        if (!(side == OWN_SIDE ? emit(OwnCastleNews{left}) : emit(OtherCastleNews{left}))) return false;
    }
    if (changed(told_.boss, percent(battle_.boss_share())) && !emit(BossLifeNews{told_.boss})) return false;
    return !changed(told_.kills, battle_.field.sides[OWN_SIDE].kills) || emit(KillNews{told_.kills});
}

bool BattleWorld::report_drops() {
    const std::vector<DropNews> drops = std::exchange(told_.drops, {});
    return std::ranges::all_of(drops, [this](const DropNews& drop) { return emit(drop); });
}

bool BattleWorld::report_waves() {
    const BattleWaves& waves = battle_.waves;
    const int32_t spent = battle_.field.now - waves.begun();
    const int32_t second = spent / BatRule::kStepsPerSecond;
    if (std::exchange(told_.second, second) != second &&
        !emit(WaveNews{std::min(spent * BatRule::kStep, waves.longest()), waves.longest()}))
        return false;
    while (told_.tips < waves.tips().size() && spent >= waves.tips()[told_.tips].step) {
        if (!emit(WarningNews{waves.tips()[told_.tips++].text})) return false;
    }
    return true;
}

bool BattleWorld::report_boss() {
    std::vector<BattleNews> told;  // all of it first, since the receiver may change the boss
    for (const BossRounds::News& news : battle_.boss.news) {
        if (news.kind == BossRounds::News::tip) {
            told.emplace_back(WarningNews{*news.text});
        } else {
            told.emplace_back(BossRoundNews{news.round, news.output, battle_.boss.output(battle_.field)});
        }
    }
    return std::ranges::all_of(told, [this](const BattleNews& news) { return emit(news); });
}

/// Each receiver may remove the hero, so what is told of it is looked up anew after each.
bool BattleWorld::report_hero(const Fighter& hero) {
    const int32_t id = hero.id;
    if (!report_skill(hero, false)) return false;
    if (hero.id != id) return true;
    const bool able = hero.now[PROP_CanSkill] <= 0 && !hero.has(BOF_NO_SKL);
    if (std::exchange(told_.heroes[id].able, able) != able && !tell(id, {able ? HeroNews::Able : HeroNews::Unable}))
        return false;

    // Energy only when it changed: a full bar plays a sound each time.
    const auto energy = static_cast<int32_t>(hero.energy);
    if (hero.id != id || std::exchange(told_.heroes[id].energy, energy) == energy) return true;
    if (!battle_.field.tower) return emit(EnergyNews{id});
    return emit(TowerNews{TowerNews::UpdateMP{id, static_cast<double>(energy), hero.now[PROP_MaxMP]}});
}

/// The banner of a skill: that it begins, what it has done so far, and that it is over.
bool BattleWorld::report_skill(const Fighter& hero, bool last) {
    const int32_t id = hero.id;
    Told::Hero& told = told_.heroes[id];
    std::vector<HeroNews> all;  // first, since the receiver may change what is told here
    const auto say = [&](HeroNews::Kind kind, double value = 0) {
        all.push_back({kind, told.cast, std::round(value)});
    };
    if (hero.cast > std::max(told.cast, told_.casts_before)) {
        if (told.casting) say(HeroNews::Ends);
        told.cast = hero.cast;
        told.casting = true;
        told.done = -1;
        say(HeroNews::Casts, battle_.field.book.skill_plan(hero.active.plan).id);
    }
    if (told.casting) {
        told.casting = !last && at_work(battle_.field, told.cast);
        const bool countless = !battle_.field.book.skill_plan(hero.active.plan).counts;
        const bool cares = hero.cast_damage <= 0 && (hero.cast_care > 0 || countless);
        const double done = cares ? hero.cast_care : hero.cast_damage;
        if (done != told.done && (done > 0 || countless || !told.casting))
            say(cares ? HeroNews::Cares : HeroNews::Harms, told.done = done);
        if (!told.casting) say(HeroNews::Ends);
    }
    return std::ranges::all_of(all, [&](const HeroNews& news) { return tell(id, news); });
}

// The end -------------------------------------------------------------------------------------------------------------

void BattleWorld::finish(BattleResult result) {
    if (state_ != BAT_RUN) return;
    battle_.finish(result);
    ++run_;
    state_ = BAT_OVER;
    result_ = result;
    over_in_ = BatRule::kShowOver;
    tell_end(Ending::show_over);
}

/// Each piece is told once and in its order, also when a receiver stops the world and so has the rest told first.
void BattleWorld::tell_end(Ending until) {
    for (const int run = run_; run == run_ && told_.ending < until;) {
        const Ending now = std::exchange(told_.ending, static_cast<Ending>(told_.ending + 1));
        switch (now) {
            case Ending::heroes: dismiss_heroes(); break;
            case Ending::will_end: emit(WillEndNews()); break;
            case Ending::records:
                if (records_) emit(RecordsNews());
                break;
            case Ending::finished: emit(FinishNews{static_cast<BattleOutcome>(result_), totals()}); break;
            case Ending::show_over:
                state_ = BAT_END;
                emit(ShowOverNews());
                break;
            default:  // right behind: the scene has to be gone before the result is closed, which may start the next
                remove_all([](const Fighter& fighter) { return fighter.guest; });
                remove_lost_objects();
                emit(EndNews());
                break;
        }
    }
}

void BattleWorld::dismiss_heroes() {
    for (const Fighter& hero : battle_.field.fighters) {
        const int32_t id = hero.id;
        if (told_.heroes.contains(id) && !(report_skill(hero, true) && tell(id, {HeroNews::Leaves}))) return;
    }
}

BattleTotals BattleWorld::totals() const {
    const BattleField& field = battle_.field;
    const auto whole = [](double damage) { return static_cast<int64_t>(within(std::round(damage), 0.0, 9e18)); };
    BattleTotals totals;
    totals.mRunTM = battle_.seconds();
    totals.mTimeMax = battle_.setup.clock;
    totals.mTotals = battle_.waves.come();
    totals.mMyKill = field.sides[OWN_SIDE].kills;
    totals.mOtKill = field.sides[FOE_SIDE].kills;
    totals.mWaveRND = battle_.waves.round();
    totals.mWaveNum = battle_.waves.wave();
    totals.mHarmGu = whole(field.monster_damage);
    if (!battle_.boss.active()) return totals;
    totals.mBossKND = battle_.boss.kind();
    totals.mBossRND = battle_.boss.round();
    totals.mBossArg = std::round(battle_.boss.value(field));
    totals.mBosOut = whole(battle_.boss.output(field));
    return totals;
}

int32_t BattleWorld::get_batinf_count(bool own) const {
    return records_ ? static_cast<int32_t>(battle_.field.sides[own ? OWN_SIDE : FOE_SIDE].records.size()) : 0;
}

QvBatInf BattleWorld::get_batinf_data(int32_t place, bool own) const {
    const auto& records = battle_.field.sides[own ? OWN_SIDE : FOE_SIDE].records;
    if (place < 1 || place > static_cast<int32_t>(records.size())) return {};
    double all = 0;
    for (const BattleRecord& record : records) all += record.damage();
    const BattleRecord& record = records[static_cast<size_t>(place - 1)];
    return {.mUnitID = record.unit,
            .mUnitLv = record.level,
            .mColor = record.grade,
            .mfPer = all > 0 ? std::round(10000 * record.damage() / all) : 0,
            .mComNum = record.attacks,
            .mComDmg = std::round(record.attack_damage),
            .mSklDmg = std::round(record.skill_damage),
            .mAtkDmg = std::round(record.siege_damage),
            .mCureOut = std::round(record.healing),
            .mKillNum = record.kills,
            .mPower = record.power};
}
