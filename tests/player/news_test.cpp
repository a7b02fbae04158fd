#include "player/guild_chests.h"
#include "player/handbook.h"
#include "player/little_game.h"
#include "protocol/guild.h"
#include "protocol/player_info.h"

TEST_F(LittleGame, GuildSharesItsChests) {
    const auto chest = [](int64_t id) {
        return KaoBxInf{.mLogicId = id, .mExpired = 2'000'000'000, .mBxState = CHEST_READY};
    };
    receive(JexMsgUnionUpdate{7, 5});
    receive(MsgSCKaoSHInit{.mClubID = 5, .mDatas = {chest(1)}, .mEnd = 0});
    receive(MsgSCKaoSHInit{.mClubID = 5, .mDatas = {chest(2)}});
    receive(MsgSCKaoSHRef{.mClubID = 5, .mDatas = {chest(3)}});
    EXPECT_EQ(guild_chests().chests.size(), 3u);
    receive(MsgSCKaoSHInit{.mClubID = 5, .mDatas = {chest(3)}});
    EXPECT_TRUE(has_kaosh_red_dot());
    receive(MsgSCKaoSHGet{0, 5, 3});
    EXPECT_FALSE(has_kaosh_red_dot());
    receive(JexMsgUnionUpdate{7, 0});
    EXPECT_TRUE(guild_chests().chests.empty());
}

TEST_F(LittleGame, HeroesAreNewOnlyOnce) {
    bool new_head = false;
    const auto listener = events().on(HEAD_REF_RED, [&](const bool& waits) { new_head = waits; });
    receive(JexMsgHeroDrawingsInit{.mHUnLockData = {{ELF, 0, 0}, {ORC, -1, 0}}});  // the list may name all there are
    EXPECT_TRUE(new_head);
    EXPECT_FALSE(getNeedShowDetailSt({.mCfgID = ELF, .mColor = 3}));
    EXPECT_TRUE(getNeedShowDetailSt({.mCfgID = ELF, .mColor = 4}));
    EXPECT_FALSE(getNeedShowDetailSt({.mCfgID = ORC, .mColor = 2}));  // too common, but met
    EXPECT_FALSE(getNeedShowDetailSt({.mCfgID = ORC, .mColor = 3}));
    EXPECT_TRUE(getNeedShowDetailSt({.mCfgID = TWIN, .mColor = 3}));
    receive(JexMsgGotReward{HEAD_CLIKED, ELF, 0});
    receive(JexMsgGotReward{HEAD_CLIKED, ORC, 0});
    EXPECT_FALSE(new_head);
}
