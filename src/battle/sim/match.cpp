#include "battle/sim/match.h"

#include <algorithm>

#include "tables/bare_power.h"
#include "tables/battle_copy.h"
#include "tables/building.h"
#include "tables/constant.h"
#include "tables/enemy_team.h"
#include "tables/growth.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/power.h"
#include "tables/race_job.h"
#include "tables/training.h"

namespace {

using Member = BattleTeam::Member;
using Properties = std::vector<std::pair<int32_t, double>>;

int32_t kind_of(int32_t unit) {
    const JXUnitDT* row = get_unit_data(unit);
    return row ? row->mUnitKind : OBJT_NONE;
}

/// The standard library's own shuffles differently from one platform to the next.
template <class Item>
void shuffle(std::vector<Item>& items, Random& random) {
    for (size_t i = 1; i < items.size(); ++i) std::swap(items[i], items[random.next() % (i + 1)]);
}

/// What a member is at its level. Heroes have none of this: the battle grows them by itself.
Properties properties_of(const BattleTeam& team, const Member& who) {
    const auto all = [&](int64_t life, int64_t attack, int64_t armour) {
        return Properties{{PROP_MaxHP, static_cast<double>(life) * team.strength},
                          {PROP_Attack, static_cast<double>(attack) * team.strength},
                          {PROP_Armor, static_cast<double>(armour) * team.strength}};
    };
    const auto [unit, level, grade] = who;
    switch (kind_of(unit)) {
        case OBJT_TOWER: return all(get_castle_life_value(level), 0, get_castle_defense_Value(level));
        case OBJT_ARCHER: return all(get_archer_hp_value(level), get_archer_att_value(level), 0);
        case OBJT_BUILD:
            return all(get_building_life_value(unit, level), get_building_att_value(unit, level),
                       get_building_defence_value(unit, level));
        case OBJT_YJUN:
            return all(get_army_life_value(unit, level), get_army_att_value(unit, level),
                       get_army_defence_value(unit, level));
        case OBJT_LEAD:
            return all(get_lead_life_value(unit, team.command, level), get_lead_att_value(unit, team.command, level),
                       get_lead_defence_value(unit, team.command, level));
        default: return {};
    }
}

/// Where a member stands.
struct Post {
    BattlePoint at;
    int32_t wall = 0;   // its place there
    int32_t flag = -1;  // that it carries
};

void put(Battle& battle, uint8_t side, const BattleTeam& team, const Member& who, Post post) {
    if (who.unit == 0) return;
    Fighter* fighter = battle.field.find(battle.make(side, who.unit));
    if (!fighter) return;
    Loadout& loadout = battle.field.loadout(*fighter);
    loadout.level = who.level;
    loadout.grade = who.grade;
    loadout.command = team.command;
    loadout.properties = properties_of(team, who);
    if (kind_of(who.unit) == OBJT_HERO) {
        loadout.strength = team.strength;
        loadout.db_id = fighter->place() + 1;
    }
    fighter->at = post.at;
    if (post.wall > 0) battle.put_on_wall(fighter->id, post.wall, post.at);
    if (post.flag >= 0) fighter->flag(post.flag, true);
    battle.settle(fighter->id);
}

/// So far in front of a side's castle.
BattlePoint before_wall(const Battle& battle, uint8_t side, float x, float ahead) {
    return {x, battle.field.sides[side].castle_y + (side == OWN_SIDE ? ahead : -ahead)};
}

void place_castle(Battle& battle, uint8_t side, const BattleTeam& team) {
    put(battle, side, team, {UNIT_CASTLE, team.castle_level}, {});
    for (int32_t i = 0; i < team.archers; ++i) {
        const auto column = static_cast<float>(i % 10), row = static_cast<float>(i / 10);
        put(battle, side, team, {UNIT_ARCHER, team.archer_level},
            {before_wall(battle, side, 80 + 102 * column, -60 - 60 * row), 20 + i});
    }
    for (size_t i = 0; i < team.buildings.size() && i < MAX_BUILD; ++i) {
        put(battle, side, team, team.buildings[i],
            {before_wall(battle, side, 195 + 230 * static_cast<float>(i), -20), 10 + static_cast<int32_t>(i)});
    }
}

BattleEntry entry_of(const BattleTeam& team, size_t slot) {
    const Member& who = slot == 0 ? team.leader : team.armies[slot - 1];
    return {.unit = who.unit,
            .level = who.level,
            .command = team.command,
            .count = slot == 0 ? 1 : get_army_counts(who.unit),
            .formation = 1,
            .layout = static_cast<int32_t>(slot),
            .revives = true,
            .properties = properties_of(team, who)};
}

/// The level at which something is so many times what it is at its first, or its highest.
template <class Worth>
int32_t level_for(double strength, Worth worth) {
    int32_t level = 1;
    while (level < get_max_hero_level() && worth(level) < strength * worth(1) && worth(level + 1) >= worth(level))
        ++level;
    return level;
}

/// The lowest grade that allows a level.
int32_t grade_for(int32_t level) {
    int32_t grade = 1;
    for (const HeroGrade* row; (row = get_grade_of(grade, GRADE_ORDINARY)) && row->mMaxLv < level;) ++grade;
    return grade;
}

/// Gives everybody the level at which the team has about this power, with nobody ahead of the others.
void raise(BattleTeam& team, double power) {
    const auto raise_all = [&](double strength) {
        const auto by_life = [&](Member& who, auto life) {
            who.level = level_for(strength, [&](int32_t level) { return static_cast<double>(life(who.unit, level)); });
        };
        const auto command_at = [](int32_t level) { return 1 + (level - 1) / 15; };
        for (Member& hero : team.heroes) {
            const JXUnitDT* row = get_unit_data(hero.unit);
            hero.level =
                level_for(strength, [&](int32_t level) { return power_of_base_hero(level, grade_for(level), row); });
            hero.grade = grade_for(hero.level);
        }
        for (Member& army : team.armies) by_life(army, get_army_life_value);
        for (Member& building : team.buildings) by_life(building, get_building_life_value);
        by_life(team.leader,
                [&](int32_t unit, int32_t level) { return get_lead_life_value(unit, command_at(level), level); });
        team.command = command_at(team.leader.level);
        team.castle_level = level_for(strength, cal_castle_atr_F);
        team.archer_level = level_for(strength, cal_archer_atr_F);
    };
    raise_all(1);
    raise_all(power / std::max(power_of(team), 1.0));
}

}  // namespace

