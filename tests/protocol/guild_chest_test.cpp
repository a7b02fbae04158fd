#include "protocol/guild_chest.h"

#include <gtest/gtest.h>

TEST(GuildChest, TellsHowLongItStays) {
    const struct {
        GuildChestState state;
        int64_t left;
        const char *tips, *time;
    } cases[] = {
        {CHEST_READY, 90'061, "", "1天1小时 后过期"}, {CHEST_READY, 86'400, "", "1天 后过期"},
        {CHEST_READY, 3'661, "", "01:01:01 后过期"},  {CHEST_READY, 0, "已过期", ""},
        {CHEST_TAKEN, 3'661, "已领取", ""},           {CHEST_INVALID, 3'661, "已无效", ""},
    };
    for (const auto& one : cases) {
        const KaoBxInf chest{.mExpired = 1'000'000, .mBxState = one.state};
        const int64_t now = chest.mExpired - one.left;
        EXPECT_EQ(get_sta_tips(chest, now), one.tips) << one.left;
        EXPECT_EQ(get_left_times(chest, now), one.time) << one.left;
        EXPECT_EQ(is_out_expired(chest, now), *one.time == 0) << one.left;
    }
}
