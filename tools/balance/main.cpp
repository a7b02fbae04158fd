// Plays the campaign many times and prints whether it is fair:
//
//     balance                  every stage: who wins at the stage's own power, above it and below it
//     balance --stage 12       one stage in detail: how long, and what did the damage
//     balance --jobs           what heroes of each job are worth to their team
//     balance --heroes         and each hero
//     balance --start          a new player's first stages
//     balance --duels          players against each other
//     balance --tower          the maps of the tower defence: who gets through
//     balance --dragons        bosses that come in rounds: how far one gets
//     balance --tune           (with --first and --last: some stages only) writes the stages' strengths so that teams
//     of a stage's own power win half of the time

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <functional>
#include <map>
#include <string>

#include "base/files.h"
#include "base/log.h"
#include "battle/sim/match.h"
#include "tables/battle_copy.h"
#include "tables/battle_skill.h"
#include "tables/hero_level.h"
#include "tables/load_steps.h"

namespace {

/// Six heroes of mixed jobs, other ones each time, as players put them together: somebody to hold, to shoot, to mend.
BattleTeam mixed_team(uint64_t seed) {
    Random random(seed);
    std::map<int32_t, std::vector<int32_t>> by_job;
    for (const JXUnitDT* hero : get_unit_kind_data(OBJT_HERO)) by_job[hero->mUnitJob].push_back(hero->mUnitID);
    BattleTeam team;
    for (int32_t place = 0; place < 6; ++place) {
        const int32_t job = place < 4 ? place + 1 : static_cast<int32_t>(random.between(1, 4));
        auto& heroes = by_job[job];
        if (heroes.empty()) continue;
        const auto pick = static_cast<size_t>(random.between(0, static_cast<int64_t>(heroes.size()) - 1));
        team.heroes.push_back({.unit = heroes[pick]});
        heroes.erase(heroes.begin() + static_cast<std::ptrdiff_t>(pick));
    }
    return team;
}

struct Tally {
    int wins = 0, fights = 0;
    double castle = 0;
    std::vector<double> times;
    double rate() const { return fights ? double(wins) / fights : 0; }
    void add(const BattleOutcome& outcome) {
        ++fights;
        wins += outcome.result == BattleResult::win;
        castle += outcome.castle;
        times.push_back(outcome.seconds);
    }
    double time(double share) {  // shorter than that was this share of the fights
        std::ranges::sort(times);
        return times.empty() ? 0 : times[static_cast<size_t>(share * static_cast<double>(times.size() - 1))];
    }
};

double strength_of(int32_t stage) { return get_bat_main_data(stage)->get_prop_coef(stage, 0).mCfgDif; }

/// A team whose power is `share` of what the stage expects. Power and attributes grow together, so strength is power.
BattleOutcome fight(int32_t stage, double share, uint64_t seed, bool luck = true) {
    BattleTeam team = mixed_team(seed);
    team.strength = share * strength_of(stage);
    add_company(team, stage);
    Battle battle;
    battle.setup.seed = seed;
    battle.setup.luck = luck;
    place_team(battle, OWN_SIDE, team);
    if (!prepare_stage(battle, stage, share * power_of_stage(stage))) return {};
    return play_to_end(battle, &team);
}

void show_campaign(int32_t first, int32_t last, int fights) {
    std::printf("stage | power -20 %% | its own | power +20 %% | seconds at its own: most between, castle left\n");
    Tally total[3];
    for (int32_t stage = first; stage <= last; ++stage) {
        Tally tallies[3];
        std::printf("%5d |", stage);
        for (int i = 0; i < 3; ++i) {
            for (int round = 0; round < fights; ++round) {
                const auto seed = static_cast<uint64_t>(stage * 1000 + round);
                tallies[i].add(fight(stage, 0.8 + 0.2 * i, seed));
            }
            std::printf(" %5.0f %% won |", 100 * tallies[i].rate());
            total[i].wins += tallies[i].wins;
            total[i].fights += tallies[i].fights;
        }
        std::printf(" %3.0f to %3.0f, %3.0f %%\n", tallies[1].time(0.05), tallies[1].time(0.95),
                    100 * tallies[1].castle / fights);
    }
    std::printf("  all | %5.0f %% won | %5.0f %% won | %5.0f %% won\n", 100 * total[0].rate(), 100 * total[1].rate(),
                100 * total[2].rate());
}

/// A new player: three heroes on the wall, and one more level for them after each stage that was won.
void show_start(int fights) {
    std::printf("stage | new player | who never raises anybody\n");
    for (int32_t stage = 1; stage <= 12; ++stage) {
        int wins[2] = {};
        for (int i = 0; i < 2 * fights; ++i) {
            const bool raises = i % 2 == 0;
            const int32_t level = raises ? stage : 1;
            const BattleTeam team{
                .heroes = {{10101, level}, {10102, level}, {10104, level}}, .archer_level = 1, .archers = 3};
            const double power = 3 * 10 * get_hero_level_atr(level) + 2;
            wins[raises ? 0 : 1] +=
                play_stage(stage, team, power, static_cast<uint64_t>(i)).result == BattleResult::win;
        }
        std::printf("%5d | %3.0f %% won  | %3.0f %% won\n", stage, 100. * wins[0] / fights, 100. * wins[1] / fights);
    }
}

void show_stage(int32_t stage) {
    BattleTeam team = mixed_team(static_cast<uint64_t>(stage));
    team.strength = strength_of(stage);
    add_company(team, stage);
    const BattleOutcome outcome = play_stage(stage, team, power_of_stage(stage), 1);
    std::printf("stage %d: result %d after %.0f s, castle %.0f %%\n", stage, static_cast<int>(outcome.result),
                outcome.seconds, 100 * outcome.castle);
    std::printf("  unit | attacks | by attack |  by skill | healing | kills\n");
    for (const BattleRecord& record : outcome.records) {
        std::printf("%6d | %7d | %9.0f | %9.0f | %7.0f | %5d\n", record.unit, record.attacks, record.attack_damage,
                    record.skill_damage + record.siege_damage, record.healing, record.kills);
    }
}

/// Random teams: how often do those with a certain hero, or with so many of a job, win?
void show_worth(int fights, bool by_hero) {
    static const char* names[] = {"", "warrior", "shooter", "mage", "support"};
    std::map<int32_t, Tally> jobs[5], heroes;
    const auto& all = get_unit_kind_data(OBJT_HERO);
    for (int i = 0; i < fights; ++i) {
        const int32_t stage = 11 + i % 49;
        Random random(static_cast<uint64_t>(i));
        BattleTeam team;
        int32_t count[5] = {};
        while (team.heroes.size() < 6) {
            const JXUnitDT* hero = all[static_cast<size_t>(random.between(0, static_cast<int64_t>(all.size()) - 1))];
            if (std::ranges::any_of(team.heroes, [&](const auto& member) { return member.unit == hero->mUnitID; }))
                continue;
            team.heroes.push_back({.unit = hero->mUnitID});
            ++count[hero->mUnitJob];
        }
        team.strength = strength_of(stage);
        add_company(team, stage);
        const BattleOutcome outcome = play_stage(stage, team, power_of_stage(stage), static_cast<uint64_t>(i));
        const auto note = [&](Tally& tally) {
            ++tally.fights;
            tally.wins += outcome.result == BattleResult::win;
        };
        for (int job = 1; job <= 4; ++job) note(jobs[job][std::min(count[job], 3)]);
        for (const auto& member : team.heroes) note(heroes[member.unit]);
    }
    for (int job = 1; job <= 4 && !by_hero; ++job) {
        std::printf("%8s:", names[job]);
        for (const auto& [number, tally] : jobs[job]) {
            std::printf("  %s%d in the team: %3.0f %% won (%d)", number == 3 ? ">=" : "", number, 100 * tally.rate(),
                        tally.fights);
        }
        std::printf("\n");
    }
    std::vector<std::pair<double, int32_t>> order;
    for (const auto& [unit, tally] : heroes) order.emplace_back(tally.rate(), unit);
    std::ranges::sort(order);
    for (const auto& [rate, unit] : order) {
        if (!by_hero) break;
        const JXUnitDT* row = get_unit_data(unit);
        std::printf("%d %-8s rank %2d  %3.0f %% won ", unit, names[row->mUnitJob], row->mMaxGrade, 100 * rate);
        for (const int32_t skill : row->mSkill) {
            if (const BatSkillCsv* way = table_of<BatSkillCsv>().find(skill)) std::printf(" %s", way->mLook.c_str());
        }
        std::printf("\n");
    }
}

/// Players against each other, both equally strong: how long it takes, whether the side matters, and who is worth what.
void show_duels(int fights) {
    Tally own;
    std::map<int32_t, Tally> jobs;
    int undecided = 0;
    for (int i = 0; i < fights; ++i) {
        const BattleTeam teams[] = {mixed_team(static_cast<uint64_t>(2 * i)),
                                    mixed_team(static_cast<uint64_t>(2 * i + 1))};
        Battle battle;
        battle.setup.seed = static_cast<uint64_t>(i);
        battle.setup.players = true;
        battle.setup.mode = BMODE_PvP1;
        battle.field.book.use(SkillSet::players);
        place_in_front(battle, OWN_SIDE, teams[0]);
        place_in_front(battle, FOE_SIDE, teams[1]);
        battle.prepare();
        const BattleOutcome outcome = play_to_end(battle);
        const bool won = outcome.result == BattleResult::win;
        undecided += outcome.seconds >= battle.setup.clock;
        own.add(outcome);
        for (const bool first : {true, false}) {
            for (const auto& member : teams[first ? 0 : 1].heroes) {
                Tally& tally = jobs[get_unit_data(member.unit)->mUnitJob];
                ++tally.fights;
                tally.wins += won == first;
            }
        }
    }
    std::printf("%d duels: %.0f to %.0f s, the lower side won %.0f %%, %d took all the time\n", fights, own.time(0.05),
                own.time(0.95), 100 * own.rate(), undecided);
    for (const auto& [job, tally] : jobs)
        std::printf("  job %d: %.1f %% won (%d)\n", job, 100 * tally.rate(), tally.fights);
}

/// Teams of a strength on each map: how many lives it costs, of twenty.
void show_towers(int fights) {
    std::printf("map  | strength | lives lost | without any | kills | seconds\n");
    for (const char* map : {"td01", "td02", "td03"}) {
        for (const double strength : {0.8, 1.0, 1.2, 1.6}) {
            double lost = 0, kills = 0, seconds = 0;
            int clean = 0;
            for (int i = 0; i < fights; ++i) {
                BattleTeam team = mixed_team(static_cast<uint64_t>(i));
                team.strength = strength;
                team.leader.unit = 2001 + i % 3;
                team.buildings = {{8008}, {8001 + i % 3}};
                Battle battle;
                battle.setup.seed = static_cast<uint64_t>(i);
                if (!prepare_tower(battle, map)) return;
                TowerPlayer player(battle, team);
                battle.start();
                while (battle.running()) {
                    battle.step();
                    player.stepped();
                }
                lost += double(20 - player.lives()) / fights;
                clean += player.lives() == 20;
                kills += double(battle.field.sides[OWN_SIDE].kills) / fights;
                seconds += battle.seconds() / fights;
            }
            std::printf("%s | %8.1f | %10.1f | %9.0f %% | %5.0f | %4.0f\n", map, strength, lost, 100. * clean / fights,
                        kills, seconds);
        }
    }
}

void show_dragons(int fights) {
    std::printf("dragon | strength | rounds | damage | castle | seconds\n");
    for (int dragon = 1; dragon <= 5; ++dragon) {
        for (const double strength : {0.5, 1.0, 2.0, 4.0}) {
            double rounds = 0, damage = 0, seconds = 0, castle = 0;
            for (int i = 0; i < fights; ++i) {
                BattleTeam team = mixed_team(static_cast<uint64_t>(i));
                team.strength = strength;
                Battle battle;
                battle.setup.seed = static_cast<uint64_t>(i);
                place_team(battle, OWN_SIDE, team);
                prepare_boss(battle, "boss/dragon" + std::to_string(dragon));
                const BattleOutcome outcome = play_to_end(battle);
                rounds += double(battle.boss.round()) / fights;
                damage += battle.boss.output(battle.field) / fights;
                castle += outcome.castle / fights;
                seconds += outcome.seconds / fights;
            }
            std::printf("%6d | %8.1f | %6.1f | %6.0f | %4.0f %% | %4.0f\n", dragon, strength, rounds, damage,
                        100 * castle, seconds);
        }
    }
}

/// The power, as a share of the stage's, from which a team wins without luck.
double power_needed(int32_t stage, uint64_t seed) {
    double low = 0.4, high = 2.5;
    for (int round = 0; round < 7; ++round) {
        const double middle = std::sqrt(low * high);
        (fight(stage, middle, seed, false).result == BattleResult::win ? high : low) = middle;
    }
    return std::sqrt(low * high);
}

/// Each stage's enemies are different, so each gets the strength at which every other team of its own power wins.
void tune(int32_t first, int32_t last, const std::string& file, int teams) {
    std::map<int32_t, double> strengths;
    for (int32_t stage = 1; stage <= 60; ++stage)
        strengths[stage] = get_bat_main_data(stage)->get_main_copy(stage)->mCpyDiff;
    for (int32_t stage = first; stage <= last; ++stage) {
        std::vector<double> needed;
        for (int i = 0; i < teams; ++i) needed.push_back(power_needed(stage, static_cast<uint64_t>(stage * 1000 + i)));
        std::ranges::sort(needed);
        const double middle = (needed[needed.size() / 2] + needed[(needed.size() - 1) / 2]) / 2;
        strengths[stage] /= middle;
        std::printf("%d: %.3f\n", stage, strengths[stage]);
    }
    std::ofstream out(file);
    out << "# How strong a stage's enemies are, so that every other team of its own power wins. Written by\n"
           "#     balance --tune\n"
           "stage,strength\n";
    for (const auto& [stage, strength] : strengths) out << stage << ',' << std::round(strength * 1000) / 1000 << '\n';
}

}  // namespace

