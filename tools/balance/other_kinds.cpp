#include "tools/balance/other_kinds.h"

#include <algorithm>
#include <cstdio>

#include "tables/battle_copy.h"
#include "tables/guild/dungeons.h"
#include "tables/instances/daily.h"
#include "tables/instances/sky.h"
#include "tables/tower_defence/chapters.h"
#include "tables/tower_defence/units.h"

namespace {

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

}  // namespace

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
        "Rounds reached, and castle left, by the team of stage\n kind |    24       |    40       |    60       "
        "|   100       |   200       |   400\n");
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
