// What a world tells its host, and what its scene shows of each step.

#include <algorithm>
#include <cmath>

#include "base/json.h"
#include "base/numbers.h"
#include "battle/world/looks.h"
#include "battle/world/world.h"
#include "engine/action.h"
#include "engine/label.h"

namespace {

Vec2 middle_of(const BattleCue& cue) { return {cue.at.x, cue.at.y + 45}; }

std::string place_text(BattlePoint at) {
    return std::to_string(std::lround(at.x)) + "," + std::to_string(std::lround(at.y));
}

std::string whole(double value) { return std::to_string(std::llround(value)); }

std::string number_text(double value) { return get_num_show(std::round(value), {.comma = true}); }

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
    for (const std::string& drop : std::exchange(drops_, {})) {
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

// What is seen --------------------------------------------------------------------------------------------------------

void BattleWorld::show_cues() {
    std::vector<BattleCue>& cues = battle_.field.cues;
    if (scene_ && effects_) {
        for (int32_t i = 0; i < battle_.field.used; ++i) {
            const Fighter& fighter = battle_.field.fighters[static_cast<size_t>(i)];
            if (fighter.state != FighterState::free && fighter.state != FighterState::made)
                object_of(fighter).stepped(fighter);
        }
        for (const BattleCue& cue : cues) show_cue(cue);
    }
    cues.clear();
}

void BattleWorld::show_cue(const BattleCue& cue) {
    BattleObj* object = get_battle_obj(cue.fighter);
    const Vec2 at = middle_of(cue);
    const Fighter* other = battle_.field.find(cue.other);
    // The player's own deeds count; a hundred monsters' blows would hide them.
    const bool own = other && other->side == OWN_SIDE;
    switch (cue.kind) {
        case BattleCue::swing:
            if (object) object->swing(false);
            break;
        case BattleCue::cast: {
            if (!object) break;
            object->swing(true);
            const SkillLook& look = look_of_skill(cue.skill);
            if (!look.light.empty()) {
                const Vec2 from = object->position() + Vec2{0, 50};
                effects_->add_spark({.picture = find_picture(std::string(look.light)),
                                     .from = from,
                                     .to = from,
                                     .size = 0.3f,
                                     .grows = 1.3f,
                                     .seconds = 0.5f,
                                     .glow = true});
            }
            break;
        }
        case BattleCue::shoot: {
            const Fighter* by = battle_.field.find(cue.fighter);
            if (!object || !by) break;
            const FighterPlan& who = battle_.field.plan(*by);
            const bool plain = cue.skill % 10 == 0;
            const std::string_view missile = plain ? missile_of(who.job, who.race) : look_of_skill(cue.skill).missile;
            if (missile.empty()) break;
            const Vec2 from = object->position() + Vec2{0, 55};
            const MissileFlight& flight = flight_of(missile);
            const float size = plain ? 0.45f : 0.75f;
            effects_->add_spark({.picture = find_picture(std::string(missile)),
                                 .from = from,
                                 .to = at,
                                 .size = size,
                                 .grows = size,
                                 .seconds = cue.seconds,
                                 .turn = -flight.points,
                                 .spins = flight.spins,
                                 .arc = 20 + 60 * cue.seconds,
                                 .fades = false,
                                 .flies = flight.spins == 0,
                                 .follows = cue.other});
            break;
        }
        case BattleCue::land: {
            const SkillLook& look = look_of_skill(cue.skill);
            const float size = static_cast<float>(std::max(cue.value, 60.0)) / 128;
            if (!look.ring.empty()) {
                effects_->add_spark({.picture = find_picture(std::string(look.ring)),
                                     .from = at,
                                     .to = at,
                                     .size = size * 0.4f,
                                     .grows = size * 1.1f,
                                     .seconds = 0.45f});
            }
            if (!look.hit.empty()) {
                effects_->add_spark({.picture = find_picture(std::string(look.hit)),
                                     .from = at,
                                     .to = at,
                                     .size = size * 0.7f,
                                     .grows = size * 1.2f,
                                     .seconds = 0.4f});
            }
            break;
        }
        case BattleCue::crit:
            effects_->add_spark({.picture = find_picture("battle/hit_slash.png"),
                                 .from = at,
                                 .to = at,
                                 .size = 0.5f,
                                 .grows = 0.9f,
                                 .seconds = 0.25f,
                                 .turn = static_cast<float>(cue.fighter * 47 % 360)});
            if (numbers_ && own)
                effects_->add_number(at + Vec2{0, 30}, "暴击 " + number_text(cue.value), Color::hex(0xffd24a), 46);
            break;
        case BattleCue::hit:
            if (numbers_ && own && cue.skill > 0)
                effects_->add_number(at + Vec2{0, 20}, number_text(cue.value), {}, 32);
            break;
        case BattleCue::heal:
            if (numbers_ && own && cue.value >= 1 && cue.skill > 0)
                effects_->add_number(at + Vec2{0, 30}, "+" + number_text(cue.value), Color::hex(0x8af08a), 34);
            break;
        case BattleCue::enter:
            if (object && cue.at.y < battle_.field.sides[FOE_SIDE].move_y - 60) show_arrival(*object);
            break;
        case BattleCue::fall: {
            if (object) object->fall();
            effects_->add_spark({.picture = find_picture("battle/smoke.png"),
                                 .from = at,
                                 .to = at + Vec2{0, 30},
                                 .size = 0.3f,
                                 .grows = 0.8f,
                                 .seconds = 0.6f});
            if (drop_ > 0 && own && LCRandAB(1, 100) <= drop_) {
                drops_.push_back(place_text(cue.at) + "|" + place_text({cue.at.x + 60, cue.at.y}));
            }
            break;
        }
        case BattleCue::leave: {
            if (object) object->run(sequence({fade_to(0.2, 0), remove_self()}));
            objects_.erase(cue.fighter);
            break;
        }
        default: break;
    }
}

void BattleWorld::show_arrival(const BattleObj& object) {
    if (!effects_) return;
    const Vec2 at = object.position() + Vec2{0, 40};
    effects_->add_spark({.picture = find_picture("fx/beam.png"),
                         .from = at + Vec2{0, 120},
                         .to = at + Vec2{0, 120},
                         .size = 0.5f,
                         .grows = 0.8f,
                         .seconds = 0.5f,
                         .glow = true});
}

void BattleWorld::show_objects(float part) {
    for (int32_t i = 0; i < battle_.field.used; ++i) {
        const Fighter& fighter = battle_.field.fighters[static_cast<size_t>(i)];
        if (fighter.state == FighterState::free || fighter.state == FighterState::made) continue;
        object_of(fighter).show(fighter, part);
    }
}
