#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <filesystem>

#include "base/log.h"
#include "battle/sim/match.h"
#include "content.h"
#include "tables/battle_skill.h"
#include "tables/load_steps.h"

namespace {

/// Fights with the game's own units.
struct BattleTest : testing::Test {
    static void SetUpTestSuite() {
        use_game_content();
        load_all_tables();
    }
    static void TearDownTestSuite() { renew_session(); }

    static BattleTeam team(double strength = 1) {
        return {.heroes = {{10101}, {10102}, {10103}, {10104}, {10305}, {10407}}, .strength = strength};
    }

    /// Everything that a player could see, down to the last bit.
    static uint64_t fingerprint(const Battle& battle) {
        uint64_t print = static_cast<uint64_t>(battle.field.now);
        const auto mix = [&](double value) {
            uint64_t bits;
            std::memcpy(&bits, &value, sizeof bits);
            print = (print ^ bits) * 0x100000001b3;
        };
        for (const Fighter& fighter : battle.field.fighters) {
            if (fighter.state == FighterState::free) continue;
            mix(fighter.at.x);
            mix(fighter.at.y);
            mix(fighter.hp);
            mix(fighter.energy);
        }
        return print;
    }

    Battle battle;
    void begin(int32_t stage, double strength = 1, uint64_t seed = 1) {
        battle.setup.seed = seed;
        place_team(battle, OWN_SIDE, team(strength));
        ASSERT_TRUE(prepare_stage(battle, stage, 60));
        battle.start();
    }
    void run(double seconds) {
        for (int i = 0; i < seconds * BatRule::kStepsPerSecond && battle.running(); ++i) battle.step();
    }
};

TEST_F(BattleTest, TheSameSetUpGivesTheSameBattleBitForBit) {
    // Also on a field that has seen other battles.
    const auto play = [this](uint64_t seed) {
        battle.setup.seed = seed;
        battle.restart();
        place_team(battle, OWN_SIDE, team());
        prepare_stage(battle, 20, 60);
        battle.enter({.unit = 2001, .revives = true});
        battle.start();
        uint64_t print = 0;
        while (battle.running()) {
            battle.step();
            print = print * 31 + fingerprint(battle);
        }
        return print;
    };
    const uint64_t once = play(7);
    EXPECT_EQ(play(7), once);
    EXPECT_NE(play(8), once);
}

TEST_F(BattleTest, StrongTeamsWinAndWeakOnesLose) {
    EXPECT_EQ(play_stage(5, team(3), 1).result, BattleResult::win);
    const MatchOutcome lost = play_stage(30, team(0.2), 1);
    EXPECT_EQ(lost.result, BattleResult::lose);
    EXPECT_EQ(lost.castle, 0);
    EXPECT_FALSE(lost.records.empty());
    EXPECT_EQ(play_stage(-1, team(), 1).result, BattleResult::none);
}

TEST_F(BattleTest, TheCampaignIsFair) {
    // `balance` measures it closely; this only notices when it has gone astray.
    const auto wins = [](double share) {
        int won = 0;
        for (int32_t stage = 21; stage <= 600; stage += stage < 51 ? 1 : 19) {
            const auto seed = static_cast<uint64_t>(stage);
            const MatchOutcome outcome = play_stage(stage, usual_team(stage, mixed_heroes(seed), share), seed);
            EXPECT_TRUE(outcome.seconds > 25 && outcome.seconds < 125) << stage << ": " << outcome.seconds;
            won += outcome.won();
        }
        return won;
    };
    EXPECT_GE(wins(1.2), 46);  // of 59
    EXPECT_LE(wins(0.8), 14);
    // Newcomers find their way first: whoever only does what the guide shows wins all the same.
    for (int32_t stage = 1; stage <= 10; ++stage) {
        BattleTeam newcomers{.heroes = {{}, {10101, 1, 4}}, .archers = 1};
        if (stage > 1) newcomers.heroes.insert(newcomers.heroes.end(), {{10102, 1, 4}, {10103, 1, 4}});
        if (stage > 2) newcomers.heroes.front() = {10104, 1, 4};
        if (stage > 6) newcomers.leader = {2001};  // who holds the enemies up, far from the wall
        const MatchOutcome outcome = play_stage(stage, newcomers, 1);
        EXPECT_TRUE(outcome.won()) << stage;
        const auto warrior = std::ranges::find(outcome.records, 10101, &BattleRecord::unit);
        ASSERT_NE(warrior, outcome.records.end());
        EXPECT_GT(warrior->damage(), 0) << stage;
    }
}

TEST_F(BattleTest, TheStrongerSideWinsDuelsAndHoldsTheRoads) {
    const BattleTeam even = usual_team(100, mixed_heroes(1)), strong = usual_team(100, mixed_heroes(2), 1.6);
    EXPECT_TRUE(play_duel(strong, even, 1).won());
    EXPECT_EQ(play_duel(even, strong, 1).result, BattleResult::lose);

    for (const char* map : {"td01", "td02", "td03"}) {
        for (const double strength : {0.3, 2.0}) {
            Battle roads;
            ASSERT_TRUE(prepare_tower(roads, map));
            BattleTeam defenders = team(strength);
            defenders.leader.unit = 2001;
            TowerPlayer player(roads, defenders);
            for (roads.start(); roads.running(); player.stepped()) roads.step();
            EXPECT_EQ(player.lives() > 0, strength > 1) << map;
            EXPECT_LT(roads.seconds(), 300) << map;
        }
    }
}

TEST_F(BattleTest, ABattleCanBePreparedAndLeftAtAnyMoment) {
    begin(3);
    const int32_t castle = battle.field.sides[OWN_SIDE].castle;
    run(15);
    battle.finish(BattleResult::left);
    EXPECT_EQ(battle.result(), BattleResult::left);
    const uint64_t left = fingerprint(battle);
    battle.step();  // nothing moves any more
    EXPECT_EQ(fingerprint(battle), left);

    ASSERT_TRUE(prepare_stage(battle, 4, 60));
    EXPECT_TRUE(battle.field.find(castle));
    int heroes = 0;
    for (const Fighter& fighter : battle.field.fighters) {
        EXPECT_FALSE(fighter.side == FOE_SIDE && fighter.state != FighterState::free);
        heroes += fighter.fights() && fighter.wall > 0 && fighter.wall <= 6;
    }
    EXPECT_EQ(heroes, 6);
    battle.start();
    run(200);
    EXPECT_NE(battle.result(), BattleResult::none);
}

TEST_F(BattleTest, SkillsCostEnergyAndWaitForTheHandThatReleasesThem) {
    battle.auto_skills = false;
    begin(2, 0.7);
    const int32_t hero = [&] {
        for (const Fighter& fighter : battle.field.fighters) {
            if (fighter.wall == 3) return fighter.id;
        }
        return 0;
    }();
    EXPECT_FALSE(battle.release(hero));  // the fight hasn't begun
    run(9);
    EXPECT_FALSE(battle.release(hero));
    run(25);
    EXPECT_EQ(battle.field.find(hero)->energy, BatRule::kEnergy);
    EXPECT_TRUE(battle.release(hero));  // it comes as soon as there is somebody to use it on
    for (int i = 0; i < 300 && battle.field.find(hero)->cast == 0; ++i) battle.step();
    EXPECT_LT(battle.field.find(hero)->energy, 100);
    EXPECT_FALSE(battle.release(hero));
    EXPECT_FALSE(battle.release(12345));
}

TEST_F(BattleTest, EnteredUnitsTakeThePlaceOfTheirOnlookersAndStandUpAgain) {
    const int32_t seen = battle.make(OWN_SIDE, 4001);
    battle.field.loadout(*battle.field.find(seen)).set(PROP_SlotIdx, 201);
    battle.settle(seen, FighterState::onlooker);
    begin(1, 3);
    battle.enter({.unit = 4001,
                  .count = 10,
                  .formation = 1,
                  .layout = 1,
                  .onlookers = 201,
                  .revives = true,
                  .properties = {{PROP_MaxHP, 500}}});
    EXPECT_FALSE(battle.field.find(seen));
    std::vector<int32_t> army;
    for (const Fighter& fighter : battle.field.fighters) {
        if (fighter.fights() && battle.field.plan(fighter).unit == 4001) army.push_back(fighter.id);
    }
    ASSERT_EQ(army.size(), 10u);
    EXPECT_EQ(battle.field.find(army[0])->max_hp(), 500);

    hurt(battle.field, nullptr, *battle.field.find(army[0]), 1e9);
    run(2);
    EXPECT_FALSE(battle.field.find(army[0])->fights());
    run(18);
    EXPECT_TRUE(battle.field.find(army[0])->fights());
}

TEST_F(BattleTest, BossesComeAgainStrongerAndTheirDamageCounts) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("bosses" + std::to_string(getpid()));
    write_file(folder / "boss.csv", "Unit,Kind,Value,Percent,Tip\n31001,1,200,10,one\n31002,1,300,10,two\n");
    write_file(folder / "deeds.csv", "Time,Trigger,Tip\n0.2,310011,watch out\n");
    resource_files().add_folder(folder);
    battle.setup.ends = BATEND_BOSS;
    place_team(battle, OWN_SIDE, team(2));
    battle.prepare();
    battle.boss.load("boss.csv", 1, 0);
    battle.boss.load_behaviour("deeds.csv");
    battle.start();
    std::string told;
    while (battle.running()) {
        battle.step();
        for (const auto& news : battle.boss.news)
            told += news.text ? *news.text + " " : std::to_string(news.round) + " ";
    }
    EXPECT_EQ(told, "one watch out 1 two 2 ");
    EXPECT_EQ(battle.result(), BattleResult::win);
    EXPECT_GE(battle.boss.output(battle.field), 499);
    resource_files().remove_folder(folder);
    std::filesystem::remove_all(folder);
}

