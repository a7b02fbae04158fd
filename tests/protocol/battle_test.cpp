#include <gtest/gtest.h>

#include "protocol/battle/report.h"

/// A battle of this kind goes to the server under its word for it, with what that word asks for.
TEST(Battle, KindsHaveTheServersWords) {
    const struct {
        int32_t kind;
        BattleCopy type;
    } cases[] = {{30200, eBATTLE_COPY_MAIN},   {20100, eBATTLE_COPY_DEFAULT}, {20101, eBATTLE_COPY_TOWER},
                 {20119, eBATTLE_COPY_TOWER},  {20120, eBATTLE_COPY_DEFAULT}, {20200, eBATTLE_COPY_YIJI},
                 {20220, eBATTLE_COPY_CONVEY}, {20802, eBATTLE_COPY_DEFAULT}, {21900, eBATTLE_COPY_TD},
                 {30100, eBATTLE_COPY_DEFAULT}};
    for (const auto& one : cases) EXPECT_EQ(get_msg_copy_type(one.kind), one.type) << one.kind;
}

TEST(Battle, ResultsCountWhatTheServerCounts) {
    EXPECT_EQ(guild_battle_result(11101, {.mWaveRND = 5}, 10), 14);  // the last wave isn't won
    EXPECT_EQ(guild_battle_result(11101, {}, 10), 10);
    EXPECT_EQ(guild_battle_result(11103, {.mWaveRND = 5, .mBosOut = 900}, 10), 900);
    EXPECT_EQ(day_challenge_result(20302, {.mWaveRND = 4, .mBossRND = 2, .mHarmGu = 70}).mHarm, 70);
    EXPECT_EQ(day_challenge_result(20302, {.mWaveRND = 4, .mBossRND = 2}).mRound, 4);
    EXPECT_EQ(day_challenge_result(20301, {.mWaveRND = 4, .mBossRND = 2}).mRound, 2);
}

TEST(Battle, IsReportedWithItsArguments) {
    const BattleReport none = report_of(BatMsgCSStart{.mIdOfSys = 20301});
    EXPECT_EQ(none.mMyValue, "20301");
    EXPECT_EQ(none.mOtherArgs, "{}");
    const BattleReport over = report_of(BatMsgCSOver{.mBatUID = 1234567890123,
                                                     .mVictory = BATTLE_RESULT_WIN,
                                                     .mTotalNum = 9,
                                                     .mKillNum = 8,
                                                     .mOverArg = QvBatTdOverMsgArg{2, 3}});
    EXPECT_EQ(over.mMyKey, "ExitBattle");
    EXPECT_EQ(over.mOtherArgs, R"({"Victory":1,"BatUID":1234567890123,"TotalNum":9,"KillNum":8,"Stage":2,"Stars":3})");
}
