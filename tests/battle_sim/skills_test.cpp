// The game's own skills, held against the figures in the words that players read.

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <set>

#include "battle_sim/arena.h"
#include "content.h"
#include "tables/battle_skill.h"
#include "tables/item_kinds.h"
#include "tables/load_steps.h"
#include "tables/skill.h"

namespace {

constexpr int32_t kSoldier = 4001;  // of a race that nobody counters
const std::string kTarget = "101,1e9,1,0|104,1e-6,1,0|304,0,1,0";

struct Skills : testing::Test {
    static void SetUpTestSuite() {
        use_game_content();
        load_all_tables();
    }
    static void TearDownTestSuite() { renew_session(); }
};

std::vector<double> figures_in(const std::string& text) {
    std::vector<double> figures;
    for (size_t at = 0; (at = text.find_first_of("0123456789", at)) != std::string::npos;) {
        size_t length = 0;
        figures.push_back(std::stoi(text.substr(at), &length));
        at += length;
    }
    return figures;
}

/// A hero uses a skill between a wounded friend and three enemies in a row; this is what came of it.
struct Trial : Arena {
    Fighter &hero, &friend_, &first, &second, &third;
    double attack = 0, held = 0;  // held: for how many seconds anybody bore a status or a shield
    int called = 0;
    BattleAttributes on_friend, on_foe, on_hero;  // while it worked
    double shielded = 0;

    Trial(int32_t unit, int32_t level, int32_t skill)
        : hero(put(OWN_SIDE, unit, {500, 600}, "", level)),
          friend_(put(OWN_SIDE, 2001, {200, 600}, kTarget + "|102,100,1,0|110,0,1,0")),
          first(put(FOE_SIDE, kSoldier, {500, 800}, kTarget)),
          second(put(FOE_SIDE, kSoldier, {500, 855}, kTarget)),
          third(put(FOE_SIDE, kSoldier, {500, 910}, kTarget)) {
        begin(true);
        for (const int32_t passive : {PROP_CriticalV, PROP_BloodAdd, PROP_TreatAdd}) hero.ready.set(passive, 0);
        hero.ready.set(PROP_MaxHP, 1e9);
        apply_statuses(field, hero);
        hero.hp = 0.9e9;
        friend_.hp = 0.5e9;
        attack = hero.now[PROP_Attack];
        EXPECT_TRUE(use(hero, skill));
        for (int i = 0; i < 15 * BatRule::kStepsPerSecond; ++i) {
            step();
            const int here = static_cast<int>(
                std::ranges::count_if(field.fighters.begin(), field.fighters.begin() + field.used,
                                      [](const Fighter& one) { return one.fights() && one.has(BOF_CALL); }));
            if (first.status_count + friend_.status_count + here == 0 && friend_.shield == 0) continue;
            held += BatRule::kStep;
            called = here;
            on_friend = friend_.now;
            on_foe = first.now;
            on_hero = hero.now;
            shielded = friend_.shield;
        }
    }

