// Plays the campaign many times and prints whether it is fair:
//
//     balance                  every stage: who wins at the stage's own power, above it and below it
//     balance --stage 12       one stage in detail: how long, and what did the damage
//     balance --jobs           what a team loses that does without one of the jobs
//     balance --heroes         what each hero is worth to its team
//     balance --company        and its leader, armies, buildings, archers and castle, beside the power they count for
//     balance --careers        new players who raise things at random: how many pass each stage, in how many fights,
//                              what was left of their castle at the worst moment, and how many heroes did nothing
//     balance --duels          players against each other
//     balance --tower          the maps of the tower defence: who gets through; and its levels at their prices
//     balance --trials         the daily trials: what power they ask for, without the job that each shuts out
//     balance --sky            the towers of the sky city: what power their floors ask for
//     balance --rounds         daily challenges and guild lairs: how far one gets
//     balance --dragons        bosses that come in rounds: how far one gets
//     balance --tune           writes the stages' strengths, so that every other team of a stage's own power wins
//
// --first and --last choose stages (1 to 60 without them, of 600), --fights says how closely it looks.

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "tables/battle_copy.h"
#include "tables/battle_skill.h"
#include "tables/load_steps.h"
#include "tools/balance/career.h"
#include "tools/balance/other_kinds.h"

