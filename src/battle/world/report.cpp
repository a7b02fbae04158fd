// What a world tells its host.

#include <algorithm>
#include <cmath>

#include "base/json.h"
#include "battle/world/world.h"
#include "engine/label.h"

namespace {

std::string whole(double value) { return std::to_string(std::llround(value)); }

int32_t percent(double share) { return share <= 0 ? 0 : std::max(1, static_cast<int32_t>(std::floor(share * 100))); }

}  // namespace

bool BattleWorld::emit(int32_t event, double first, double second, const std::string& text) {
    const EventCall callback = on_event_;  // it may set another one
    const int run = run_;
    if (callback) callback(event, first, second, text);
    return !destroyed_ && run == run_;
}

bool BattleWorld::report() {
    const BattleField& field = battle_.field;
    if (battle_.begun() && !told_begin_) {
        told_begin_ = true;
        if (!emit(BEID_START_TIME, battle_.seconds(), kind_)) return false;
    }
    const auto second = static_cast<int32_t>(battle_.seconds());
    if (battle_.begun() && second != told_second_) {
        told_second_ = second;
        const double spent = (field.now - battle_.waves.begun()) * BatRule::kStep;
        if (!emit(BEID_WAVE_TIME, std::max(spent, 0.0), battle_.waves.longest())) return false;
    }
    for (const uint8_t side : {OWN_SIDE, FOE_SIDE}) {
        if (field.sides[side].castle == 0) continue;
        const int32_t left = percent(battle_.castle_share(side));
        if (left == told_castle_[side]) continue;
        told_castle_[side] = left;
        if (!emit(side == OWN_SIDE ? BEID_CASTLE1 : BEID_CASTLE2, 1, left)) return false;
    }
    if (const int32_t left = percent(battle_.boss_share()); left != told_boss_) {
        told_boss_ = left;
        if (!emit(BEID_BOSS_INF, 1, left)) return false;
    }
    if (field.sides[OWN_SIDE].kills != told_kills_) {
        told_kills_ = field.sides[OWN_SIDE].kills;
        if (!emit(BEID_HIT_NUM, kind_, told_kills_)) return false;
    }
    for (const std::string& drop : spectacle_ ? std::exchange(spectacle_->drops, {}) : std::vector<std::string>{}) {
        if (!emit(BEID_DROP_ITEM, 0, 1, drop)) return false;
    }
    const auto& tips = battle_.waves.tips();
    if (battle_.waves.round() != told_round_) {  // the waves began anew, and so do their warnings
        told_round_ = battle_.waves.round();
        told_tips_ = 0;
    }
    while (battle_.begun() && told_tips_ < tips.size() && field.now >= battle_.waves.begun() + tips[told_tips_].step) {
        const std::string text = std::to_string(battle_.waves.wave()) + "|" + tips[told_tips_++].text;
        if (!emit(BEID_WAVE_TIPS, kind_, 3, text)) return false;
    }
    std::vector<std::pair<int32_t, std::string>> told;  // all of it first, since the receiver may change the boss
    for (const BossRounds::News& news : battle_.boss.news) {
        const std::string round = std::to_string(news.round) + "|";
        if (news.kind == BossRounds::News::tip) {
            told.emplace_back(BEID_WAVE_TIPS, round + *news.text);
        } else {
            told.emplace_back(BEID_STEP_OVER, round + whole(news.output) + "|" + whole(battle_.boss.output(field)));
        }
    }
    for (const auto& [event, text] : told) {
        if (!emit(event, kind_, battle_.boss.kind(), text)) return false;
    }
    if (field.tower && !report_tower()) return false;
    return report_heroes();
}

bool BattleWorld::report_heroes() {
    const BattleField& field = battle_.field;
    const int run = run_;
    for (int32_t i = 0; i < field.used && battle_.begun(); ++i) {
        const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        const bool shown = fighter.wall > 0 || field.tower;
        if (!shown || fighter.side == FOE_SIDE || fighter.active.plan < 0 || !fighter.fights()) continue;
        if (BattleObj* object = get_battle_obj(fighter.id)) object->report(fighter);
        if (destroyed_ || run != run_) return false;

        // Energy only when it changed: a full bar plays a sound each time.
        const auto energy = static_cast<int32_t>(fighter.energy);
        int32_t& told = told_energy_[fighter.id];
        if (energy == told) continue;
        told = energy;
        const auto most = static_cast<int32_t>(BatRule::kEnergy);
        const bool went_on = field.tower
                                 ? emit_td("UpdateMP", {{"ObjID", fighter.id}, {"CurMP", energy}, {"MaxMP", most}})
                                 : emit(BEID_UPDATE_MP, fighter.id, energy);
        if (!went_on) return false;
    }
    return true;
}

void BattleWorld::finish(bool won) {
    if (state_ != BAT_RUN) return;
    const auto alive = shared_from_this();
    battle_.finish(won ? BattleResult::win : BattleResult::lose);
    end();
}

void BattleWorld::end() {
    ++run_;
    state_ = BAT_OVER;
    over_in_ = BatRule::kShowOver;
    const auto result = static_cast<int32_t>(battle_.result());
    if (!emit(BEID_WILL_END, battle_.seconds(), kind_)) return;
    if (records_ && !emit(BEID_BAT_INF, battle_.seconds(), kind_)) return;
    emit(BEID_BAT_FINISH, kind_, result, statistics());
}

void BattleWorld::show_over() {
    ++run_;
    state_ = BAT_END;
    // The scene has to be gone before the result can be closed, since closing may start the next stage.
    if (emit(BEID_SHOW_OVER, 0, kind_)) emit(BEID_BAT_END, battle_.seconds(), kind_);
}

std::string BattleWorld::statistics() const {
    const BattleField& field = battle_.field;
    Json json;
    json.set("mRunTM", battle_.seconds());
    json.set("mTimeMax", battle_.setup.clock);
    json.set("mTotals", battle_.waves.come());
    json.set("mMyKill", field.sides[OWN_SIDE].kills);
    json.set("mOtKill", field.sides[FOE_SIDE].kills);
    json.set("mWaveRND", battle_.waves.round());
    json.set("mWaveNum", battle_.waves.wave());
    if (battle_.boss.active()) {
        json.set("mBossKND", battle_.boss.kind());
        json.set("mBossRND", battle_.boss.round());
        json.set("mBossArg", std::round(battle_.boss.value(field)));
        json.set("mBosOut", std::round(battle_.boss.output(field)));
    }
    json.set("mHarmGu", std::round(field.monster_damage));
    return json.dump();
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

Owned<Node> BattleWorld::create_battle_props() const {
    std::string text = "unit  level  life  attack  armour  energy\n";
    for (const Fighter& fighter : battle_.field.fighters) {
        if (!fighter.fights()) continue;
        const FighterPlan& plan = battle_.field.plan(fighter);
        for (const double value : {double(plan.unit), double(plan.level), fighter.hp, fighter.now[PROP_Attack],
                                   fighter.now[PROP_Armor], fighter.energy}) {
            text += whole(value) + "  ";
        }
        text += "\n";
    }
    return make_node<Label>(text, TextStyle{.size = 24, .outline = 3});
}