std::vector<TimedEntry> entries_of(const BattleTeam& team) {
    std::vector<TimedEntry> entries;
    if (team.leader.unit > 0) entries.push_back({0.5, entry_of(team, 0)});
    for (size_t slot = 1; slot <= team.armies.size(); ++slot) {
        entries.push_back({0.5 + static_cast<double>(slot), entry_of(team, slot)});
    }
    return entries;
}

BattleTeam team_for_stage(int32_t stage, const std::vector<int32_t>& heroes) {
    BattleTeam team;
    for (const int32_t unit : heroes) team.heroes.push_back({unit});
    raise(team, power_of_stage(stage));
    return team;
}

void add_company(BattleTeam& team, int32_t stage) {
    if (stage > 8) team.leader.unit = 2001 + stage % 6;
    for (int32_t i = 0; i < std::min((stage + 39) / 50, MAX_BUILD); ++i)
        team.buildings.push_back({8001 + (stage + 3 * i) % 8});
    for (int32_t i = 0; i < std::min((stage - 10) / 10, MAX_ARMY); ++i) team.armies.push_back({4001 + (stage + i) % 8});
    raise(team, power_of_stage(stage));
}

std::vector<int32_t> mixed_heroes(uint64_t seed) {
    Random random(seed);
    std::vector<const JXUnitDT*> left = get_unit_kind_data(OBJT_HERO);
    std::vector<int32_t> heroes;
    for (int32_t place = 1; place <= MAX_GUARD && !left.empty(); ++place) {
        // The first four by job: the next one who has it, from anywhere in a shuffled row.
        shuffle(left, random);
        auto chosen = std::ranges::find(left, place, &JXUnitDT::mUnitJob);
        if (chosen == left.end()) chosen = left.begin();
        heroes.push_back((*chosen)->mUnitID);
        left.erase(chosen);
    }
    shuffle(heroes, random);  // no job has a place of its own on the wall
    return heroes;
}

