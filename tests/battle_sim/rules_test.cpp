// The rules of a fight, each with a few plain units.

#include <gtest/gtest.h>

#include "base/owner.h"
#include "battle_sim/arena.h"
#include "tables/battle_skill.h"

namespace {

enum Unit : int32_t { CASTLE = 1, HERO, DUMMY, GRUNT, BAT, MOLE, BOSS, TOWER };
constexpr int32_t SKILL = 50;

struct Rules : testing::Test {
    Rules() {
        table_of<JXUnitDT>().load_text(
            "UnitID,UnitKind,UnitRace,UnitMove,UnitAD,UnitBoss,HPBase,AttBase,AttDisBase,AttSpeed,UnitSpeed,Revive,"
            "Skill1\n"
            "1,6,0,0,1,0,10000,0,40,1,0,0,0\n"
            "2,1,2,1,2,0,1000,100,600,1,0,0,50\n"
            "3,3,0,1,1,0,1000,100,40,0.001,0,0,0\n"
            "4,3,0,1,1,0,1000,100,40,1,9.6,2,0\n"
            "5,3,0,2,1,0,1000,100,40,1,9.6,0,0\n"
            "6,3,0,3,1,0,1000,100,40,1,9.6,0,0\n"
            "7,3,0,1,1,1,1000,100,40,1,0,0,0\n"
            "8,8,0,0,2,0,1000,100,600,1,0,0,50\n");
        table_of<JXStatuCsv>().load_text(
            "StatusID,StatusProfit,StatusKind,StatusLv,StatusTime,StatusSup,StatusTn,StatusTI,StaAttr,"
            "StatusSkillEnd,StatusAttsAS\n"
            "11,1,0,1,3,0,0,0,\"308,1,2,0|309,1,2,0\",0,0\n"
            "12,2,0,1,3,2,0,0,\"102,0.5,3,2\",0,0\n"
            "13,1,0,1,9,0,2,1,\"504,1,4,11\",0,0\n"
            "14,1,7,1,3,0,0,0,\"104,-1,2,0\",50,50\n"
            "15,1,7,2,3,0,0,0,\"104,-2,2,0\",0,0\n"
            "16,1,0,1,3,0,0,0,\"307,1,2,0\",0,0\n"
            "17,1,0,1,3,0,0,0,\"305,1,2,0\",0,0\n"
            "18,1,0,1,9,0,0,0,\"326,1,2,0\",0,0\n");
    }
    ~Rules() override { renew_session(); }

    /// The one skill that there is, which heroes and towers have.
    static void skill(const std::string& when_aim_shape, const std::string& effects, const std::string& own = {}) {
        table_of<BatSkillCsv>().load_text("SkillID,When,Aim,Shape,Size,Push,Effects,OwnEffects\n50," + when_aim_shape +
                                          ",100,0,\"" + effects + "\",\"" + own + "\"\n");
    }

