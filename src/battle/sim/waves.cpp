#include "battle/sim/waves.h"

#include <algorithm>
#include <cmath>

#include "base/csv.h"
#include "base/text.h"
#include "tables/formation.h"

namespace {

constexpr int32_t kMostOfGroup = 500;
constexpr size_t kMostSpawns = 20000;

}  // namespace

std::vector<WaveItem> read_wave_file(std::string_view path) {
    JexCsvUtil csv;
    std::vector<WaveItem> items;
    const int rows = csv.LoadCsvTable(path);
    for (int i = 0; i < rows; ++i) {
        const CsvRow row = csv.row(i);
        items.push_back({.time = row.real("WaveTime"),
                         .unit = row.integer("UnitGroup"),
                         .count = row.integer("UnitNum", 1),
                         .strength = row.real("Percent", 100) / 100,
                         .speed = read_speed(row.text("SpeedPara")),
                         .layout = row.text("WaveLayout"),
                         .tip = row.text("Tip"),
                         .born = row.text("Born"),
                         .skill = row.integer("Skill")});
    }
    return items;
}

double read_speed(std::string_view text) { return to_number(trim(text)).value_or(1); }

void BattleWaves::clear() { *this = {}; }

void BattleWaves::add(BattleField& field, std::vector<WaveItem> items, double difficulty, int32_t count) {
    double listed = 0;
    for (const WaveItem& item : items) listed += std::max(item.count, 0);
    for (WaveItem& item : items) {
        if (count > 0 && item.count > 0) item.count = std::max(whole_of(item.count / listed * count + 0.5), 1);
        if (!item.tip.empty()) tips_.push_back({steps_of(item.time), item.tip});
        moments_.push_back(steps_of(item.time));
        if (item.count > 0 && spawns_.size() < kMostSpawns) add_group(field, item, difficulty);
    }
    // Who has come already stays in front, also when more are added while the fight is on.
    std::ranges::stable_sort(spawns_.begin() + static_cast<std::ptrdiff_t>(next_), spawns_.end(), {}, &Spawn::step);
    std::ranges::stable_sort(tips_, {}, &Tip::step);
    std::ranges::sort(moments_);
    moments_.erase(std::unique(moments_.begin(), moments_.end()), moments_.end());
}

void BattleWaves::add_round(BattleField& field, std::vector<WaveItem> items, double difficulty, int32_t count) {
    const size_t first = spawns_.size();
    const double start = first == 0 ? 0 : longest() + 2 * BatRule::kStep;
    for (WaveItem& item : items) item.time = std::max(item.time, 0.0) + start;
    add(field, std::move(items), difficulty, count);
    if (first > 0 && spawns_.size() > first) later_rounds_.push_back(first);
}

void BattleWaves::add_group(BattleField& field, const WaveItem& item, double difficulty) {
    const int16_t plan = field.book.fighter(item.unit, 1);
    if (plan < 0) return;
    const std::optional<QvBornDT> layout = load_born_points(item.layout);
    const std::vector<QvBrnPNT>* points = layout ? layout->get_borns_of(BORN_BGN) : nullptr;
    const TowerMap::Point* born = item.born.empty() ? nullptr : field.map.find(item.born);
    const double strength = std::max(item.strength, 0.01);
    const Spawn first{.step = steps_of(item.time),
                      .plan = plan,
                      .strength = strength * difficulty,
                      .speed = static_cast<float>(within(item.speed, 0.1, 10.0)),
                      .size = static_cast<float>(within(std::sqrt(std::sqrt(strength)), 0.8, 1.5)),
                      .skill = field.book.skill(item.skill, 1, 1)};
    for (int32_t i = 0; i < std::min(item.count, kMostOfGroup); ++i) {
        Spawn& spawn = spawns_.emplace_back(first);
        if (born) {
            spawn.born = static_cast<int16_t>(born - field.map.points.data());
            spawn.step += i * 24;
        } else if (points && !points->empty()) {
            const QvBrnPNT& point = (*points)[static_cast<size_t>(i) % points->size()];
            const BattlePoint place = point_of(point.mPos.x, point.mPos.y);
            spawn.x = place.x;
            spawn.back = place.y + 80.f * static_cast<float>(static_cast<size_t>(i) / points->size());
        } else {
            spawn.group = static_cast<int16_t>(paths_.size());
            spawn.step += i * 8;
        }
        bosses_ += field.book.fighter_plan(plan).boss;
    }
    paths_.push_back(BatRule::kWidth / 2);
}

