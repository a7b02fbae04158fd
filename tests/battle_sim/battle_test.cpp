#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <filesystem>

#include "base/log.h"
#include "battle/sim/match.h"
#include "content.h"
#include "tables/battle_copy.h"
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
            mix(fighter.id);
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
    int32_t enemy(int32_t unit, BattlePoint at) {
        const int32_t id = battle.make(FOE_SIDE, unit);
        battle.field.find(id)->at = at;
        battle.settle(id);
        return id;
    }
};

TEST_F(BattleTest, TheSameSetUpGivesTheSameBattleBitForBit) {
    const auto play = [](uint64_t seed) {
        Battle battle;
        battle.setup.seed = seed;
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
    EXPECT_EQ(play_stage(5, team(3), 60, 1).result, BattleResult::win);
    const BattleOutcome lost = play_stage(30, team(0.2), 60, 1);
    EXPECT_EQ(lost.result, BattleResult::lose);
    EXPECT_EQ(lost.castle, 0);
    EXPECT_FALSE(lost.records.empty());
    EXPECT_EQ(play_stage(-1, team(), 60, 1).result, BattleResult::none);
}

TEST_F(BattleTest, TheCampaignIsFair) {
    // `balance` measures it closely; this only notices when it has gone astray.
    const auto wins = [](double share) {
        int won = 0;
        for (int32_t stage = 1; stage <= 60; ++stage) {
            const double strength = get_bat_main_data(stage)->get_prop_coef(stage, 0).mCfgDif;
            BattleTeam whole = team(share * strength);
            add_company(whole, stage);
            won += play_stage(stage, whole, share * power_of_stage(stage), 1).result == BattleResult::win;
        }
        return won;
    };
    EXPECT_GE(wins(1.2), 45);
    EXPECT_LE(wins(0.8), 20);
    for (int32_t stage = 1; stage <= 10; ++stage) {
        const BattleTeam fresh{.heroes = {{10101, stage}, {10102, stage}, {10104, stage}}, .archers = 3};
        EXPECT_EQ(play_stage(stage, fresh, 30, 1).result, BattleResult::win) << stage;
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
    begin(2, 0.5);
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

TEST_F(BattleTest, StatusesHoldTheirBearerStackAndEnd) {
    begin(1);
    run(5);
    Fighter& victim = *battle.field.find(enemy(30004, {540, 1500}));
    Fighter& by = *battle.field.find(enemy(30001, {540, 1600}));
    const auto give = [&](int32_t status) {
        give_status(battle.field, by, victim, battle.field.book.status(status, 1), 1);
    };

    const double speed = victim.now[PROP_MoveSpeed], armour = victim.now[PROP_Armor];
    give(1005);  // slowed by half
    give(1005);
    EXPECT_DOUBLE_EQ(victim.now[PROP_MoveSpeed], speed / 2);
    give(1008);  // armour down by a fifth
    EXPECT_NEAR(victim.now[PROP_Armor], armour * 0.8, 1e-9);
    give(1003);  // stunned: it stays where it is
    const float y = victim.at.y;
    run(1);
    EXPECT_NEAR(victim.at.y, y, 5);
    lift_statuses(battle.field, victim, STATUS_DEBUFF);
    EXPECT_DOUBLE_EQ(victim.now[PROP_MoveSpeed], speed);
    EXPECT_EQ(victim.status_count, 0);

    const double health = victim.hp;
    give(1002);  // poison
    run(2.1);
    EXPECT_LT(victim.hp, health);
    run(8);
    EXPECT_EQ(victim.status_count, 0);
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
    write_file(folder / "deeds.csv", "Time,Trigger,Tip\n2,310011,watch out\n");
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
    EXPECT_EQ(told, "watch out 1 two 2 two ");
    EXPECT_EQ(battle.result(), BattleResult::win);
    EXPECT_GE(battle.boss.output(battle.field), 499);
    resource_files().remove_folder(folder);
    std::filesystem::remove_all(folder);
}

TEST_F(BattleTest, TheFieldFillsUpWithoutHarm) {
    battle.setup.clock = 30;
    place_team(battle, OWN_SIDE, team(0.1));
    battle.prepare();
    battle.waves.add(
        battle.field,
        {{.unit = 30001, .count = 500}, {.unit = 30006, .count = 500}, {.unit = 30002, .count = 500}, {.unit = 424242}},
        100);
    battle.field.sides[OWN_SIDE].keeps = true;
    battle.start();
    run(40);
    EXPECT_LE(battle.field.alive, BatRule::kFighters);
    EXPECT_EQ(battle.result(), BattleResult::lose);  // time was up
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