namespace {

constexpr const char* kJobs[] = {"nothing", "warrior", "shooter", "mage", "support"};

void show_campaign(const Plan& plan) {
    std::printf("stage | power -20 %% |     its own | power +20 %% | seconds at its own, castle left\n");
    Tally total[3], all;
    for (int32_t stage = plan.first; stage <= plan.last; ++stage) {
        Tally tallies[3];
        std::printf("%5d |", stage);
        for (int i = 0; i < 3; ++i) {
            for (int fight = 0; fight < plan.fights; ++fight) {
                const uint64_t seed = seed_of(stage, fight);
                const MatchOutcome outcome =
                    play_stage(stage, usual_team(stage, mixed_heroes(seed), 0.8 + 0.2 * i), seed);
                for (Tally* tally : {&tallies[i], &total[i], &all}) tally->add(outcome);
            }
            std::printf(" %5.0f %% won |", tallies[i].percent());
        }
        std::printf(" %3.0f to %3.0f, %3.0f %%\n", tallies[1].time(0), tallies[1].time(1),
                    100 * tallies[1].castle / plan.fights);
    }
    std::printf("  all | %5.1f %% won | %5.1f %% won | %5.1f %% won |\n", total[0].percent(), total[1].percent(),
                total[2].percent());
    const auto outside = std::ranges::count_if(all.times, [](double time) { return time < 30 || time > 120; });
    std::printf("%d fights took %.0f to %.0f s, half of them less than %.0f; %td not between 30 and 120\n", all.fights,
                all.time(0), all.time(1), all.time(0.5), outside);
}

void show_careers(const Plan& plan) {
    constexpr std::pair<const char*, Career::Habit> kinds[] = {
        {"nothing by himself, but casts", {0, Career::Habit::by_hand}},
        {"one thing a fight", {1}},
        {"one, and casts", {1, Career::Habit::by_hand}},
        {"one, and casts in time", {1, Career::Habit::in_time}},
        {"whatever he finds, and casts", {8, Career::Habit::by_hand, true}}};
    struct Stage {
        int fights = 0, players = 0, idle = 0;
        double castle = 0, power = 0;
    };
    std::map<int32_t, std::array<Stage, std::size(kinds)>> stages;
    for (size_t kind = 0; kind < std::size(kinds); ++kind) {
        for (int seed = 0; seed < plan.fights; ++seed) {
            Career player(static_cast<uint64_t>(seed), kinds[kind].second);
            for (int32_t won = 0, fights = 0; won < plan.last && fights < 2 * plan.last; ++fights) {
                const Career::Fight now = player.fight();
                Stage& stage = stages[now.stage][kind];
                ++stage.fights;
                stage.idle += now.idle;
                stage.power += now.power;
                if (!now.won) continue;
                won = now.stage;
                ++stage.players;
                stage.castle += now.castle;
            }
        }
    }
    std::printf("raises");
    for (const auto& kind : kinds) std::printf(" | %-38s", kind.first);
    std::printf("\nstage ");
    for (size_t kind = 0; kind < std::size(kinds); ++kind) std::printf(" | power  players  fights  castle  idle");
    for (const auto& [number, row] : stages) {
        std::printf("\n%5d ", number);
        for (const Stage& stage : row) {
            if (stage.players == 0) {
                std::printf(" | %-38s", stage.fights > 0 ? "nobody passes" : "");
                continue;
            }
            const double fights = stage.fights, players = stage.players;
            std::printf(" | %3.0f %%  %5.0f %% %7.2f  %4.0f %%  %4.2f", 100 * stage.power / fights,
                        100. * stage.players / plan.fights, fights / players, 100 * stage.castle / players,
                        stage.idle / fights);
        }
    }
    std::printf("\n");
}

void show_stage(int32_t stage) {
    const MatchOutcome outcome = play_stage(stage, usual_team(stage, mixed_heroes(seed_of(stage, 0))), 1);
    std::printf("stage %d: %s after %.0f s, castle %.0f %%\n", stage, outcome.won() ? "won" : "lost", outcome.seconds,
                100 * outcome.castle);
    std::printf("  unit | attacks | by attack |  by skill | healing | kills\n");
    for (const BattleRecord& record : outcome.records) {
        std::printf("%6d | %7d | %9.0f | %9.0f | %7.0f | %5d\n", record.unit, record.attacks,
                    record.attack_damage + record.siege_damage, record.skill_damage, record.healing, record.kills);
    }
}

std::vector<int32_t> any_heroes(uint64_t seed) {
    Random random(seed);
    const auto& all = get_unit_kind_data(OBJT_HERO);
    std::vector<int32_t> heroes;
    while (heroes.size() < std::min<size_t>(6, all.size())) {
        const int32_t hero = all[random.next() % all.size()]->mUnitID;
        if (std::ranges::find(heroes, hero) == heroes.end()) heroes.push_back(hero);
    }
    return heroes;
}

/// Teams of any six heroes: how often do those with a certain hero win?
void show_heroes(const Plan& plan) {
    std::map<int32_t, Tally> heroes;
    for (int fight = 0; fight < 100 * plan.fights; ++fight) {
        const int32_t stage = plan.stage(fight);
        const uint64_t seed = seed_of(stage, fight);
        const std::vector<int32_t> team = any_heroes(seed + 1);
        const MatchOutcome outcome = play_stage(stage, usual_team(stage, team), seed);
        for (const int32_t hero : team) heroes[hero].add(outcome);
    }
    std::vector<std::pair<double, int32_t>> order;
    for (const auto& [unit, tally] : heroes) order.emplace_back(tally.percent(), unit);
    std::ranges::sort(order);
    for (const auto& [percent, unit] : order) {
        const JXUnitDT* row = get_unit_data(unit);
        std::printf("%d %-8s rank %2d  %3.0f %% won ", unit, kJobs[row->mUnitJob], row->mMaxGrade, percent);
        for (const int32_t skill : row->mSkill) {
            if (const BatSkillCsv* way = table_of<BatSkillCsv>().find(skill)) std::printf(" %s", way->mLook.c_str());
        }
        std::printf("\n");
    }
}

/// Without luck, which would only blur it. The stage stays as it is for a team of its own power.
bool wins_plainly(int32_t stage, BattleTeam team, double factor, uint64_t seed) {
    Battle battle;
    battle.setup.seed = seed;
    battle.setup.luck = false;
    team.strength *= factor;
    place_team(battle, OWN_SIDE, team);
    return prepare_stage(battle, stage, power_of_stage(stage)) && play_to_end(battle, &team).won();
}

/// The same fights at the same power: with all four jobs, and with other heroes in the places of one of them.
void show_jobs(const Plan& plan) {
    std::printf("without | won  | power it needs\n");
    const int fights = 10 * plan.fights;
    for (int32_t job = 0; job <= 4; ++job) {
        Tally tally;
        const double needed = even_factor(fights, [&](int fight, double factor) {
            const int32_t stage = plan.stage(7 * fight);
            const uint64_t seed = seed_of(stage, fight);
            const BattleTeam team = usual_team(stage, without_job(mixed_heroes(seed), job, seed));
            tally.add(play_stage(stage, team, seed));
            return wins_plainly(stage, team, factor, seed);
        });
        std::printf("%7s | %2.0f %% | %3.0f %%\n", kJobs[job], tally.percent(), 100 * needed);
    }
}

/// Power tells who wins as long as each part of a team counts for as much of it as it does for the fight.
void show_company(const Plan& plan) {
    const std::pair<const char*, void (*)(BattleTeam&)> parts[] = {
        {"nothing", [](BattleTeam&) {}},
        {"a hero", [](BattleTeam& team) { team.heroes.pop_back(); }},  // and with him his job and his piece of wall
        {"training",                                                   // the later half of the heroes' levels
         [](BattleTeam& team) {
             for (BattleTeam::Member& hero : team.heroes) hero.level = (hero.level + 1) / 2;
         }},
        {"leader", [](BattleTeam& team) { team.leader = {}; }},
        {"armies", [](BattleTeam& team) { team.armies.clear(); }},
        {"buildings", [](BattleTeam& team) { team.buildings.clear(); }},
        {"archers", [](BattleTeam& team) { team.archer_level = 1; }},
        {"castle", [](BattleTeam& team) { team.castle_level = 1; }},
    };
    std::printf("  without | power lost | strength lost | of its power\n");
    std::optional<double> whole;  // what the team needs with everybody; the rest is measured against that
    for (const auto& [name, leave_out] : parts) {
        const int fights = 10 * plan.fights;
        double kept = 0;
        const double needed = even_factor(fights, [&](int fight, double factor) {
            const int32_t stage = plan.stage(7 * fight);
            BattleTeam team = usual_team(stage, mixed_heroes(seed_of(stage, fight)));
            leave_out(team);
            kept += power_of(team) / power_of_stage(stage) / fights;
            return wins_plainly(stage, team, factor, seed_of(stage, fight));
        });
        if (!whole) {
            whole = needed;
            continue;
        }
        const double power = 1 - kept, strength = 1 - *whole / needed;
        std::printf("%9s | %8.1f %% | %11.1f %% | %10.0f %%\n", name, 100 * power, 100 * strength,
                    100 * strength / power);
    }
}

/// Players against each other: how long it takes, whether the side matters, and what more power is worth.
void show_duels(const Plan& plan) {
    std::printf("attacker's power | won   | seconds\n");
    for (const double share : {0.8, 1.0, 1.2}) {
        Tally tally;
        for (int fight = 0; fight < 10 * plan.fights; ++fight) {
            const int32_t stage = plan.stage(fight);
            const uint64_t seed = seed_of(stage, 2 * fight);
            tally.add(play_duel(usual_team(stage, mixed_heroes(seed), share), usual_team(stage, mixed_heroes(seed + 1)),
                                seed));
        }
        std::printf("%14.0f %% | %3.0f %% | %.0f to %.0f\n", 100 * share, tally.percent(), tally.time(0),
                    tally.time(1));
    }

    int won = 0;
    const int fights = 10 * plan.fights;
    for (int fight = 0; fight < fights; ++fight) {  // each is the attacker in turn
        const uint64_t seed = seed_of(plan.stage(fight), fight);
        const BattleTeam sound = usual_team(plan.stage(fight), mixed_heroes(seed));
        BattleTeam reversed = sound;
        reversed.backwards = true;
        won += fight % 2 == 0 ? play_duel(sound, reversed, seed).won() : !play_duel(reversed, sound, seed).won();
    }
    std::printf("warriors in front, against the same team with them behind: %d of %d won\n", won, fights);
}

/// Each stage's enemies are different, and so is what the heroes have learned by then, so each has its own strength.
void tune(const Plan& plan) {
    std::string text =
        "# How strong each stage's enemies are, ten stages a row. From stage 61 on every other team of a stage's own "
        "power wins.\n"
        "# Written by: balance --tune. The first 60 are then set by hand, for newcomers (--careers).\n"
        "first,strengths\n";
    for (int32_t stage = 1; stage <= kStages; ++stage) {
        double strength = get_bat_main_data(stage)->get_main_copy(stage)->mCpyDiff;
        if (stage >= plan.first && stage <= plan.last) {
            // A little in the player's favour, since a fifth more is a smaller step than a fifth less.
            strength *= 0.98 / even_factor(plan.fights, [&](int fight, double factor) {
                            const uint64_t seed =
                                seed_of(stage, 50'000 + fight);  // other teams than those that measure it
                            return wins_plainly(stage, usual_team(stage, mixed_heroes(seed)), factor, seed);
                        });
        }
        if (stage % 10 == 1) text += std::to_string(stage) + ",";
        text += format_text("%.2f", {strength}) + (stage % 10 == 0 ? "\n" : " ");
    }
    write_file("content/game/battle_stages.csv", text);
}

}  // namespace

int main(int argc, char** argv) {
    const auto option = [&](const char* name) {
        for (int i = 1; i < argc; ++i) {
            if (std::strcmp(argv[i], name) == 0) return i + 1 < argc ? argv[i + 1] : "";
        }
        return static_cast<const char*>(nullptr);
    };
    const auto number = [&](const char* name, int usual, int least, int most) {
        return std::clamp(option(name) ? std::atoi(option(name)) : usual, least, most);
    };
    open_built_content();
    load_all_tables();
    if (!get_bat_main_data(1)) {
        std::fprintf(stderr, "There are no tables. Build them first: tools/build build-release content\n");
        return 1;
    }
    const LogCapture quiet;  // what the tables lack, the tests tell
    Plan plan;
    plan.first = number("--first", plan.first, 1, kStages);
    plan.last = number("--last", plan.last, plan.first, kStages);
    plan.fights = number("--fights", plan.fights, 1, 10'000);

    const std::pair<const char*, void (*)(const Plan&)> tasks[] = {
        {"--jobs", show_jobs},       {"--heroes", show_heroes}, {"--company", show_company},
        {"--careers", show_careers}, {"--trials", show_trials}, {"--sky", show_sky},
        {"--rounds", show_rounds},   {"--duels", show_duels},   {"--tower", show_towers},
        {"--dragons", show_dragons}, {"--tune", tune},
    };
    const auto task = std::ranges::find_if(tasks, [&](const auto& one) { return option(one.first) != nullptr; });
    if (option("--stage")) {
        show_stage(number("--stage", 1, 1, kStages));
    } else {
        (task == std::end(tasks) ? show_campaign : task->second)(plan);
    }
}