TEST_F(BattleTest, ABossWhoseTimeIsOverMakesRoomForTheNextRoundsOne) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("turns" + std::to_string(getpid()));
    write_file(folder / "turns.csv", "Unit,Kind,Value,Percent\n31001,2,1,100\n31002,2,9,100\n");
    resource_files().add_folder(folder);
    battle.setup.challenge = true;
    place_team(battle, OWN_SIDE, team());
    battle.prepare();
    battle.boss.load("turns.csv", 1, 0);
    battle.start();
    for (const int32_t unit : {31001, 31002}) {
        run(0.9);
        std::vector<int32_t> foes;
        for (const Fighter& fighter : battle.field.fighters) {
            if (fighter.fights() && fighter.side == FOE_SIDE) foes.push_back(battle.field.plan(fighter).unit);
        }
        EXPECT_EQ(foes, std::vector{unit});
    }
    resource_files().remove_folder(folder);
    std::filesystem::remove_all(folder);
}

TEST_F(BattleTest, NobodyWaitsForTheNextDragon) {
    place_team(battle, OWN_SIDE, team(3));
    prepare_boss(battle, "boss/dragon1");
    battle.start();
    run(battle.setup.delay);
    while (battle.running() && battle.boss.round() < 4) {
        const double before = battle.boss.output(battle.field);
        run(3);
        ASSERT_GT(battle.boss.output(battle.field), before) << battle.seconds();
    }
    EXPECT_EQ(battle.boss.round(), 4);
}

