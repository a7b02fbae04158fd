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
#include <cmath>
#include <cstdio>
#include <cstring>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "battle/sim/match.h"
#include "tables/battle_copy.h"
#include "tables/battle_skill.h"
#include "tables/guild/dungeons.h"
#include "tables/instances/daily.h"
#include "tables/instances/sky.h"
#include "tables/load_steps.h"
#include "tables/tower_defence/chapters.h"
#include "tables/tower_defence/units.h"
#include "tools/balance/career.h"

namespace {

constexpr int32_t kStages = 600;
constexpr const char* kJobs[] = {"nothing", "warrior", "shooter", "mage", "support"};

struct Plan {
    int32_t first = 1, last = 60;
    int fights = 40;
    int32_t stage(int fight) const { return first + fight % (last - first + 1); }
};

struct Tally {
    int wins = 0, fights = 0;
    double castle = 0;
    std::vector<double> times;

    double percent() const { return fights ? 100. * wins / fights : 0; }
    void add(const MatchOutcome& outcome) {
        ++fights;
        wins += outcome.won();
        castle += outcome.castle;
        times.push_back(outcome.seconds);
    }
    double time(double share) {  // shorter than that was this share of the fights
        std::ranges::sort(times);
        return times.empty() ? 0 : times[static_cast<size_t>(share * static_cast<double>(times.size() - 1))];
    }
};

uint64_t seed_of(int32_t stage, int fight) {
    return static_cast<uint64_t>(stage) * 100'000 + static_cast<uint64_t>(fight);
}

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
        {"nothing by himself", {0}},
        {"one thing a fight", {1}},
        {"one, and casts in time", {1, Career::Habit::in_time}},
        {"three, and casts", {3, Career::Habit::at_once}},
        {"three, and casts in time", {3, Career::Habit::in_time}}};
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

