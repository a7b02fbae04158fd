#include "player/level_skip.h"

#include <gtest/gtest.h>

#include <cmath>

#include "tables/battle_copy.h"
#include "tables/constant.h"
#include "tables/load_steps.h"
#include "tests/content.h"

TEST(LevelSkip, LeadsToTheStageBeforeTheNextTenth) {
    use_game_content();
    renew_session();
    load_all_tables();
    constexpr int32_t kDay = 1;
    const auto difficulty = [](int32_t stage) { return get_bat_main_data(stage)->get_prop_coef(stage, 0).mCfgDif; };
    const double enough = 10 * difficulty(110) * get_const_value(1124) * 1.0001;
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
    // The world is at 150 on its first day: 50 stages beyond it count as 61.
    EXPECT_EQ(check_level_skip(149, 1, kDay).mAddDif, 0);
    EXPECT_EQ(check_level_skip(199, 1, kDay).mAddDif, std::floor(difficulty(211) - difficulty(200)));
}