std::vector<int32_t> without_job(std::vector<int32_t> heroes, int32_t job, uint64_t seed) {
    Random random(~seed);
    std::vector<const JXUnitDT*> others = get_unit_kind_data(OBJT_HERO);
    std::erase_if(others, [&](const JXUnitDT* row) {
        return row->mUnitJob == job || std::ranges::find(heroes, row->mUnitID) != heroes.end();
    });
    shuffle(others, random);
    for (int32_t& hero : heroes) {
        const JXUnitDT* row = get_unit_data(hero);
        if (!row || row->mUnitJob != job || others.empty()) continue;
        hero = others.back()->mUnitID;
        others.pop_back();
    }
    return heroes;
}

double power_of_stage(int32_t stage) {
    constexpr int32_t kPowerFactor = 1171;
    const MainBatCsv* row = get_bat_main_data(stage);
    return row ? row->get_prop_coef(stage, 0).mCfgDif * get_const_value(kPowerFactor, 1) : 0;
}

double power_of(const BattleTeam& team) {
    double power = bare_unit_power(team.castle_level, OBJT_TOWER, UNIT_CASTLE) +
                   bare_unit_power(team.archer_level, OBJT_ARCHER, UNIT_ARCHER) +
                   bare_unit_power(team.leader.level, OBJT_LEAD, team.leader.unit, team.command);
    for (const Member& hero : team.heroes) {
        if (hero.unit > 0) power += power_of_base_hero(hero.level, hero.grade, get_unit_data(hero.unit));
    }
    for (const Member& army : team.armies) power += bare_unit_power(army.level, OBJT_YJUN, army.unit);
    for (const Member& building : team.buildings) power += bare_unit_power(building.level, OBJT_BUILD, building.unit);
    return power * team.strength;
}

BattleTeam with_power(BattleTeam team, double power) {
    if (const double has = power_of(team); has > 0) team.strength *= power / has;
    return team;
}

BattleTeam usual_team(int32_t stage, const std::vector<int32_t>& heroes, double share) {
    BattleTeam team = team_for_stage(stage, heroes);
    add_company(team, stage);
    team.archers = archers_at(team.archer_level);
    return with_power(std::move(team), share * power_of_stage(stage));
}

void place_team(Battle& battle, uint8_t side, const BattleTeam& team) {
    place_castle(battle, side, team);
    for (size_t i = 0; i < team.heroes.size() && i < MAX_GUARD; ++i) {
        put(battle, side, team, team.heroes[i],
            {before_wall(battle, side, 110 + 172 * static_cast<float>(i), 60), static_cast<int32_t>(i) + 1});
    }
}

std::vector<Member> front_to_back(std::vector<Member> heroes) {
    std::ranges::stable_sort(heroes, {}, [](const Member& member) {
        const JXUnitDT* row = get_unit_data(member.unit);
        return row ? row->mPkAtkDis : 0;
    });
    return heroes;
}

void place_in_front(Battle& battle, uint8_t side, const BattleTeam& team) {
    place_castle(battle, side, team);
    const auto stand = [&](const Member& who, size_t column, float left, float apart, float ahead) {
        const BattlePoint at = before_wall(battle, side, left + apart * static_cast<float>(column), ahead);
        put(battle, side, team, who, {.at = at, .flag = BOF_RELIFE});
    };
    std::vector<Member> heroes = front_to_back(team.heroes);
    if (team.backwards) std::ranges::reverse(heroes);
    for (size_t i = 0; i < heroes.size(); ++i) stand(heroes[i], i % 3, 270, 270, i < 3 ? 330 : 180);
    if (team.leader.unit > 0) stand(team.leader, 0, 540, 0, 420);
    for (size_t row = 0; row < team.armies.size(); ++row) {
        const Member& army = team.armies[row];
        for (int32_t i = 0; i < get_army_counts(army.unit); ++i)
            stand(army, static_cast<size_t>(i % 10), 135, 90, 260 - 90 * static_cast<float>(row));
    }
}

