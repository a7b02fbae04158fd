#include "player/level_skip.h"

#include <algorithm>
#include <cmath>

#include "player/battle_bag.h"
#include "tables/battle_copy.h"
#include "tables/constant.h"

namespace {

constexpr int32_t kSkipFrom = 1123, kSkipPower = 1124, kWorldGrowth = 1125;  // constants

}  // namespace

double cal_main_level_diff(int32_t stage) {
    const MainBatCsv* row = get_bat_main_data(stage);
    return row ? row->get_prop_coef(stage, 0).mCfgDif : 1;
}

WorldDiff cal_main_world_diff(int32_t stage, int32_t server_day) {
    const double own = cal_main_level_diff(stage), world_level = get_battle_day_diff(server_day);
    WorldDiff difficulty{.mDifWorld = own};
    if (stage > world_level) {
        const double beyond = std::pow(stage - world_level, get_const_value(kWorldGrowth, 1));
        const double raised = std::min(std::ceil(world_level + beyond), 1e9);
        difficulty.mDifWorld = cal_main_level_diff(static_cast<int32_t>(raised));
        difficulty.mDifAdd = difficulty.mDifWorld - own;
    }
    if (difficulty.mDifWorld < 0.001) difficulty.mDifWorld = 1;
    return difficulty;
}

double cal_main_round_diff(int32_t stage, double world_difficulty, double power) {
    const MainBatCsv* row = get_bat_main_data(stage);
    return world_difficulty * (1 - (row ? row->get_prop_coef(stage, power).mSupp : 0));
}

bool check_this_main_level(int32_t stage, LevelSkip& skip) {
    skip.mCheckRDif = cal_main_world_diff(stage, skip.mDaySvr).mDifWorld;
    skip.mCheckPS = get_const_value(kSkipPower, 100);
    skip.mCompare = skip.mPlyPwr / (skip.mCheckRDif * 10);
    return skip.mCompare >= skip.mCheckPS;
}

LevelSkip check_level_skip(int32_t passed, double power, int32_t server_day) {
    LevelSkip skip{.mNextLv = passed + 1, .mPlyPwr = power, .mDaySvr = server_day};
    const WorldDiff difficulty = cal_main_world_diff(skip.mNextLv, server_day);
    skip.mAddDif = std::floor(difficulty.mDifAdd);
    skip.mWldDif = difficulty.mDifWorld;
    skip.mRndDif = cal_main_round_diff(skip.mNextLv, skip.mWldDif, power);

    const int32_t tenth = (skip.mNextLv + 9) / 10 * 10;  // is always fought
    if (skip.mNextLv < get_const_value(kSkipFrom, 100) || skip.mNextLv == tenth) return skip;
    skip.mbJump = check_this_main_level(tenth, skip);
    skip.mJumpLv = skip.mbJump ? tenth - 1 : 0;
    return skip;
}

LevelSkip check_jump_bat_main() {
    const BatOBJBag& bag = get_battle_bag();
    return check_level_skip(bag.get_main_cur_wave(), bag.main_power(), bag.module_facts().server_day);
}
