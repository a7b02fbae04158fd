#include "player/level_skip.h"

#include <gtest/gtest.h>

#include "tables/battle_copy.h"
#include "tables/load_steps.h"
#include "tests/content.h"

TEST(LevelSkip, LeadsToTheStageBeforeTheNextTenth) {
    use_game_content();
    renew_session();
    load_all_tables();
    constexpr int32_t kDay = 1;
    const double enough = 10 * get_bat_main_data(110)->get_prop_coef(110, 0).mCfgDif * 100;
    struct {
        int32_t passed;
        double power;
        int32_t to;
    } const cases[] = {{98, 1e30, 0},  // stage 99 is too early,
                       {99, 1e30, 0},  // and a tenth stage is always fought
                       {100, enough, 109},
                       {100, enough * 0.999, 0},
                       {108, enough, 109}};
    for (const auto& [passed, power, to] : cases) {
        const LevelSkip skip = check_level_skip(passed, power, kDay);
        EXPECT_EQ(skip.mNextLv, passed + 1);
        EXPECT_EQ(skip.mbJump, to > 0) << passed;
        EXPECT_EQ(skip.mJumpLv, to) << passed;
    }
    EXPECT_EQ(check_level_skip(100'000, 1, kDay).mAddDif, 0);  // far beyond the world's level, which grows evenly
}