TowerPlayer::TowerPlayer(Battle& battle, const BattleTeam& team) : battle_(battle), team_(team), waiting_(team.heroes) {
    waiting_.insert(waiting_.end(), team.buildings.begin(), team.buildings.end());
    for (const TowerMap::Point& point : battle.field.map.points) {
        if (point.type == TDP_LEAD && team.leader.unit > 0)
            put(battle, OWN_SIDE, team, team.leader, {.at = point.at, .flag = BOF_RELIFE});
        if (point.type == TDP_KEYP) free_.push_back(point.at);
    }
    earn(200);
}

void TowerPlayer::earn(int32_t gold) {
    gold_ += gold;
    while (gold_ >= kPrice && !waiting_.empty() && !free_.empty()) {
        gold_ -= kPrice;
        put(battle_, OWN_SIDE, team_, waiting_.front(), {.at = free_.front(), .flag = BOF_GOD});
        waiting_.erase(waiting_.begin());
        free_.erase(free_.begin());
    }
}

void TowerPlayer::stepped() {
    for (const BattleField::TowerNews& news : battle_.field.tower_news) {
        earn(news.reward);
        lose(news.lives);
    }
}

bool prepare_tower(Battle& battle, const std::string& map) {
    battle.field.tower = true;
    battle.field.book.use(SkillSet::tower);
    battle.setup.clock = 3600;
    battle.field.sides[OWN_SIDE].move_y = 20;
    battle.field.sides[FOE_SIDE].move_y = 2594;
    if (!battle.field.map.load("batres/tower/tdscene/" + map + ".tds", battle.field.ground)) return false;
    battle.prepare();
    battle.waves.add(battle.field, read_wave_file("tables/cfgPVE/tower/waves/" + map + ".csv"), 1);
    return true;
}

void prepare_boss(Battle& battle, const std::string& table) {
    battle.setup.challenge = true;
    battle.setup.delay = 3;
    battle.prepare();
    battle.boss.load("tables/" + table + ".csv", 1, 0);
    battle.boss.load_behaviour("tables/" + table + "_acts.csv");
}

bool prepare_stage(Battle& battle, int32_t stage, double player_power) {
    const MainBatCsv* row = get_bat_main_data(stage);
    const CopyBatCsv* copy = row ? row->get_main_copy(stage) : nullptr;
    if (!copy) return false;
    battle.setup.coefficient = row->get_prop_coef(stage, player_power).mRndDif;
    battle.setup.delay = copy->mAtkLck;
    battle.field.top_of_attack = 1500;  // as battle scenes set it
    battle.prepare();
    battle.waves.add(battle.field, read_wave_file(copy->get_monster_wave("main/")), copy->mCpyDiff, copy->mMonsterNum);
    return true;
}

MatchOutcome play_to_end(Battle& battle, const BattleTeam* enters, const std::function<void()>& watches) {
    const std::vector<TimedEntry> entries = enters ? entries_of(*enters) : std::vector<TimedEntry>{};
    auto next = entries.begin();
    battle.start();
    while (battle.running()) {
        for (; next != entries.end() && next->seconds <= battle.seconds(); ++next) battle.enter(next->entry);
        if (watches) watches();
        battle.step();
    }
    const auto& sides = battle.field.sides;
    return {battle.result(), battle.seconds(), battle.castle_share(OWN_SIDE), sides[OWN_SIDE].records,
            sides[FOE_SIDE].records};
}

MatchOutcome play_stage(int32_t stage, const BattleTeam& team, uint64_t seed) {
    Battle battle;
    battle.setup.seed = seed;
    place_team(battle, OWN_SIDE, team);
    if (!prepare_stage(battle, stage, power_of(team))) return {};
    return play_to_end(battle, &team);
}

MatchOutcome play_duel(const BattleTeam& attacker, const BattleTeam& defender, uint64_t seed) {
    Battle battle;
    battle.setup = {.kind = BAT_KND_PvP1, .players = true, .seed = seed};
    battle.field.book.use(SkillSet::players);
    place_in_front(battle, OWN_SIDE, attacker);
    place_in_front(battle, FOE_SIDE, defender);
    battle.prepare();
    return play_to_end(battle);
}