    /// One who strikes only when it is told to.
    static constexpr auto kNoAttacks = "309,1,2,0";
};

TEST_F(Rules, EveryAttributeOfDamageCounts) {
    struct Case {
        int32_t kind;
        std::string attacker, victim;
        double damage;  // of 100, on average
        bool players = false;
        double attackers_life = 1, victims_life = 1;
    };
    const Case cases[] = {
        {501, "", "", 100},
        {501, "", "104,100,2,0", 50},
        {501, "105,50,2,0", "104,150,2,0", 50},
        {504, "", "104,100,2,0", 100},
        {501, "201,0.5,2,0|203,9,2,0|205,9,2,0", "202,0.2,2,0", 120},
        {502, "203,0.5,2,0", "204,0.2,2,0|202,0.5,2,0", 120},
        {503, "205,0.5,2,0", "206,0.2,2,0", 120},
        {502, "216,1,2,0", "217,0.3,2,0", 140},
        {502, "", "217,5,2,0", 25},
        {502, "108,50,2,0", "", 125},
        {502, "108,50,2,0|207,1,2,0", "109,300,2,0|208,0.5,2,0", 120},
        {501, "106,100,2,0", "107,400,2,0", 70},
        {502, "", "107,400,2,0", 100},
        {502, "209,1,2,0|210,2,2,0", "", 100},
        {502, "209,1,2,0|210,2,2,0", "", 200, false, 1, 0.25},
        {502, "209,1,2,0|210,2,2,0", "", 300, false, 0.25, 1},
        {502, "220,1,2,0", "221,0.25,2,0", 100},
        {502, "220,1,2,0", "221,0.25,2,0", 150 * BatRule::kPlayers, true},
        {501, "", "313,1,2,0", 0},
        {502, "", "314,1,2,0", 0},
        {503, "", "315,1,2,0", 0},
        {504, "", "313,1,2,0|314,1,2,0|315,1,2,0", 100},
        {504, "", "312,1,2,0", 0},
    };
    for (const Case& one : cases) {
        Arena arena;
        arena.setup.players = one.players;
        Fighter& by = arena.put(OWN_SIDE, DUMMY, {500, 700}, one.attacker);
        Fighter& to = arena.put(FOE_SIDE, DUMMY, {500, 900}, "101,1e9,1,0|" + one.victim);
        arena.begin(true);
        by.hp *= one.attackers_life;
        const double before = to.hp *= one.victims_life;
        for (int i = 0; i < 2000; ++i) deal(arena.field, by, to, {one.kind, 1, MTHD_MUL_REP, DTF_myAttNow}, 1);
        EXPECT_NEAR((before - to.hp) / 2000, one.damage, 3) << one.kind << " " << one.attacker << " " << one.victim;
    }
}

TEST_F(Rules, HeroesOfTheFavouredRaceHitHarder) {
    const auto damage = [](FavouredRace favoured, uint8_t side) {
        Arena arena;
        arena.setup.favoured = favoured;
        arena.put(side, HERO, {500, 700});
        const Fighter& to = arena.put(other_side(side), DUMMY, {500, 900}, "101,1e6,1,0");
        arena.begin(false);
        arena.run(5);
        return wounds(to);
    };
    EXPECT_NEAR(damage({2, 30}, OWN_SIDE), 1.3 * damage({}, OWN_SIDE), 1e-6);
    EXPECT_EQ(damage({3, 30}, OWN_SIDE), damage({}, OWN_SIDE));
    EXPECT_EQ(damage({2, 30}, FOE_SIDE), damage({}, FOE_SIDE));
}

TEST_F(Rules, LifeComesBackAndShieldsGoFirst) {
    Arena arena;
    Fighter& by = arena.put(OWN_SIDE, DUMMY, {500, 700}, "215,0.5,2,0|218,0.5,2,0|219,0.5,2,0");
    Fighter& to = arena.put(FOE_SIDE, DUMMY, {500, 900}, "212,0.2,2,0");
    arena.field.loadout(to).set(PROP_AutoLife, 3);
    arena.field.loadout(to).set(PROP_LifePer, 0.5);
    arena.begin(true);
    by.hp = 500;
    deal(arena.field, by, to, {PROP_ComDmg, 100, MTHD_REPLACE}, 1);
    EXPECT_NEAR(by.hp, 500 + wounds(to) * (0.5 * 2 - 0.2), 1e-6);  // drained, doubled; less the thorns
    arena.run(2.9);
    EXPECT_GT(wounds(to), 90);
    arena.run(1.2);
    EXPECT_EQ(wounds(to), 0);

    shield(arena.field, to, to, 60, 30);
    shield(arena.field, to, to, 60, 30);
    EXPECT_EQ(hurt(arena.field, nullptr, to, 100), 0);
    arena.run(1.1);
    EXPECT_EQ(hurt(arena.field, nullptr, to, 100), 100);
}

TEST_F(Rules, AimsChooseTheirTargets) {
    const std::pair<const char*, int> cases[] = {{"near", 0}, {"front", 1},  {"far", 2},
                                                 {"weak", 3}, {"strong", 4}, {"crowd", 5}};
    for (const auto& [aim, expected] : cases) {
        skill(std::string("active,") + aim + ",one", "504,10,1,0");
        Arena arena;
        Fighter& hero = arena.put(OWN_SIDE, HERO, {500, 900});
        const Fighter* foes[] = {&arena.put(FOE_SIDE, DUMMY, {500, 1000}),
                                 &arena.put(FOE_SIDE, DUMMY, {200, 700}),
                                 &arena.put(FOE_SIDE, DUMMY, {500, 1480}),
                                 &arena.put(FOE_SIDE, DUMMY, {100, 1000}, "101,500,1,0"),
                                 &arena.put(FOE_SIDE, DUMMY, {250, 1250}, "101,5000,1,0"),
                                 &arena.put(FOE_SIDE, DUMMY, {850, 1000}),
                                 &arena.put(FOE_SIDE, DUMMY, {850, 1110}),
                                 &arena.put(FOE_SIDE, DUMMY, {850, 890}),
                                 &arena.put(FOE_SIDE, DUMMY, {520, 840}, "311,1,2,0|101,100,1,0"),  // unseen
                                 &arena.put(FOE_SIDE, DUMMY, {500, 1700}, "101,9000,1,0")};         // too far
        arena.begin(true);
        ASSERT_TRUE(arena.use(hero, SKILL));
        arena.run(1);
        for (int i = 0; i < std::ssize(foes); ++i) EXPECT_EQ(wounds(*foes[i]) > 0, i == expected) << aim << i;
    }
}

TEST_F(Rules, AreasReachTheWallButNotWhoStandsOnIt) {
    for (const std::string shape : {"one", "circle", "line", "all"}) {
        skill("active,near," + shape, "504,10,1,0|320,11,5,0");
        Arena arena;
        const Fighter& castle = arena.put(OWN_SIDE, CASTLE, {});
        Fighter& guard = arena.put(OWN_SIDE, HERO, {});
        arena.put_on_wall(guard.id, 1, {500, 560});
        Fighter& foe = arena.put(FOE_SIDE, HERO, {500, 800});
        arena.begin(true);
        ASSERT_TRUE(arena.use(foe, SKILL));
        arena.run(1);
        EXPECT_NEAR(wounds(castle), 10, 1) << shape;
        EXPECT_EQ(guard.status_count, 0) << shape;
    }
}

TEST_F(Rules, ASkillWhoseTargetFellFindsAnother) {
    for (const std::string shape : {"one", "circle", "line"}) {
        for (const BattlePoint place : {BattlePoint{300, 900}, BattlePoint{850, 1000}}) {  // beside it, and far away
            skill("active,near," + shape, "504,5000,1,0|510,0.5,4,12");
            Arena arena;
            Fighter& hero = arena.put(OWN_SIDE, HERO, {500, 700});
            Fighter &first = arena.put(FOE_SIDE, DUMMY, {500, 900}), &second = arena.put(FOE_SIDE, DUMMY, place);
            arena.begin(true);
            hero.hp = 100;
            arena.use(hero, SKILL);
            hurt(arena.field, nullptr, first, 1e9);
            arena.run(1);
            EXPECT_FALSE(second.fights()) << shape << place.x;
            EXPECT_EQ(hero.hp, 600);  // and a blow that kills still drains
        }
    }
}

TEST_F(Rules, TriggersFireAtTheirMoments) {
    // A hero kills one grunt and then falls to the blows of the other, one a second: its wounds call others.
    const std::tuple<const char*, int, int> cases[] = {{"start", 1, 1},  {"hit", 8, 12}, {"hurt", 7, 9},
                                                       {"kill", 1, 1},   {"low", 1, 1},  {"death", 1, 1},
                                                       {"passive", 0, 0}};
    for (const auto& [when, least, most] : cases) {
        skill(std::string(when) + ",self,one", "", "994,3,1,0,0,1,99");
        Arena arena;
        arena.put(OWN_SIDE, HERO, {500, 700}, "101,850,1,0|102,100,1,0|223,1,2,0").flag(BOF_BX_LCK, true);
        arena.put(FOE_SIDE, DUMMY, {500, 760}, "101,10,1,0");
        Fighter& grunt = arena.put(FOE_SIDE, GRUNT, {440, 760}, "101,1e6,1,0");
        arena.begin(false);
        for (int i = 0; i < 400; ++i) {
            arena.step();
            for (Fighter& called : arena.field.fighters) called.flag(BOF_NO_FND, called.has(BOF_CALL));
        }
        EXPECT_GT(wounds(grunt), 0);
        EXPECT_GE(arena.count(DUMMY), least) << when;
        EXPECT_LE(arena.count(DUMMY), most) << when;
    }
}

TEST_F(Rules, ACastleKeepsEveryCardThatItIsGivenOnce) {
    std::string cards = "SkillID,When,Effects\n";
    for (int card = 100; card < 140; ++card) cards += std::to_string(card) + ",passive,\"101,1,2,0\"\n";
    table_of<BatSkillCsv>().load_text(cards);
    Arena arena;
    Fighter& castle = arena.put(OWN_SIDE, CASTLE, {});
    for (int given = 0; given < 80; ++given) arena.use(castle, 100 + given % 40);  // at set-up, and again at the start
    arena.begin(true);
    EXPECT_EQ(castle.max_hp(), 10040);
}

TEST_F(Rules, SkillsThatAnswerThemselvesDontGoRoundInCircles) {
    skill("hurt,self,one", "", "504,1,1,0|510,9,1,0");
    Arena arena;
    Fighter& hero = arena.put(OWN_SIDE, HERO, {500, 700});
    arena.begin(true);
    hurt(arena.field, nullptr, hero, 1);
    arena.run(5);
    EXPECT_TRUE(hero.fights());
}

TEST_F(Rules, CalledUnitsAreWhatTheirMasterMakesThem) {
    skill("active,self,one", "994,3,1,0,0,2,3");
    Arena arena;
    Fighter& hero = arena.put(OWN_SIDE, HERO, {500, 700}, "102,200,1,0|222,1,2,0|223,0.5,2,0|115,2,2,0");
    arena.begin(true);
    arena.use(hero, SKILL);
    arena.run(5);
    EXPECT_EQ(arena.count(DUMMY), 3);
    EXPECT_EQ(arena.field.fighters[1].max_hp(), 3000);
    EXPECT_EQ(right_value(arena.field, {.mDTfrm = DTF_countCalls, .mArgA = DUMMY}, hero, hero), 3);
    arena.run(0.5);
    EXPECT_EQ(arena.count(DUMMY), 0);
}

TEST_F(Rules, EnergyComesFromTimeBlowsWoundsAndKills) {
    skill("active,near,one", "");
    const std::pair<const char*, double> cases[] = {{"103,70,2,0", 70},
                                                    {"110,10,2,0", 30},
                                                    {"111,10,2,0", 30},
                                                    {"111,10,2,0|226,1,2,0", 60},
                                                    {"113,10,2,0", 10},
                                                    {"114,10,2,0", 10},
                                                    {"114,10,2,0|213,1,2,0", 20},
                                                    {"111,10,2,0|116,3,1,0", 90},
                                                    {"103,1000,2,0|112,40,2,0", 40},
                                                    {"103,90,2,0|303,90,1,0", 0},
                                                    {"103,1000,2,0|310,1,2,0", 1000}};
    for (const auto& [attributes, energy] : cases) {
        Arena arena;
        Fighter& hero = arena.put(OWN_SIDE, HERO, {500, 700}, attributes);
        Fighter& victim = arena.put(FOE_SIDE, DUMMY, {500, 1200});
        arena.put(FOE_SIDE, DUMMY, {500, 900}, "101,1e6,1,0");
        arena.begin(false);
        hurt(arena.field, nullptr, hero, 1);
        hurt(arena.field, &hero, victim, 1e9);
        arena.run(2.97);
        EXPECT_EQ(hero.energy, energy) << attributes;
    }
}

TEST_F(Rules, OnlyHeroesWaitForTheHandAndNobodyHealsTheHealthy) {
    skill("active,friend,one", "510,100,1,0");
    Arena arena;
    arena.auto_skills = false;
    Fighter& castle = arena.put(OWN_SIDE, CASTLE, {});
    Fighter &hero = arena.put(OWN_SIDE, HERO, {}, "103,1000,2,0"),
            &tower = arena.put(OWN_SIDE, TOWER, {}, "103,1000,2,0");
    arena.put_on_wall(hero.id, 1, {300, 560});
    arena.put_on_wall(tower.id, 10, {600, 560});
    arena.begin(false);
    arena.run(1);
    EXPECT_EQ(tower.energy, 1000);
    castle.hp /= 2;
    arena.run(1);
    EXPECT_EQ(tower.energy, 0);
    EXPECT_EQ(hero.energy, 1000);
    EXPECT_TRUE(arena.release(hero.id));
}

TEST_F(Rules, StatusesLastAsTheirGiverAndBearerLetThem) {
    struct Case {
        int32_t status, unit;
        std::string giver, bearer;
        double seconds;
    };
    const Case cases[] = {
        {11, DUMMY, "", "", 3},
        {11, BOSS, "", "", 1},
        {11, DUMMY, "", "225,0.5,2,0", 1.5},
        {12, DUMMY, "224,1,2,0", "", 6},
        {11, DUMMY, "", "316,1,2,0", 0},
        {15, DUMMY, "", "316,1,2,0", 3},
        {15, DUMMY, "", "323,1,2,0", 0},
        {12, DUMMY, "", "322,1,2,0", 0},
        {11, DUMMY, "", "321,11,5,0|321,15,5,0", 0},
        {13, DUMMY, "", "", 2},
        {11, DUMMY, "", "321,11,5,0|321,11,6,0", 3},
    };
    for (const Case& one : cases) {
        Arena arena;
        Fighter &by = arena.put(OWN_SIDE, DUMMY, {500, 700}, one.giver),
                &to = arena.put(FOE_SIDE, one.unit, {500, 900}, one.bearer);
        arena.begin(true);
        arena.give(by, to, one.status);
        int steps = 0;
        for (; to.status_count > 0 && steps < 999; ++steps) arena.step();
        EXPECT_EQ(steps, steps_of(one.seconds)) << one.status << " " << one.giver << " " << one.bearer;
    }
}

TEST_F(Rules, StatusesStackReplaceEachOtherAndLeaveSkillsBehind) {
    skill("active,near,one", "504,1,4,11");
    Arena arena;
    Fighter &by = arena.put(OWN_SIDE, DUMMY, {500, 700}, "102,10,1,0"), &to = arena.put(FOE_SIDE, DUMMY, {500, 900});
    arena.begin(true);
    for (const int32_t level : {1, 2, 3}) give_status(arena.field, by, to, arena.field.book.status(12, level), 1);
    EXPECT_EQ(to.now[PROP_Attack], 200);  // two copies, whoever gave them
    arena.give(by, to, 12, 0.1f);
    EXPECT_EQ(to.now[PROP_Attack], 200);
    lift_statuses(arena.field, to, STATUS_BUFF);

    arena.give(by, to, 14);
    arena.run(4);
    EXPECT_NEAR(wounds(to), 10, 1);  // it ended: the giver's skill
    arena.give(by, to, 14);
    arena.give(by, to, 15);
    arena.give(by, to, 14);
    EXPECT_EQ(to.now[PROP_Armor], -2);  // of one class the highest
    arena.run(1);
    EXPECT_NEAR(wounds(to), 110, 6);  // it was cut short: the bearer's own
}

TEST_F(Rules, MindsCanBeTurned) {
    Arena arena;
    Fighter& castle = arena.put(OWN_SIDE, CASTLE, {});
    Fighter& hero = arena.put(OWN_SIDE, HERO, {}, kNoAttacks);
    arena.put_on_wall(hero.id, 1, {500, 560});
    Fighter& soldier = arena.put(OWN_SIDE, DUMMY, {200, 800}, kNoAttacks);
    Fighter &taunted = arena.put(FOE_SIDE, GRUNT, {200, 870}), &charmed = arena.put(FOE_SIDE, GRUNT, {500, 1000});
    Fighter &turned = arena.put(FOE_SIDE, GRUNT, {900, 1500}), &friend_ = arena.put(FOE_SIDE, DUMMY, {900, 1570});
    arena.begin(false);
    arena.give(hero, taunted, 18);
    arena.give(soldier, charmed, 17);
    arena.give(hero, turned, 16);
    arena.run(2.9);
    EXPECT_GT(wounds(castle), 0);
    EXPECT_LT(distance_between(charmed.at, soldier.at), 100);
    EXPECT_LE(wounds(soldier), 105);
    EXPECT_GT(wounds(friend_), 150);
    arena.run(0.5);
    const double left = friend_.hp;
    arena.run(3);
    EXPECT_EQ(friend_.hp, left);
}

TEST_F(Rules, WalkersGoRoundWhatOthersCross) {
    for (const int32_t unit : {GRUNT, BAT, MOLE}) {
        Arena arena;
        arena.setup.delay = 1;
        for (int column = 0; column < 25; ++column) arena.field.ground.set(column, 30, BattleGround::kBlocked);
        const Fighter& castle = arena.put(OWN_SIDE, CASTLE, {});
        arena.put(OWN_SIDE, TOWER, {500, 540}).flag(BOF_GOD, true);
        const Fighter& foe = arena.put(FOE_SIDE, unit, {300, 1100}, "101,1e6,1,0");
        arena.begin(false);
        arena.run(0.9);
        EXPECT_EQ(foe.at.y, 1100);  // not before the fight begins
        arena.run(2.3);
        EXPECT_EQ(wounds(foe) > 0, unit != MOLE) << unit;
        arena.run(9);
        EXPECT_EQ(foe.at.x > 700, unit == GRUNT) << unit;
        EXPECT_GT(wounds(castle), 0) << unit;
        EXPECT_GT(wounds(foe), 0) << unit;
    }
}

TEST_F(Rules, HeroesStrengthenTheirWallAndBonusesCountThem) {
    Arena arena;
    arena.set_bonus(OWN_SIDE, {"102,10,3,82"});  // for each hero of race 2
    Fighter& castle = *arena.field.find(arena.make(OWN_SIDE, CASTLE));
    arena.field.loadout(castle).set(PROP_CrrHP, 2500);
    arena.settle(castle.id);
    Fighter& first = arena.put(OWN_SIDE, HERO, {}, "214,0.1,2,0|217,0.2,2,0|102,100,2,0|102,0.5,3,2|102,0.5,3,3");
    arena.put_on_wall(first.id, 1, {300, 560});
    arena.put_on_wall(arena.put(OWN_SIDE, HERO, {}).id, 2, {500, 560});
    arena.begin(true);
    arena.refresh(castle.id);
    EXPECT_EQ(first.now[PROP_Attack], (100 + 100) * 1.5 + 50 + 20);
    EXPECT_DOUBLE_EQ(castle.max_hp(), 10000 + 600 + 500);
    EXPECT_DOUBLE_EQ(castle.health(), 0.25);
    EXPECT_EQ(castle.now[PROP_DmgRedu], 0.2);
}

TEST_F(Rules, BattlesEndAsTheyAreMeantTo) {
    struct Case {
        BattleSetup setup;
        std::vector<int32_t> enemies;
        int32_t falls;
        BattleResult result;
        double seconds;
    };
    const Case cases[] = {
        {{}, {DUMMY}, DUMMY, BattleResult::win, 1},
        {{}, {DUMMY}, 0, BattleResult::win, 5},  // held out
        {{}, {DUMMY}, CASTLE, BattleResult::lose, 1},
        {{.challenge = true}, {DUMMY}, CASTLE, BattleResult::over, 1},
        {{.ends = BATEND_TIME}, {DUMMY}, DUMMY, BattleResult::over, 5},
        {{.ends = BATEND_BOSS}, {DUMMY, BOSS}, BOSS, BattleResult::win, 1},
        {{.ends = BATEND_BOSS}, {DUMMY, BOSS}, DUMMY, BattleResult::lose, 5},
        {{}, {DUMMY, CASTLE}, DUMMY, BattleResult::lose, 5},  // the enemy's castle still stands
        {{.kind = BAT_KND_AUTO}, {}, 0, BattleResult::none, 8},
        {{}, {}, 0, BattleResult::left, 0},  // its waves couldn't be read
        {{.players = true}, {}, 0, BattleResult::win, 0},
    };
    for (const Case& one : cases) {
        Arena arena;
        arena.setup = one.setup;
        arena.setup.clock = 5;
        arena.put(OWN_SIDE, CASTLE, {});
        arena.prepare();
        for (const int32_t unit : one.enemies) arena.waves.add(arena.field, {{.unit = unit}}, 1);
        arena.start();
        arena.run(1);
        for (Fighter& fighter : arena.field.fighters) {
            if (fighter.fights() && arena.field.plan(fighter).unit == one.falls)
                hurt(arena.field, nullptr, fighter, 1e9);
        }
        arena.run(7);
        EXPECT_EQ(arena.result(), one.result) << &one - cases;
        EXPECT_NEAR(arena.seconds(), one.seconds, 0.1) << &one - cases;
    }
}

TEST_F(Rules, WhereNobodyIsLeftToStormTheHealthierCastleHasHeldOut) {
    for (const uint8_t side : {OWN_SIDE, FOE_SIDE}) {
        Arena arena;
        arena.setup = {.players = true};
        Fighter* castles[] = {&arena.put(OWN_SIDE, CASTLE, {}), &arena.put(FOE_SIDE, CASTLE, {})};
        arena.prepare();
        arena.start();
        hurt(arena.field, nullptr, *castles[side], 100);
        arena.run(1);
        EXPECT_EQ(arena.result(), side == OWN_SIDE ? BattleResult::lose : BattleResult::win);
    }
}

TEST_F(Rules, WhoFellInOneBattleStandsInTheNext) {
    Arena arena;
    Fighter& hero = arena.put(OWN_SIDE, HERO, {500, 700});
    arena.begin(true);
    hurt(arena.field, nullptr, hero, 1e9);
    arena.prepare();
    arena.begin(true);
    arena.run(5);
    EXPECT_TRUE(hero.fights());
}

}  // namespace