    // In percent of the hero's attack.
    double damage() const { return 100 * (wounds(first) + wounds(second) + wounds(third)) / attack; }
    double healing() const { return 100 * (friend_.hp - 0.5e9) / attack; }
};

/// What was measured, in the order in which the words name it.
using Measure = std::function<std::vector<double>(const Trial&)>;

double if_so(bool so, double figure) { return so ? figure : -1; }

const std::map<std::string, Measure> kActive = {
    {"strike", [](auto& t) { return std::vector{t.damage()}; }},
    {"pierce", [](auto& t) { return std::vector{t.damage() / 3}; }},
    {"blast", [](auto& t) { return std::vector{t.damage() / 3}; }},
    {"rain",
     [](auto& t) {
         return std::vector{t.damage() / 3 / 4, 4.};
     }},
    {"chain", [](auto& t) { return std::vector{if_so(wounds(t.third) > 0, t.damage() / 5)}; }},
    {"execute", [](auto& t) { return std::vector{t.damage()}; }},
    {"drain", [](auto& t) { return std::vector{200 * (t.hero.hp - 0.9e9) / t.attack}; }},
    {"burn",
     [](auto& t) {
         return std::vector{t.damage() / 3 / t.held, t.held};
     }},
    {"poison",
     [](auto& t) {
         return std::vector{t.damage() / 3 / t.held, t.held};
     }},
    {"knock", [](auto& t) { return std::vector{if_so(t.first.at.y > 900, t.damage() / 3)}; }},
    {"stun",
     [](auto& t) {
         return std::vector{t.damage(), if_so(t.on_foe[PROP_CanAttack] > 0, t.held)};
     }},
    {"freeze",
     [](auto& t) {
         return std::vector{if_so(t.on_foe[PROP_CanMove] > 0, t.held), t.damage() / 3};
     }},
    {"slow",
     [](auto& t) {
         return std::vector{t.damage() / 3, t.held};
     }},
    {"silence",
     [](auto& t) {
         return std::vector{t.damage() / 3, if_so(t.on_foe[PROP_CanSkill] > 0, t.held)};
     }},
    {"fear",
     [](auto& t) {
         return std::vector{if_so(t.on_foe[PROP_IsFear] > 0, t.held), t.damage() / 3};
     }},
    {"weaken",
     [](auto& t) {
         return std::vector{100 - t.on_foe[PROP_Armor] * 1e8, t.held};
     }},
    {"taunt",
     [](auto& t) {
         return std::vector{100 * t.on_hero[PROP_DmgRedu], if_so(t.on_foe[PROP_IsTaunted] > 0, t.held)};
     }},
    {"heal", [](auto& t) { return std::vector{if_so(t.hero.hp == 0.9e9, t.healing())}; }},
    {"mend", [](auto& t) { return std::vector{if_so(t.hero.hp > 0.9e9, t.healing())}; }},
    {"cleanse", [](auto& t) { return std::vector{t.healing()}; }},
    {"shield",
     [](auto& t) {
         return std::vector{100 * t.shielded / t.attack, t.held};
     }},
    {"ward",
     [](auto& t) {
         return std::vector{100 * t.on_friend[PROP_DmgRedu], t.held};
     }},
    {"rally",
     [](auto& t) {
         return std::vector{t.on_friend[PROP_Attack] - 100, t.held};
     }},
    {"haste",
     [](auto& t) {
         return std::vector{100 * t.on_friend[PROP_AtkFast], t.held};
     }},
    {"spark", [](auto& t) { return std::vector{t.friend_.energy}; }},
    {"call",
     [](auto& t) {
         return std::vector{1. * t.called, t.held};
     }},
};

/// What a skill that always works raises, and how much of it one point of its figure is; 0: a percent of what was
/// there.
const std::map<std::string, std::pair<int32_t, double>> kPassive = {
    {"attack", {PROP_Attack, 0}},     {"life", {PROP_MaxHP, 0}},          {"armor", {PROP_Armor, 0}},
    {"crit", {PROP_CriticalV, 1}},    {"dodge", {PROP_DogV, 10}},         {"haste_self", {PROP_AtkFast, 0.01}},
    {"leech", {PROP_BloodAdd, 0.01}}, {"thorn", {PROP_ReboundAdd, 0.01}}, {"healing", {PROP_TreatAdd, 0.01}},
    {"energy", {PROP_ResMPAtt, 1}},
};

std::vector<double> measure(int32_t unit, int32_t level, int32_t skill, SkillSet set) {
    const std::string& kind = table_of<BatSkillCsv>().find(skill)->mLook;
    if (kActive.contains(kind)) return kActive.at(kind)(Trial(unit, level, skill));
    Arena arena;
    arena.field.book.use(set);
    const Fighter& hero = arena.put(OWN_SIDE, unit, {}, "", level);
    const auto [property, point] = kPassive.at(kind);
    const double without = arena.field.loadout(hero).grown[property];
    return {(hero.now[property] - without) / (point > 0 ? point : without / 100)};
}

TEST_F(Skills, OfAllHeroesDoWhatTheirWordsSay) {
    for (const JXUnitDT* hero : get_unit_kind_data(OBJT_HERO)) {
        for (size_t slot = 0; slot < 4; ++slot) {
            const bool duel = slot == 3;  // one more against players
            const int32_t skill = duel ? hero->get_pvp_skl_id1() : hero->mSkill[slot];
            const int32_t level = hero->mUnitID % 2 ? 40 : 300;
            const std::string words = get_skill_cfg_data(skill, level)->get_skill_desc();
            const std::vector<double> said = figures_in(words);
            const auto done = measure(hero->mUnitID, level, skill, duel ? SkillSet::players : SkillSet::field);
            ASSERT_EQ(done.size(), said.size()) << words;
            for (size_t i = 0; i < said.size(); ++i) EXPECT_NEAR(done[i], said[i], 0.06 * said[i]) << skill << words;
        }
    }
}

TEST_F(Skills, HaveANumberToShowWhereTheyHurtHealOrShield) {
    const std::set<std::string> countless{"weaken", "taunt", "ward", "rally", "haste", "spark", "call"};
    Arena arena;
    for (const JXUnitDT* hero : get_unit_kind_data(OBJT_HERO)) {
        const int32_t skill = hero->mSkill[0];
        const std::string& kind = table_of<BatSkillCsv>().find(skill)->mLook;
        const SkillPlan& plan = arena.field.book.skill_plan(arena.field.book.skill(skill, 300));
        EXPECT_EQ(plan.counts, !countless.contains(kind)) << skill << kind;
    }
}

TEST_F(Skills, OfATrinketComeWithItsFirstStarAndGrowWithTheOthers) {
    constexpr int32_t kRing = 580060;
    const auto attack_with = [](int32_t star) {
        Arena arena;
        Fighter& hero = *arena.field.find(arena.make(OWN_SIDE, 10101));
        arena.field.loadout(hero).equipment = {{EP_JEWELTY, kRing + star}};
        arena.settle(hero.id);
        return 100 * hero.now[PROP_Attack] / arena.field.loadout(hero).grown[PROP_Attack] - 100;
    };
    EXPECT_NEAR(attack_with(0), 0, 0.01);
    for (const int32_t star : {1, 5}) {
        const SkillCsv& level = *get_skill_cfg_data(kRing, star);
        EXPECT_NEAR(attack_with(star), figures_in(level.get_skill_desc()).at(0), 0.01) << star;
    }
}

TEST_F(Skills, EachJobDoesWhatItsAttackSaysAndASecondHeroAddsNothingToThat) {
    using Percent = double (*)(const Fighter& foe, const Fighter& friend_);
    const std::pair<int32_t, Percent> jobs[] = {
        {10101, [](auto& foe, auto&) { return -100 * foe.now[PROP_DmgAdd]; }},
        {10102, [](auto& foe, auto&) { return -100 * foe.now[PROP_DmgRedu]; }},
        {10103, [](auto& foe, auto&) { return 100 - 100 * foe.now[PROP_Armor] / foe.ready[PROP_Armor]; }},
        {10104, [](auto&, auto& friend_) { return 100 * friend_.now[PROP_ResMPAdd]; }},
    };
    for (const auto& [unit, percent] : jobs) {
        Arena arena;
        arena.put(OWN_SIDE, unit, {450, 600});
        arena.put(OWN_SIDE, unit, {550, 600});
        const Fighter& friend_ = arena.put(OWN_SIDE, kSoldier, {100, 540}, kTarget);
        const Fighter& foe = arena.put(FOE_SIDE, kSoldier, {500, 800}, kTarget);
        arena.begin(false);
        arena.run(3);
        const std::string words = get_skill_cfg_data(get_unit_data(unit)->mAtkSkl, 1)->get_skill_desc();
        EXPECT_NEAR(percent(foe, friend_), figures_in(words).at(1), 0.01) << words;
    }
}

TEST_F(Skills, SlowedAndStunnedEnemiesAreHeldUpUntilTheyAreCleansed) {
    Arena arena;
    Fighter& victim = arena.put(FOE_SIDE, 30001, {540, 1700});
    arena.begin(true);
    const auto way_in_a_second = [&](int32_t status) {
        if (status) arena.give(victim, victim, status);
        const float y = victim.at.y;
        arena.run(1);
        return y - victim.at.y;
    };
    const float usual = way_in_a_second(0);
    EXPECT_NEAR(way_in_a_second(1005), usual / 2, 0.1);
    EXPECT_EQ(way_in_a_second(1003), 0);
    lift_statuses(arena.field, victim, STATUS_DEBUFF);
    EXPECT_NEAR(way_in_a_second(0), usual, 0.1);
}

TEST_F(Skills, BossesHaveAllOfTheirsAndDragonsDoWhatTheyThreaten) {
    Arena arena;
    const Fighter& castle = arena.put(OWN_SIDE, 6001, {});
    arena.prepare();
    arena.boss.load("tables/boss/dragon1.csv", 1, 0);
    arena.boss.load_behaviour("tables/boss/dragon1_acts.csv");
    arena.begin(true);
    for (Fighter& dragon : arena.field.fighters) {
        if (!dragon.fights() || !dragon.has(BOF_BOSS)) continue;
        EXPECT_EQ(dragon.skills.size(), 1u);
        dragon.now.set(PROP_MoveSpeed, 0);  // however far away it is
    }
    for (const double seconds : {20, 25}) {
        const double before = castle.hp;
        arena.run(seconds);
        EXPECT_LT(castle.hp, before) << seconds;
    }
}

/// Who releases his skills by himself doesn't see when it is time.
TEST_F(Skills, OnlyThePlayerInterruptsTheBlowThatABossPrepares) {
    for (const bool by_hand : {false, true}) {
        Arena arena;
        const Fighter& castle = arena.put(OWN_SIDE, 6001, {});
        Fighter& hero = arena.put(OWN_SIDE, 10101, {540, 600}, "102,1e-6,1,0");
        arena.put_on_wall(hero.id, 1, hero.at);
        Fighter& boss = arena.put(FOE_SIDE, 31007, {540, 1000});
        arena.begin(true);
        EXPECT_TRUE(arena.use(boss, 310074));
        arena.run(1);
        EXPECT_TRUE(prepares_blow(arena.field, boss));
        EXPECT_EQ(boss.now[PROP_MoveSpeed], 0);
        hero.energy = hero.max_energy();
        EXPECT_TRUE(by_hand ? arena.release(hero.id) : cast_active(arena.field, hero));
        arena.run(2);
        EXPECT_FALSE(prepares_blow(arena.field, boss));
        EXPECT_EQ(castle.hp < castle.max_hp(), !by_hand);
    }
}

TEST_F(Skills, ALeadersAuraGrowsWithItsCommandAndGoesWithIt) {
    for (const SkillSet set : {SkillSet::field, SkillSet::players, SkillSet::tower}) {
        Arena arena;
        arena.field.book.use(set);
        const Fighter& soldier = arena.put(OWN_SIDE, kSoldier, {200, 700}, "101,100,1,0");
        arena.begin(false);
        arena.enter({.unit = 2001, .command = 3});
        arena.run(1);
        const double percent = figures_in(get_skill_cfg_data2(20012, 3)->get_skill_desc()).at(0);
        for (int i = 0; i < 150; ++i, arena.step()) ASSERT_NEAR(soldier.max_hp(), 100 + percent, 0.01);
        hurt(arena.field, nullptr, arena.field.fighters[1], 1e9);
        arena.run(2.5);
        EXPECT_EQ(soldier.max_hp(), 100);
    }
}

TEST_F(Skills, AnArtifactsOathHoldsInTowerDefenceAsLongAsItsWearerStands) {
    constexpr int32_t kOath = 610006;
    Arena arena;
    arena.field.tower = true;
    arena.field.book.use(SkillSet::tower);
    const Fighter& friend_ = arena.put(OWN_SIDE, 10101, {200, 700});
    arena.begin(true);
    const double without = friend_.now[PROP_Attack];
    const auto attack = [&] {
        arena.run(1);
        arena.refresh(friend_.id);  // he is raised
        return friend_.now[PROP_Attack] / without;
    };
    const auto place = [&] {
        const int32_t wearer = arena.make(OWN_SIDE, 10102);
        arena.use_trigger(wearer, kOath);
        arena.settle(wearer);
        return wearer;
    };
    const auto take_off = [&](int32_t wearer) {
        lift_statuses_of(arena.field, *arena.field.find(friend_.id), wearer);
        arena.remove(wearer);
    };
    const int32_t first = place();
    EXPECT_NEAR(attack(), 1.07, 1e-6);
    for (int i = 0; i < 2; ++i) {  // whoever is placed anew says it anew
        const int32_t second = place();
        EXPECT_NEAR(attack(), 1.14, 1e-6) << "each wearer counts";
        take_off(second);
        EXPECT_NEAR(attack(), 1.07, 1e-6) << "the first one still stands";
    }
    take_off(first);
    EXPECT_EQ(attack(), 1);
}

TEST_F(Skills, WhatIsForOneRaceLeavesTheOthersAlone) {
    Arena arena;
    arena.use(arena.put(OWN_SIDE, 6001, {}), 8'100'021);
    const Fighter& moon = arena.put(OWN_SIDE, 10106, {200, 700}, "102,100,1,0");
    const Fighter& sea = arena.put(OWN_SIDE, 10205, {400, 700}, "102,100,1,0");
    arena.begin(false);
    arena.run(1);
    EXPECT_EQ(std::pair(moon.now[PROP_Attack], sea.now[PROP_Attack]), std::pair(140.0, 100.0));
}

}  // namespace