/// The factor at which half of the fights are won: it goes down after a win and up after a defeat, by less and less.
double even_factor(int fights, const std::function<bool(int fight, double factor)>& wins) {
    double now = 0, sum = 0;  // logarithms
    const int counted = fights - fights / 4;
    for (int fight = 0; fight < fights; ++fight) {
        now += (wins(fight, std::exp(now)) ? -1 : 1) * std::max(0.4 / (2 + fight), 0.02);
        if (fight >= fights - counted) sum += now;
    }
    return std::exp(sum / counted);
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

BattleTeam fresh_team(int fight, double strength) {
    BattleTeam team{.strength = strength};
    for (const int32_t hero : mixed_heroes(seed_of(0, fight))) team.heroes.push_back({hero});
    return team;
}

/// Buys heroes for a level's points while there are any, then raises them in turn. No leader, no skills.
class LevelPlayer {
public:
    LevelPlayer(Battle& battle, const BattleTeam& team) : battle_(battle), team_(team) {
        for (const TowerMap::Point& point : battle.field.map.points) {
            if (point.type == TDP_KEYP && points_.size() < team.heroes.size()) points_.push_back(point.at);
        }
    }

    void earn(int32_t gold) {
        for (gold_ += gold; !points_.empty(); ++bought_) {
            const size_t place = bought_ % points_.size();
            const int32_t unit = team_.heroes[place].unit, level = static_cast<int32_t>(bought_ / points_.size()) + 1;
            const TdUpCsv* row = get_td_up_prop(get_unit_data(unit)->mTdUpCfg, level);
            if (!row || row->mCosts > gold_) return;
            gold_ -= row->mCosts;
            if (level == 1) guards_.push_back(battle_.make(OWN_SIDE, unit));
            Fighter* guard = battle_.field.find(guards_[place]);
            if (!guard) continue;
            battle_.field.loadout(*guard).strength = team_.strength * (1 + row->mBonus);
            guard->at = points_[place];
            guard->flag(BOF_GOD, true);
            battle_.settle(guard->id);
        }
    }

private:
    Battle& battle_;
    const BattleTeam team_;
    std::vector<BattlePoint> points_;
    std::vector<int32_t> guards_;
    int32_t gold_ = 0;
    size_t bought_ = 0;
};

bool holds_level(const QvTdLvCFG& level, int fight, double strength) {
    Battle battle;
    battle.setup.seed = seed_of(0, fight);
    battle.setup.coefficient = level.mTdDiff;
    if (!prepare_tower(battle, level.mScnMap)) return false;
    battle.prepare();  // without the map's own waves
    battle.waves.add(battle.field, read_wave_file(level.wave_file()), 1);
    LevelPlayer player(battle, fresh_team(fight, strength));
    player.earn(level.mGolds);
    int32_t lives = level.mLifes;
    for (battle.start(); battle.running() && lives > 0;) {
        battle.step();
        for (const BattleField::TowerNews& news : std::vector(battle.field.tower_news)) {
            player.earn(news.reward);
            lives -= news.lives;
        }
    }
    return lives > 0;
}

void show_tower_levels(const Plan& plan) {
    std::printf("level | coefficient | times as strong as new heroes, to hold it every other time\n");
    for (const QvTdLvCFG& level : get_all_td_levels()) {
        const double needed = even_factor(
            plan.fights, [&](int fight, double factor) { return holds_level(level, fight, factor * level.mTdDiff); });
        std::printf("%5d | %11.1f | %5.1f\n", level.mTdLevel, level.mTdDiff, needed * level.mTdDiff);
    }
}

/// Teams of a strength on each map: how many lives it costs, of twenty.
void show_towers(const Plan& plan) {
    std::printf("map  | strength | lives lost | without any | kills | seconds at most\n");
    for (const char* map : {"td01", "td02", "td03"}) {
        for (const double strength : {0.8, 1.0, 1.2, 1.6}) {
            double lost = 0, kills = 0, seconds = 0, clean = 0;
            for (int fight = 0; fight < plan.fights; ++fight) {
                BattleTeam team = fresh_team(fight, strength);
                team.leader.unit = 2001 + fight % 3;
                team.buildings = {{8008}, {8001 + fight % 3}};
                Battle battle;
                battle.setup.seed = seed_of(0, fight);
                if (!prepare_tower(battle, map)) return;
                TowerPlayer player(battle, team);
                for (battle.start(); battle.running(); player.stepped()) battle.step();
                lost += 20 - player.lives();
                clean += player.lives() == 20;
                kills += battle.field.sides[OWN_SIDE].kills;
                seconds = std::max(seconds, battle.seconds());
            }
            std::printf("%s | %8.1f | %10.1f | %9.0f %% | %5.0f | %4.0f\n", map, strength, lost / plan.fights,
                        100 * clean / plan.fights, kills / plan.fights, seconds);
        }
    }
    show_tower_levels(plan);
}

/// A battle outside the campaign, but for its enemies. Without luck.
void prepare_copy(Battle& battle, const CopyBatCsv& copy, double coefficient, const BattleTeam& team, uint64_t seed) {
    battle.setup = {.delay = copy.mAtkLck, .coefficient = coefficient, .luck = false, .seed = seed};
    battle.field.top_of_attack = 1500;
    place_team(battle, OWN_SIDE, team);
    battle.prepare();
}

/// As a trial lets it in: without one job, neither on the wall nor on the field.
BattleTeam team_for_trial(const CopyBatCsv& copy, int32_t stage, uint64_t seed) {
    const auto shut_out = [&](const BattleTeam::Member& one) {
        const JXUnitDT* row = get_unit_data(one.unit);
        return row && copy.is_lmt_job(row->mUnitJob);
    };
    std::vector<int32_t> heroes = mixed_heroes(seed);
    for (int32_t job = 1; job <= 4; ++job) {
        if (copy.is_lmt_job(job)) heroes = without_job(heroes, job, seed);
    }
    BattleTeam team = usual_team(stage, heroes);
    std::erase_if(team.armies, shut_out);
    std::erase_if(team.buildings, shut_out);
    if (team.leader.unit > 0 && shut_out(team.leader)) team.leader = {};
    return team;
}

void show_trials(const Plan& plan) {
    std::printf("stage | opens | power needed, in relation to that of the stage that opens it\n");
    for (size_t row = 0; row < get_daily_trial_type_table(kTrials[0]).size(); ++row) {
        for (const int32_t trial : kTrials) {
            const DailyCsvTrial& stage = *get_daily_trial_type_table(trial)[row];
            const CopyBatCsv* copy = get_bat_copy_data(stage.mScriptId);
            const double needed = even_factor(plan.fights, [&](int fight, double factor) {
                const uint64_t seed = seed_of(stage.mUnlockLv, fight);
                BattleTeam team = team_for_trial(*copy, stage.mUnlockLv, seed);
                team.strength *= factor;
                Battle battle;
                prepare_copy(battle, *copy, stage.mCopyDiff, team, seed);
                battle.waves.add(battle.field, read_wave_file(copy->get_monster_wave("trial/")), copy->mCpyDiff);
                return play_to_end(battle, &team).won();
            });
            if (trial == kTrials[0]) std::printf("%5d | %5d |", stage.mTrialNum, stage.mUnlockLv);
            std::printf(" %4.0f %%", 100 * needed);
        }
        std::printf("\n");
    }
}

/// Four of the one race that a tower lets in: hardly anybody has more of them.
std::vector<int32_t> heroes_for_tower(const CopyBatCsv& copy, uint64_t seed) {
    std::vector<int32_t> heroes;
    for (const JXUnitDT* hero : get_unit_kind_data(OBJT_HERO)) {
        if (!copy.is_lmt_race(hero->mUnitRace)) heroes.push_back(hero->mUnitID);
    }
    Random random(seed);
    while (heroes.size() > 4) heroes.erase(heroes.begin() + static_cast<std::ptrdiff_t>(random.next() % heroes.size()));
    return heroes;
}

void show_sky(const Plan& plan) {
    std::printf("floor | stage | power needed in each tower, in relation to that of the stage\n");
    for (const int32_t floor : {1, 2, 5, 10, 20, 40, 60, 100, 150, 200}) {
        const int32_t stage = std::min(30 + floor * 5 / 2, kStages);  // when players come to it
        std::printf("%5d | %5d |", floor, stage);
        for (const TowerKind tower : kTowers) {
            if (floor > get_max_level(tower)) continue;
            const CopyCsvSky& row = *get_copy_sky_data(tower, floor);
            const CopyBatCsv& copy = *get_bat_copy_data(row.mCopyID);
            constexpr double kStart = 0.5;
            const double needed = even_factor(plan.fights, [&](int fight, double factor) {
                const uint64_t seed = seed_of(floor, fight);
                BattleTeam team =
                    usual_team(stage, tower == ENDLESS ? mixed_heroes(seed) : heroes_for_tower(copy, seed));
                team.strength *= kStart * factor;
                Battle battle;
                prepare_copy(battle, copy, row.mTowerDiffPara, team, seed);
                battle.waves.add(battle.field, read_wave_file(copy.get_monster_wave("tower/")), copy.mCpyDiff,
                                 copy.mMonsterNum);
                return play_to_end(battle, &team).won();
            });
            std::printf(" %4.0f %%", 100 * kStart * needed);
        }
        std::printf("\n");
    }
}

/// The daily challenges and the guild's lairs, in which one holds out as long as one can.
void show_rounds(const Plan& plan) {
    using Rounds = std::function<void(Battle&)>;
    const auto show = [&](int32_t kind, int32_t copy, double clock, const Rounds& add) {
        std::printf("%5d |", kind);
        for (const int32_t stage : {24, 40, 60, 100, 200, 400}) {
            double rounds = 0, castle = 0;
            for (int fight = 0; fight < plan.fights; ++fight) {
                const uint64_t seed = seed_of(stage, fight);
                const BattleTeam team = usual_team(stage, mixed_heroes(seed));
                Battle battle;
                prepare_copy(battle, *get_bat_copy_data(copy), 1, team, seed);
                battle.setup.challenge = true;
                battle.setup.clock = clock;
                add(battle);
                castle += play_to_end(battle, &team).castle;
                rounds += std::max(battle.waves.round(), battle.boss.round());
            }
            std::printf(" %4.1f, %3.0f %% |", rounds / plan.fights, 100 * castle / plan.fights);
        }
        std::printf("\n");
    };
    const auto add_floor = [](Battle& battle, const std::string& waves, const auto& floor) {
        battle.waves.add_round(battle.field, read_wave_file(waves), floor.mCpyDiff, floor.mMonsterNum);
    };
    std::printf(
        "Rounds reached, and castle left, by the team of stage\n kind |    24       |    40       |    60       |   "
        "100 "
        "      |   200       |   400\n");
    for (const DailyChalEntryCsv& challenge : get_all_chalentry()) {
        show(challenge.mChalType, challenge.mChalCpyID, challenge.mClockSec, [&](Battle& battle) {
            if (!challenge.mBossCFG.empty()) return battle.boss.load(challenge.mBossCFG, 1, 0);
            for (const DailyCsvChallenge* floor : get_daily_challenge_data(challenge.mChalType))
                add_floor(battle, floor->get_chal_monster_wave("tz/"), *floor);
        });
    }
    for (const int32_t kind : {BAT_KND_BOSS1, BAT_KND_BOSS2}) {
        const CopyCsvFunc& lair = *get_CopyFunc_of(kind);
        show(kind, lair.mCopyID, lair.mClockSec, [&](Battle& battle) {
            for (const auto& [number, floor] : get_GL_All_of(kind))
                add_floor(battle, floor->get_chal_monster_wave("gh/"), *floor);
        });
    }
}

void show_dragons(const Plan& plan) {
    std::printf("dragon | strength | rounds | damage | castle | seconds\n");
    for (int dragon = 1; dragon <= 5; ++dragon) {
        for (const double strength : {0.5, 1.0, 2.0, 4.0}) {
            Tally tally;
            double rounds = 0, damage = 0;
            for (int fight = 0; fight < plan.fights; ++fight) {
                Battle battle;
                battle.setup.seed = seed_of(0, fight);
                place_team(battle, OWN_SIDE, fresh_team(fight, strength));
                prepare_boss(battle, "boss/dragon" + std::to_string(dragon));
                tally.add(play_to_end(battle));
                rounds += battle.boss.round();
                damage += battle.boss.output(battle.field);
            }
            std::printf("%6d | %8.1f | %6.1f | %6.0f | %4.0f %% | %4.0f\n", dragon, strength, rounds / plan.fights,
                        damage / plan.fights, 100 * tally.castle / plan.fights, tally.time(0.5));
        }
    }
}

/// Each stage's enemies are different, and so is what the heroes have learned by then, so each has its own strength.
void tune(const Plan& plan) {
    std::string text =
        "# How strong each stage's enemies are, ten stages a row. From stage 21 on every other team of a stage's own "
        "power wins.\n"
        "# Written by: balance --tune. The first 20 and a few behind them are then set by hand, for newcomers "
        "(--careers).\n"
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
    const std::string made = option("--tables") ? option("--tables") : "build/made";
    resource_files().add_folder("content");
    resource_files().add_folder(made, true);
    load_all_tables();
    if (!get_bat_main_data(1)) {
        std::fprintf(stderr, "No tables in %s. Build first, and start this from the project's folder.\n", made.c_str());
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
