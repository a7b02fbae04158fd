#include "battle/sim/boss_rounds.h"

#include <algorithm>
#include <cmath>

#include "base/csv.h"

namespace {

constexpr double kHarder = 1.2;  // each round after the table's last one

int32_t steps(double seconds) {
    return static_cast<int32_t>(std::clamp(seconds, 0.0, 86400.0) * BatRule::kStepsPerSecond);
}

}  // namespace

void BossRounds::load(std::string_view table, int32_t round, double value) {
    rounds_.clear();
    JexCsvUtil csv;
    const int rows = table.empty() ? 0 : csv.LoadCsvTable(table);
    for (int i = 0; i < rows; ++i) {
        const CsvRow row = csv.row(i);
        rounds_.push_back({.unit = row.integer("Unit"),
                           .kind = row.integer("Kind", 1),
                           .value = std::max(row.real("Value"), 0.0),
                           .strength = std::max(row.real("Percent", 100), 1.0) / 100,
                           .tip = row.text("Tip")});
    }
    round_ = std::max(round, 1);
    first_value_ = std::max(value, 0.0);
}

void BossRounds::load_behaviour(std::string_view table) {
    deeds_.clear();
    JexCsvUtil csv;
    const int rows = table.empty() ? 0 : csv.LoadCsvTable(table);
    for (int i = 0; i < rows; ++i) {
        deeds_.push_back({.step = steps(csv.GetDouble(i, "Time")),
                          .trigger = csv.GetInt32(i, "Trigger"),
                          .tip = csv.GetString(i, "Tip")});
    }
    std::ranges::stable_sort(deeds_, {}, &Deed::step);
}

void BossRounds::learn(BattleField& field) {
    for (Round& round : rounds_) round.plan = field.book.fighter(round.unit, 1);
    std::erase_if(rounds_, [](const Round& round) { return round.plan < 0; });
    for (Deed& deed : deeds_) deed.skill = field.book.skill(deed.trigger, 1);
}

const BossRounds::Round& BossRounds::now() const {
    return rounds_[std::min(static_cast<size_t>(round_), rounds_.size()) - 1];
}

void BossRounds::begin(BattleField& field) {
    begun_ = field.now;
    next_deed_ = 0;
    before_ = 0;
    field.boss_damage = 0;
    if (active()) call_boss(field);
}

void BossRounds::call_boss(BattleField& field) {
    const Round& round = now();
    round_begun_ = field.now;
    Fighter* boss = field.find(boss_);
    if (!boss || !boss->fights()) {
        boss = add_fighter(field, round.plan, FOE_SIDE);
        if (!boss) return;
        boss_ = boss->id;
        boss->guest = boss->marches = true;
        boss->at = boss->home = {BatRule::kWidth / 2, field.sides[FOE_SIDE].move_y};
        boss->facing = {0, -1};
        boss->state = FighterState::ready;
        boss->flag(BOF_BOSS, true);
        open_record(field, *boss);
        field.cue({.kind = BattleCue::enter, .fighter = boss->id, .at = boss->at});
    }
    const double beyond = std::max(round_ - static_cast<int32_t>(rounds_.size()), 0);
    work_out_attributes(field, *boss, round.strength * field.coefficient * std::pow(kHarder, beyond));
    if (round.kind == 1 && round.value > 0) boss->ready[PROP_MaxHP] = round.value * std::pow(kHarder, beyond);
    apply_statuses(field, *boss);
    boss->hp = boss->max_hp();
    if (first_value_ > 0 && round.kind == 1) boss->hp = std::min(first_value_, boss->hp);  // goes on where it was left
    first_value_ = 0;
}

void BossRounds::run(BattleField& field) {
    news.clear();
    Fighter* boss = field.find(boss_);
    if (next_deed_ < deeds_.size() && begun_ + deeds_[next_deed_].step <= field.now) {
        const Deed& deed = deeds_[next_deed_++];
        if (boss && boss->fights()) use_skill(field, *boss, deed.skill);
        if (!deed.tip.empty()) news.push_back({News::tip, round_, 0, &deed.tip});
    }
    if (!active()) return;
    const bool dead = !boss || !boss->fights();
    const bool over = dead || (now().kind == 2 && field.now >= round_begun_ + std::max(steps(now().value), 1));
    if (!over) return;
    news.push_back({News::step, round_, field.boss_damage - before_});
    before_ = field.boss_damage;
    ++round_;
    call_boss(field);
    if (!now().tip.empty()) news.push_back({News::tip, round_, 0, &now().tip});
}

double BossRounds::value(const BattleField& field) const {
    if (!active()) return 0;
    if (now().kind == 2) return std::max(now().value - (field.now - round_begun_) * BatRule::kStep, 0.0);
    const Fighter* boss = field.find(boss_);
    return boss ? std::max(boss->hp, 0.0) : 0;
}