TEST_F(BattleTest, ABossWhoComesAgainAndAgainDoesntRepeatHisWords) {
    place_team(battle, OWN_SIDE, team(3));
    prepare_boss(battle, "boss/trial1");
    battle.start();
    std::vector<std::string> told;
    while (battle.running() && battle.boss.round() < 6) {
        battle.step();
        for (const auto& news : battle.boss.news) {
            if (news.text) told.push_back(*news.text);
        }
    }
    EXPECT_EQ(battle.boss.round(), 6);
    std::ranges::sort(told);
    EXPECT_EQ(std::ranges::adjacent_find(told), told.end());
}

TEST_F(BattleTest, TheFieldFillsUpWithoutHarm) {
    battle.setup.clock = 10;
    place_team(battle, OWN_SIDE, team(0.1));
    battle.prepare();
    battle.waves.add(battle.field,
                     {{.unit = 30001, .count = 500, .layout = "crowd"},
                      {.unit = 30006, .count = 500, .layout = "crowd"},
                      {.unit = 30002, .count = 500, .layout = "crowd"},
                      {.unit = 424242}},
                     100);
    battle.start();
    battle.field.sides[OWN_SIDE].keeps = true;
    run(40);
    EXPECT_EQ(battle.field.alive, BatRule::kFighters);
    EXPECT_EQ(battle.result(), BattleResult::win);  // it has held out
}

TEST_F(BattleTest, NonsenseInTheTablesMakesAWeakUnitAtWorst) {
    const LogCapture log;
    table_of<BatSkillCsv>().load_text(
        "SkillID,When,Aim,Shape,Count,Hits,Effects\n"
        "101010,attack,what,ever,-5,-1,\"501,nan,4,11|what|320,77777,5,0|994,88888,5,0\"\n"
        "101011,active,crowd,circle,9999999,1,\"999,1,1,1\"\n");
    table_of<JXUnitDT>().load_text(
        "UnitID,UnitKind,ComAttack,Skill1,HPBase,AttBase,AttSpeed,AttDisBase,UnitSpeed\n"
        "30001,3,101010,101011,-5,-9,-3,-100,-2\n10101,1,101010,101011,,x,1e30,1000000,0.0001\n");
    place_team(battle, OWN_SIDE, team());
    battle.prepare();
    battle.waves.add(battle.field, {{.time = -3, .unit = 30001, .count = 30, .strength = -1, .speed = -1}}, 1);
    battle.start();
    run(20);
    for (const Fighter& fighter : battle.field.fighters) {
        EXPECT_TRUE(std::isfinite(fighter.at.x) && std::isfinite(fighter.at.y) && std::isfinite(fighter.hp));
    }
    load_all_tables();
}

}  // namespace
