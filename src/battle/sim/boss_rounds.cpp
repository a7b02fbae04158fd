#include "battle/sim/boss_rounds.h"

#include <algorithm>

#include "base/csv.h"

namespace {

constexpr double kHarder = 1.2;  // each round after the table's last one
constexpr int32_t kMostRounds = 1000;

/// Near enough for the fight to go on without a pause: the clock is running.
BattlePoint entrance(const BattleField& field, const Fighter* fallen) {
    const BattlePoint top{BatRule::kWidth / 2, field.sides[FOE_SIDE].move_y};
    BattlePoint at{top.x, std::min(top.y, field.sides[OWN_SIDE].castle_y + BatRule::kBossComes)};
    if (fallen) at.y = std::min(at.y, fallen->at.y + BatRule::kBossBack);
    return field.ground.free(at.x, at.y) ? at : top;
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
    round_ = first_round_ = within(round, 1, kMostRounds);
    first_value_ = std::max(value, 0.0);
}

void BossRounds::load_behaviour(std::string_view table) {
    deeds_.clear();
    JexCsvUtil csv;
    const int rows = table.empty() ? 0 : csv.LoadCsvTable(table);
    for (int i = 0; i < rows; ++i) {
        deeds_.push_back({.step = steps_of(csv.GetDouble(i, "Time")),
                          .trigger = csv.GetInt32(i, "Trigger"),
                          .tip = csv.GetString(i, "Tip")});
    }
    std::ranges::stable_sort(deeds_, {}, &Deed::step);
}

void BossRounds::learn(BattleField& field) {
    for (Round& round : rounds_) round.plan = field.book.fighter(round.unit, 1);
    std::erase_if(rounds_, [](const Round& round) { return round.plan < 0; });
    for (Deed& deed : deeds_) deed.skill = field.book.skill(deed.trigger, 1, 1);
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
    if (boss && boss->fights() && boss->plan != round.plan) remove_fighter(field, *boss);  // another one's turn
    const bool comes = !boss || !boss->fights();
    const BattlePoint at = entrance(field, boss);
    if (comes) boss = add_fighter(field, round.plan, FOE_SIDE);
    boss_ = boss ? boss->id : 0;
    if (!boss) return;
    double harder = 1;
    for (auto beyond = std::ssize(rounds_); beyond < std::min(round_, kMostRounds); ++beyond) harder *= kHarder;
    field.loadout(*boss).strength = round.strength * field.coefficient * harder;
    work_out_attributes(field, *boss);
    if (round.kind != 2 && round.value > 0) boss->ready.set(PROP_MaxHP, round.value * harder);
    apply_statuses(field, *boss);
    boss->hp = boss->max_hp();
    if (comes) {
        boss->marches = true;
        boss->at = boss->home = at;
        boss->facing = {0, -1};
        boss->flag(BOF_BOSS, true);
        let_in(field, *boss);
    }
    if (first_value_ > 0) {  // it goes on where it was left
        if (round.kind == 2) round_begun_ -= steps_of(round.value - first_value_);
        if (round.kind != 2) boss->hp = std::min(first_value_, boss->hp);
    }
    first_value_ = 0;
}

void BossRounds::run(BattleField& field, bool endless) {
    news.clear();
    Fighter* boss = field.find(boss_);
    if (next_deed_ < deeds_.size() && begun_ + deeds_[next_deed_].step <= field.now) {
        const Deed& deed = deeds_[next_deed_++];
        if (boss && boss->fights()) use_skill(field, *boss, deed.skill, BatRule::kFar);
        if (!deed.tip.empty()) news.push_back({News::tip, round_, 0, &deed.tip});
    }
    if (!active()) return;
    if (std::exchange(told_row_, row()) != row() && !now().tip.empty())
        news.push_back({News::tip, round_, 0, &now().tip});
    const bool dead = !boss || !boss->fights();
    const bool over = dead || (now().kind == 2 && field.now >= round_begun_ + std::max(steps_of(now().value), 1));
    if (!over) return;
    if (boss_ == 0) return call_boss(field);  // there was no room for it
    news.push_back({News::step, round_, field.boss_damage - before_});
    before_ = field.boss_damage;
    ++round_;
    if (endless || !beaten()) call_boss(field);
}

double BossRounds::value(const BattleField& field) const {
    if (!active()) return 0;
    if (now().kind == 2) return std::max(now().value - (field.now - round_begun_) * BatRule::kStep, 0.0);
    const Fighter* boss = field.find(boss_);
    return boss ? std::max(boss->hp, 0.0) : 0;
}
