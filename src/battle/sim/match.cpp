#include "battle/sim/match.h"

#include <algorithm>

#include "tables/battle_copy.h"
#include "tables/building.h"
#include "tables/constant.h"
#include "tables/enemy_team.h"
#include "tables/growth.h"
#include "tables/hero_level.h"
#include "tables/race_job.h"
#include "tables/training.h"

namespace {

Loadout* loadout_of(Battle& battle, int32_t id) {
    Fighter* fighter = battle.field.find(id);
    return fighter ? &battle.field.loadout(*fighter) : nullptr;
}

/// A group of operations that multiplies what a unit is.
std::string times(double strength) {
    std::string text;
    for (const int32_t property : {PROP_MaxHP, PROP_Attack, PROP_Armor, PROP_ArmorB}) {
        text += JXAttrExe{.mPropID = property, .mAttVal = strength, .mMethod = MTHD_MUL_REP, .mDTfrm = DTF_tgAttrNow}
                    .atrex_to_string() +
                "|";
    }
    return text;
}

void place_castle(Battle& battle, uint8_t side, const BattleTeam& team) {
    const int32_t castle = battle.make(side, UNIT_CASTLE);
    if (Loadout* loadout = loadout_of(battle, castle)) {
        loadout->set(PROP_MaxHP, static_cast<double>(get_castle_life_value(team.castle_level)));
        loadout->set(PROP_Armor, static_cast<double>(get_castle_defense_Value(team.castle_level)));
        loadout->push("strength", times(team.strength));
        battle.settle(castle);
    }
}

void place_archers(Battle& battle, uint8_t side, const BattleTeam& team, float up) {
    const float wall = battle.field.sides[side].castle_y;
    for (int32_t i = 0; i < team.archers; ++i) {
        const int32_t archer = battle.make(side, UNIT_ARCHER);
        Loadout* loadout = loadout_of(battle, archer);
        if (!loadout) return;
        loadout->set(PROP_Attack, static_cast<double>(get_archer_att_value(team.archer_level)));
        loadout->push("strength", times(team.strength));
        battle.put_on_wall(
            archer, 20 + i,
            {80 + 102.f * static_cast<float>(i % 10), wall - up * (60 + 60.f * static_cast<float>(i / 10))});
        battle.settle(archer);
    }
}

void place_buildings(Battle& battle, uint8_t side, const BattleTeam& team, float up) {
    for (size_t i = 0; i < team.buildings.size() && i < MAX_BUILD; ++i) {
        const BattleTeam::Member& member = team.buildings[i];
        const int32_t building = battle.make(side, member.unit);
        Loadout* loadout = loadout_of(battle, building);
        if (!loadout) continue;
        loadout->set(PROP_Attack, static_cast<double>(get_building_att_value(member.unit, member.level)));
        loadout->push("strength", times(team.strength));
        battle.put_on_wall(building, 10 + static_cast<int32_t>(i),
                           {195 + 230.f * static_cast<float>(i), battle.field.sides[side].castle_y - up * 20});
        battle.settle(building);
    }
}

BattleEntry entry_of(const BattleTeam& team, size_t slot) {
    const BattleTeam::Member& who = slot == 0 ? team.leader : team.armies[slot - 1];
    BattleEntry entry{.unit = who.unit,
                      .level = who.level,
                      .command = team.command,
                      .formation = 1,
                      .layout = static_cast<int32_t>(slot),
                      .revives = true};
    const auto set = [&](int32_t property, int64_t value) {
        entry.properties.emplace_back(property, static_cast<double>(value) * team.strength);
    };
    if (slot == 0) {
        set(PROP_MaxHP, get_lead_life_value(who.unit, team.command, who.level));
        set(PROP_Attack, get_lead_att_value(who.unit, team.command, who.level));
        set(PROP_Armor, get_lead_defence_value(who.unit, team.command, who.level));
        return entry;
    }
    entry.count = get_army_counts(who.unit);
    set(PROP_MaxHP, get_army_life_value(who.unit, who.level));
    set(PROP_Attack, get_army_att_value(who.unit, who.level));
    set(PROP_Armor, get_army_defence_value(who.unit, who.level));
    return entry;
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

void add_company(BattleTeam& team, int32_t stage) {
    if (stage > 8) team.leader.unit = 2001 + stage % 3;
    if (stage > 10) team.buildings.push_back({.unit = 8001 + stage % 4});
    for (int32_t army = 0; army < std::min((stage - 10) / 10, 3); ++army)
        team.armies.push_back({.unit = 4001 + (stage + army) % 4});
}

double power_of_stage(int32_t stage) {
    const MainBatCsv* row = get_bat_main_data(stage);
    return row ? row->get_prop_coef(stage, 0).mCfgDif * get_const_value(1171, 1) : 0;
}

BattleTeam team_for_stage(int32_t stage, const std::vector<int32_t>& heroes) {
    const MainBatCsv* row = get_bat_main_data(stage);
    const double strength = row ? row->get_prop_coef(stage, 0).mCfgDif : 1;
    int32_t level = 1;
    while (level < get_max_hero_level() && get_hero_level_atr(level) < strength) ++level;
    BattleTeam team;
    for (const int32_t unit : heroes) team.heroes.push_back({.unit = unit, .level = level});
    team.castle_level = team.archer_level = std::max(1, static_cast<int32_t>(strength));
    return team;
}

void place_team(Battle& battle, uint8_t side, const BattleTeam& team) {
    const float up = side == OWN_SIDE ? 1.f : -1.f;
    const float wall = battle.field.sides[side].castle_y;
    place_castle(battle, side, team);
    place_archers(battle, side, team, up);
    place_buildings(battle, side, team, up);
    for (size_t place = 0; place < team.heroes.size() && place < MAX_GUARD; ++place) {
        const BattleTeam::Member& member = team.heroes[place];
        const int32_t hero = battle.make(side, member.unit);
        Loadout* loadout = loadout_of(battle, hero);
        if (!loadout) continue;
        loadout->level = member.level;
        loadout->grade = member.grade;
        loadout->db_id = static_cast<int64_t>(place) + 1;
        loadout->push("strength", times(team.strength));
        battle.put_on_wall(hero, static_cast<int32_t>(place) + 1,
                           {110 + 172.f * static_cast<float>(place), wall + up * 60});
        battle.settle(hero);
    }
}

void place_in_front(Battle& battle, uint8_t side, const BattleTeam& team) {
    const float up = side == OWN_SIDE ? 1.f : -1.f, wall = battle.field.sides[side].castle_y;
    place_castle(battle, side, team);
    place_archers(battle, side, team, up);
    size_t place = 0;
    const auto put = [&](const BattleTeam::Member& member, BattlePoint at) {
        const int32_t id = battle.make(side, member.unit);
        Loadout* loadout = loadout_of(battle, id);
        if (!loadout) return;
        loadout->level = member.level;
        loadout->grade = member.grade;
        loadout->db_id = static_cast<int64_t>(++place);
        loadout->push("strength", times(team.strength));
        battle.field.find(id)->at = at;
        battle.settle(id);
    };
    // Who can take blows stands in front.
    std::vector<BattleTeam::Member> heroes = team.heroes;
    std::ranges::stable_sort(heroes, {}, [](const BattleTeam::Member& member) {
        const JXUnitDT* row = get_unit_data(member.unit);
        return row ? row->mAttDisBase : 0;
    });
    for (size_t i = 0; i < heroes.size(); ++i) {
        put(heroes[i], {270 + 270.f * static_cast<float>(i % 3), wall + up * (i < 3 ? 330.f : 180.f)});
    }
    if (team.leader.unit > 0) put(team.leader, {540, wall + up * 420});
}

TowerPlayer::TowerPlayer(Battle& battle, const BattleTeam& team)
    : battle_(battle), strength_(team.strength), waiting_(team.heroes) {
    waiting_.insert(waiting_.end(), team.buildings.begin(), team.buildings.end());
    for (const TowerMap::Point& point : battle.field.map.points) {
        if (point.type == TDP_LEAD && team.leader.unit > 0) put(team.leader, point.at, true);
        if (point.type == TDP_KEYP) free_.push_back(point.at);
    }
    earn(200);
}

void TowerPlayer::put(const BattleTeam::Member& member, BattlePoint at, bool walks) {
    const int32_t id = battle_.make(OWN_SIDE, member.unit);
    Loadout* loadout = loadout_of(battle_, id);
    if (!loadout) return;
    loadout->level = member.level;
    loadout->grade = member.grade;
    loadout->push("strength", times(strength_));
    Fighter& fighter = *battle_.field.find(id);
    fighter.at = at;
    fighter.fixed |= !walks;  // they shoot from their places, and nobody can reach them there
    fighter.flag(BOF_GOD, !walks);
    fighter.flag(BOF_RELIFE, walks);
    battle_.settle(id);
}

void TowerPlayer::earn(int32_t gold) {
    gold_ += gold;
    while (gold_ >= kPrice && !waiting_.empty() && !free_.empty()) {
        gold_ -= kPrice;
        put(waiting_.front(), free_.front(), false);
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
    battle.prepare();
    battle.waves.add(battle.field, read_wave_file(copy->get_monster_wave("main/")), copy->mCpyDiff, copy->mMonsterNum);
    return true;
}

BattleOutcome play_to_end(Battle& battle, const BattleTeam* enters) {
    const std::vector<TimedEntry> entries = enters ? entries_of(*enters) : std::vector<TimedEntry>{};
    auto next = entries.begin();
    battle.start();
    while (battle.running()) {
        for (; next != entries.end() && next->seconds <= battle.seconds(); ++next) battle.enter(next->entry);
        battle.step();
    }
    return {battle.result(), battle.seconds(), battle.castle_share(OWN_SIDE), battle.field.sides[OWN_SIDE].records};
}

BattleOutcome play_stage(int32_t stage, const BattleTeam& team, double player_power, uint64_t seed) {
    Battle battle;
    battle.setup.seed = seed;
    place_team(battle, OWN_SIDE, team);
    if (!prepare_stage(battle, stage, player_power)) return {};
    return play_to_end(battle, &team);
}
