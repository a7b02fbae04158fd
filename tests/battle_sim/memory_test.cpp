#include <gtest/gtest.h>

#include <cstdlib>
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
    Battle battle;
    battle.field.watched = true;
    place_team(battle, OWN_SIDE, {.heroes = {{10101}, {10102}, {10103}, {10104}, {10305}, {10407}}});
    ASSERT_TRUE(prepare_stage(battle, 9, 60));
    battle.start();
    for (int i = 0; i < 200; ++i) battle.step();
    const int before = allocations;
    for (int i = 0; i < 1800 && battle.running(); ++i) {
        battle.step();
        battle.field.cues.clear();
    }
    EXPECT_EQ(allocations, before);
    renew_session();
}
