#include "battle/course/battle_arg.h"
#include "battle/course/battle_options.h"
#include "battle/course/result.h"
#include "battle/course/results/result_parts.h"
#include "device/settings.h"
#include "player/change_bag.h"
#include "tests/game_test.h"

using BattleRules = GameTest;

TEST_F(BattleRules, ARunGoesOnSomeWavesBack) {
    const int32_t cases[][5] = {{5, 1, 4, 4, 3}, {1, 1, 0, 1, 0}, {0, 1, -1, 1, 0}, {3, -2, 3, 3, 2}};
    for (const auto& [reached, back, last, first, fought] : cases) {
        const WaveStart start = cal_wave_inf(reached, back);
        EXPECT_EQ(std::tuple(start.mLastIdx, start.mStartIdx, start.mStartWave), std::tuple(last, first, fought));
    }
}

TEST_F(BattleRules, OptionsOpenOneAfterTheOther) {
    const std::tuple<int32_t, int32_t, bool, bool, bool> cases[] = {
        {4, 20, false, false, false}, {5, 20, true, false, false}, {6, 3, true, false, false},
        {6, 4, true, true, false},    {8, 4, true, true, false},   {9, 4, true, true, true}};
    for (const auto& [passed, level, fast, buttons, automatic] : cases) {
        change_battle_bag().mStageMain = passed, change_battle_bag().mPlyLvl = level;
        EXPECT_EQ(std::tuple(is_fast_on(), is_bat_opt_lock(), is_auto_release_skill()),
                  std::tuple(fast, buttons, automatic))
            << passed << " " << level;
    }
}

TEST_F(BattleRules, TheFigureOfBeatenPlayers) {
    const std::pair<double, int> cases[] = {{0, 99}, {30, 83}, {45, 75}, {45.3, 99}, {60, 92}, {180, 25}, {300, 10}};
    BattleTotals totals;
    EXPECT_FALSE(players_beaten(totals)) << "without a time limit";
    totals.mTimeMax = 180;
    for (const auto& [seconds, beaten] : cases) {
        totals.mRunTM = seconds;
        EXPECT_EQ(players_beaten(totals), beaten) << seconds;
    }
}

TEST_F(BattleRules, TheTopStageOfTheArenaHasAFullBar) {
    EXPECT_EQ(arena_stage_percent({.mPReq = 1000, .next = 1400}, 1100), 25);
    EXPECT_EQ(arena_stage_percent({.mPReq = 1000}, 1100), 100);
}

TEST_F(BattleRules, BarsAreMeasuredAgainstTheBest) {
    const QvBatInf own[] = {{.mUnitID = 10101, .mComDmg = 100, .mSklDmg = 50, .mCureOut = 999, .mPower = 7},
                            {.mUnitID = 10102, .mAtkDmg = 200, .mKillNum = 4, .mPower = 3},
                            {.mUnitID = 2001, .mComDmg = 500},
                            {.mUnitID = 42, .mComDmg = 1e9, .mPower = 1e9}};
    QvBatOutSum mine = make_battle_out_inf(own);
    ASSERT_EQ(mine.heroInf.size(), 2u);
    EXPECT_EQ(mine.heroInf[0].mUnitID, 10102);
    EXPECT_EQ(mine.heroInf[1].mDmgAll, 150);
    EXPECT_EQ(mine.allPwr, 10) << "a unit that no table knows counts for nothing";
    EXPECT_EQ(mine.PerHero.mfPerDmg, 0.5);
    EXPECT_EQ(mine.PerInf.mfPerDmg, 0.2);

    QvBatOutSum theirs = make_battle_out_inf(std::vector<QvBatInf>{{.mUnitID = 10103, .mSklDmg = 2000}});
    EXPECT_EQ(theirs.PerInf.mfPerKil, 0);
    to_pvp_battle_out_inf(mine, theirs);
    EXPECT_EQ(mine.PerInf.mfPerDmg, 0.05);
    EXPECT_EQ(theirs.PerInf.mfPerKil, 25);
}

TEST_F(BattleRules, TheScoreArenaReportsEachSidesBestHero) {
    const BattleTally tally{.mBatInfA = {{.mUnitID = 2001, .mfPer = 6000},
                                         {.mUnitID = 10102, .mfPer = 2000},
                                         {.mUnitID = 10101, .mfPer = 2000}},
                            .mBatInfB = {{.mUnitID = 2001, .mfPer = 10000}}};
    const auto best = std::get<QvBatSCNOverMsgArg>(create_bat_over_msg_arg({.mBatSysID = BAT_SKND_PvP1}, tally));
    EXPECT_EQ(std::pair(best.highCfgId, best.otherCfgId), std::pair(10102, 0));
}

TEST_F(BattleRules, StoredRecordsShowUntilABattleIsFought) {
    LCSetUserCfgStr("BattleInf", R"({"mUnitID":10101,"mComDmg":12,"mfPer":1250}|nonsense|{"mUnitID":42}|)");
    LCSetUserCfgStr("BattleRunTM", "93.50");
    show_battle_inf();
    EXPECT_EQ(rows("QvUIBatInf/list"), 2);
    EXPECT_EQ(text("list/#0/value6"), "12.50%");
    EXPECT_EQ(text("time"), "93.50秒[01:34]");
    copy_battle_inf(1, {});
    EXPECT_TRUE(load_battle_inf().g_bat_inf.empty());
}
