#include "player/level_skip.h"

#include <algorithm>
#include <cmath>

#include "player/battle_bag.h"
#include "tables/battle_copy.h"
#include "tables/constant.h"

namespace {

constexpr int32_t kSkipFrom = 1123, kSkipPower = 1124, kWorldGrowth = 1125;  // constants

double level_difficulty(int32_t level) {
    const MainBatCsv* row = get_bat_main_data(level);
    return row ? row->get_prop_coef(level, 0).mCfgDif : 1;
}

/// Levels beyond the world's count as higher ones.
int32_t raised(int32_t level, double world_level) {
    if (level <= world_level) return level;
    const double beyond = std::pow(level - world_level, get_const_value(kWorldGrowth, 1));
    return static_cast<int32_t>(std::min(std::ceil(world_level + beyond), 1e9));
}

double world_difficulty(int32_t level, double world_level) {
    const double difficulty = level_difficulty(raised(level, world_level));
    return difficulty < 0.001 ? 1 : difficulty;
}

}  // namespace

LevelSkip check_level_skip(int32_t passed, double power, int32_t server_day) {
    const double world_level = get_battle_day_diff(server_day);
    LevelSkip skip{.mNextLv = passed + 1, .mPlyPwr = power, .mDaySvr = server_day};
    skip.mWldDif = world_difficulty(skip.mNextLv, world_level);
    const MainBatCsv* row = get_bat_main_data(skip.mNextLv);
    skip.mRndDif = skip.mWldDif * (1 - (row ? row->get_prop_coef(skip.mNextLv, power).mSupp : 0));
    if (skip.mNextLv > world_level) {
        const int32_t next = skip.mNextLv;
        skip.mAddDif = std::floor(level_difficulty(raised(next, world_level)) - level_difficulty(next));
    }
    const int32_t tenth = (skip.mNextLv + 9) / 10 * 10;
    skip.mbJump = skip.mNextLv >= get_const_value(kSkipFrom, 100) && skip.mNextLv != tenth &&
                  power / (10 * world_difficulty(tenth, world_level)) >= get_const_value(kSkipPower, 100);
    skip.mJumpLv = skip.mbJump ? tenth - 1 : 0;
    return skip;
}

LevelSkip check_jump_bat_main() {
    BatOBJBag& bag = get_battle_bag();
    return check_level_skip(bag.get_main_cur_wave(), bag.update_main_power(), bag.module_facts().server_day);
}
