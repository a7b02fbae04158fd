#include <gtest/gtest.h>

#include <cstdlib>
#include <functional>
#include <new>

#include "battle/sim/match.h"
#include "content.h"
#include "tables/load_steps.h"

namespace {

int allocations = 0;

}  // namespace

// Counts what the whole program asks for. Not inlined, else the compiler takes the pair for a mistake.
[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    ++allocations;
    return std::malloc(size);
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

TEST(BattleMemory, NoStepAsksForAny) {
    use_game_content();
    load_all_tables();
    const BattleTeam team = usual_team(120, {10101, 10105, 10103, 10104, 10305, 10407});
    const std::pair<const char*, std::function<void(Battle&)>> worlds[] = {
        {"stage",
         [&](Battle& battle) {
             place_team(battle, OWN_SIDE, team);
             prepare_stage(battle, 120, power_of(team));
             for (const TimedEntry& late : entries_of(team)) battle.enter(late.entry);
         }},
        {"duel",
         [&](Battle& battle) {
             battle.setup.players = true;
             battle.field.book.use(SkillSet::players);
             place_in_front(battle, OWN_SIDE, team);
             place_in_front(battle, FOE_SIDE, team);
             battle.prepare();
         }},
        {"boss",
         [&](Battle& battle) {
             place_team(battle, OWN_SIDE, team);
             prepare_boss(battle, "boss/dragon1");
         }},
        {"tower",
         [&](Battle& battle) {
             prepare_tower(battle, "td03");
             TowerPlayer player(battle, {.heroes = {{10101}, {10105}}, .buildings = {{8008}}, .leader = {2001}});
         }},
    };
    for (const auto& [name, prepare] : worlds) {
        Battle battle;
        battle.field.watched = true;
        prepare(battle);
        battle.start();
        ASSERT_TRUE(battle.running()) << name;
        const int before = allocations;
        for (int i = 0; i < 1800 && battle.running(); ++i) {
            battle.step();
            battle.field.cues.clear();
        }
        EXPECT_EQ(allocations, before) << name;
        EXPECT_GT(battle.field.serial, 12) << name;
    }
    renew_session();
}