int main(int argc, char** argv) {
    const auto option = [&](const char* name) {
        for (int i = 1; i < argc; ++i) {
            if (std::strcmp(argv[i], name) == 0) return i + 1 < argc ? argv[i + 1] : "";
        }
        return static_cast<const char*>(nullptr);
    };
    const std::string made = option("--tables") ? option("--tables") : "build/made";
    resource_files().add_folder(made);
    load_all_tables();
    if (!get_bat_main_data(1)) {
        std::fprintf(stderr, "No tables in %s. Build first, and start this from the project's folder.\n", made.c_str());
        return 1;
    }
    const LogCapture quiet;  // what the tables lack, the tests tell
    const int fights = option("--fights") ? std::max(std::atoi(option("--fights")), 1) : 40;
    const int32_t first = option("--first") ? std::clamp(std::atoi(option("--first")), 1, 60) : 1;
    const int32_t last = option("--last") ? std::clamp(std::atoi(option("--last")), 1, 60) : 60;
    if (option("--stage")) {
        show_stage(std::max(std::atoi(option("--stage")), 1));
    } else if (option("--jobs") || option("--heroes")) {
        show_worth(fights * 40, option("--heroes"));
    } else if (option("--start")) {
        show_start(fights);
    } else if (option("--duels")) {
        show_duels(fights * 10);
    } else if (option("--tower")) {
        show_towers(fights);
    } else if (option("--dragons")) {
        show_dragons(fights);
    } else if (option("--tune")) {
        tune(first, last, "content/game/battle_stages.csv", fights);
    } else {
        show_campaign(first, last, fights);
    }
}