void BattleWaves::begin(BattleField& field, bool endless) {
    endless_ = endless && !spawns_.empty();
    come_ = round_ = 0;
    begin_round(field);
}

void BattleWaves::begin_round(BattleField& field) {
    begun_ = field.now;
    next_ = 0;
    ++round_;
    for (float& path : paths_) path = static_cast<float>(field.random.between(260, 820));
}

int BattleWaves::wave() const {
    const int32_t last = next_ > 0 ? spawns_[next_ - 1].step : -1;
    return static_cast<int>(std::ranges::upper_bound(moments_, last) - moments_.begin());
}

void BattleWaves::run(BattleField& field) {
    while (next_ < spawns_.size() && begun_ + spawns_[next_].step <= field.now) {
        const bool new_round = std::ranges::binary_search(later_rounds_, next_);
        if (new_round && !is_beaten(field)) {
            ++begun_;  // all that follows waits with it
            return;
        }
        if (!send(field, spawns_[next_])) return;  // the field is full: wait
        round_ += new_round;
        ++next_;
        ++come_;
    }
    if (endless_ && next_ == spawns_.size() && is_beaten(field)) begin_round(field);
}

bool BattleWaves::is_beaten(const BattleField& field) const {
    // The last ones are in their cells a step after they came.
    return field.now > begun_ + spawns_[next_ - 1].step + 1 && field.sides[FOE_SIDE].grid.size() < 3;
}

bool BattleWaves::send(BattleField& field, const Spawn& spawn) {
    Fighter* enemy = add_fighter(field, spawn.plan, FOE_SIDE);
    if (!enemy) return false;
    // Nobody keeps his place exactly, least of all in a loose crowd.
    const bool loose = spawn.group >= 0;
    const auto stray = static_cast<float>(field.random.fraction() - 0.5);
    const float x = (loose ? paths_[static_cast<size_t>(spawn.group)] : spawn.x) + stray * (loose ? 340.f : 24.f);
    enemy->at = enemy->home = {std::clamp(x, 60.f, BatRule::kWidth - 60), field.sides[FOE_SIDE].move_y + spawn.back};
    if (spawn.born >= 0 && spawn.born < std::ssize(field.map.points)) {
        const TowerMap::Point& born = field.map.points[static_cast<size_t>(spawn.born)];
        enemy->at = enemy->home = born.at;
        enemy->route = born.route;
    }
    if (field.plan(*enemy).kind == OBJT_TOWER) {  // the enemy's own castle, which can be stormed
        field.sides[FOE_SIDE].castle = enemy->id;
        enemy->at = enemy->home = {BatRule::kWidth / 2, field.sides[FOE_SIDE].castle_y};
        field.marching = true;
        for (Fighter& own : field.fighters) own.marches |= own.side == OWN_SIDE && !own.fixed && own.wall == 0;
    }
    enemy->size = spawn.size;
    enemy->radius *= spawn.size;
    enemy->facing = {0, -1};
    enemy->marches = true;
    learn(field, *enemy, spawn.skill);
    field.loadout(*enemy).strength = spawn.strength * field.coefficient;
    work_out_attributes(field, *enemy);
    enemy->ready.scale(PROP_MoveSpeed, spawn.speed);
    enemy->now.scale(PROP_MoveSpeed, spawn.speed);
    let_in(field, *enemy);
    return true;
}
