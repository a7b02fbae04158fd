#include "standin/instances/instances.h"

#include "base/format.h"
#include "base/times.h"
#include "battle/world/world.h"
#include "common/cells/hero_grid.h"
#include "common/guide/target.h"
#include "common/hub/red_dot.h"
#include "common/hub/tab_scene.h"
#include "engine/audio.h"
#include "instances/rules.h"
#include "instances/windows.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "protocol/daily_battles.h"
#include "protocol/ranking.h"
#include "protocol/tower.h"
#include "standin/resets.h"
#include "standin/territory/land.h"
#include "tables/constant.h"
#include "tables/instances/ids.h"
#include "tables/instances/sky.h"
#include "tables/item_kinds.h"
#include "tables/territory/sites.h"
#include "tables/unit.h"
#include "tasks/task_ctrl.h"
#include "tests/game_test.h"
#include "tests/morning.h"

namespace {

struct InstancesTest : GameTest {
    Instances& kept = account.of<Instances>();

    /// Starts the battle that has opened, and lets it run.
    static void fight(double seconds = 0.5, bool win = true) {
        ASSERT_TRUE(wait_for("TeamChange")) << describe_screen();
        pass(0.5), tap("TeamChange/btn_close"), pass(0.5);
        tap("btnStart");
        ASSERT_TRUE(wait_for("btnFast") && wait_until([] { return !find("StartAni"); })) << describe_screen();
        tap("btnPause");
        EXPECT_NE(text("QvChoiceOpBAT/battle"), "") << "which battle stands still";
        tap("Continue");
        pass(seconds);
        if (BattleWorld* world = GetBattleWorld("batCpy")) world->ntf_debug_finish(win);
    }
    /// And touches its result away.
    static void fight_through(double seconds = 0.5, bool win = true) {
        fight(seconds, win);
        ASSERT_TRUE(wait_until([] { return sees("点击空白区域继续"); })) << describe_screen();
        for (int i = 0; i < 5 && sees("点击空白区域继续"); ++i) pass(1), tap_outside();
    }
    static std::string current_floor() { return text(*find("selectTip")->parent()); }
};

TEST_F(InstancesTest, ATowerIsClimbedByFloorsAndByJumps) {
    enter();
    open(SID_SKY);
    EXPECT_EQ(text("Panel_1/Label_level"), "12层");
    tap("Panel_1");
    tap("@13");
    EXPECT_EQ(toast(), "当前关卡未解锁");
    tap("selectTip"), tap("btn_play");
    fight_through();
    EXPECT_EQ(current_floor(), "13");
    EXPECT_NE(text("Panel_heroInfo1/Label_info"), "虚位以待");

    tap("selectTip"), tap("btn_playQuick");
    fight_through(0.5, false);
    pass(3.5);
    EXPECT_EQ(current_floor(), "13");

    tap("selectTip"), tap("btn_playQuick");
    fight_through();
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(current_floor(), "16");
    go_back();
    EXPECT_EQ(text("Panel_1/Label_level"), "16层");
}

TEST_F(InstancesTest, AVictoryWhoseVerdictIsLostReachesTheOpenTower) {
    without_mood();
    enter();
    open(SID_SKY), tap("Panel_1");
    servers.on([&](const BatMsgCSOver&) { kept.towers[ENDLESS].floor = 15; });
    tap("selectTip"), tap("btn_playQuick");
    fight();
    pass(14);
    EXPECT_EQ(current_floor(), "16");
}

TEST_F(InstancesTest, TheChallengesGateIsMarkedUntilHeHasLooked) {
    const auto marked = [] { return getRedDotState(RID_MSTZ_402000); };
    enter();
    EXPECT_TRUE(wait_until(marked));
    open(SID_CHAL);
    EXPECT_TRUE(wait_until([&] { return !marked(); }));
    go_back();
    pass_days(servers);
    EXPECT_TRUE(wait_until(marked));
}

TEST_F(InstancesTest, TheFirstFloorStandsAboveWhatLiesAtTheFoot) {
    enter([&] { kept.towers[ENDLESS].floor = 0; });
    open(SID_SKY);
    tap("Panel_1");
    ASSERT_EQ(current_floor(), "1");
    const Rect best = box_on_screen(*find("Panel_rank"));
    EXPECT_GT(box_on_screen(*find("selectTip")).y, best.y + best.h);
}

TEST_F(InstancesTest, TowerRewardsAreTakenOnceAndTheDailyOneComesBack) {
    enter([&] { kept.towers[ENDLESS].floor = 21; });
    open(SID_SKY), tap("Panel_1");
    EXPECT_TRUE(getRedDotState(RID_TKZC_404003, ENDLESS));
    tap("Button_reward");
    tap("ListView_46/?到达10层/Button_get"), close_rewards();
    EXPECT_EQ(kept.towers[ENDLESS].claimed, (std::set{5, 10}));
    tap("ListView_46/?到达15层/Button_get"), close_rewards();
    EXPECT_EQ(kept.towers[ENDLESS].claimed, (std::set{5, 10, 15, 20}));
    go_back();
    EXPECT_EQ(text("richText"), "还差4层");
    EXPECT_FALSE(getRedDotState(RID_TKZC_404003, ENDLESS));

    tap("Button_rewardDay"), tap("@那我就收下了");
    EXPECT_TRUE(close_rewards());
    tap("Button_rewardDay"), tap("@明日再来");
    EXPECT_FALSE(getRedDotState(RID_TKZC_404002, ENDLESS));
    pass_days(servers);
    EXPECT_TRUE(wait_until([] { return getRedDotState(RID_TKZC_404002, ENDLESS); }));
    tap("Button_rewardDay");
    EXPECT_TRUE(sees("昨天您已达到21层"));
}

TEST_F(InstancesTest, TheirDotsLightBeforeAnybodyHasOpenedThem) {
    enter([&] { kept.towers[ENDLESS].floor = 21; });
    EXPECT_TRUE(wait_until([] { return getRedDotState(RID_TKZC_404003, ENDLESS); }));
    EXPECT_TRUE(getRedDotState(RID_MRSL_401001, SID_TEST_20401));
    open(SID_TEST), pass(0.5), go_back();
    EXPECT_FALSE(getRedDotState(RID_MRSL_401001, SID_TEST_20401));
    pass_days(servers);
    EXPECT_TRUE(wait_until([] { return getRedDotState(RID_MRSL_401001, SID_TEST_20401); }, kMorning));
}

TEST_F(InstancesTest, ATowerHasItsOwnMusicUntilItIsLeft) {
    enter();
    switch_bottom_button("lordBTN"), pass(0.5);
    const std::string before = audio().music().file;
    open(SID_SKY), tap("Panel_1"), pass(0.3);
    const std::string own = audio().music().file;
    EXPECT_NE(own, before);
    tap("selectTip"), tap("btn_play");
    fight_through(), pass(1);
    EXPECT_EQ(audio().music().file, own);
    go_back(), pass(0.3);
    EXPECT_EQ(audio().music().file, before);
}

TEST_F(InstancesTest, ALongRankingIsntCutWhenItsThreeBestAreAskedFor) {
    enter();
    open(SID_FIVE), tap("Button_rank"), pass(0.5);
    const std::string whole = text("ranks");
    JexSendMsgToS(JexMsgRankDetailDataMsg{RANK_DRAGON, 3});  // as the window below does after each fight
    pass(0.5);
    EXPECT_EQ(text("ranks"), whole);
}

TEST_F(InstancesTest, TowersAndChallengesCloseOnOtherDays) {
    enter();
    while (get_week_day(now_seconds() + daily_reset_in()) != 2) pass_days(servers);
    pass_days(servers), pass(0.5);
    open(SID_SKY), tap("Panel_2");
    EXPECT_EQ(toast(), "今日未开启该塔");
    EXPECT_EQ(text("Panel_2/days"), "周一/五/日开启");
    EXPECT_FALSE(find("Panel_3/days"));
    go_back();
    open(SID_CHAL), tap("ListView_167/#2");
    EXPECT_EQ(toast(), "今日未开启该挑战");
    pass_days(servers), pass(1);
    tap("ListView_167/#2");
    EXPECT_TRUE(find("Panel_hero"));
}

TEST_F(InstancesTest, ARaceTowerStopsAfterTheDaysFloors) {
    enter([&] { kept.towers[GLORY].today = 9; });
    on_enter_tower({GLORY, 6, 1}), pass(0.5);
    tap("selectTip");
    EXPECT_FALSE(find("btn_playQuick"));
    tap("btn_play");
    ASSERT_TRUE(wait_for("TeamChange"));
    for (const int64_t hero : find_as<HeroGrid>("TeamChange/list")->seen()) {
        const JXUnitDT& unit = *get_unit_data(get_battle_bag().get_bag_hero(hero)->mCfgID);
        EXPECT_TRUE(unit.mUnitRace == 3 || unit.mUnitRace == URACE_NONE);  // heroes of the void go anywhere
    }
    fight_through();
    tap("selectTip");
    EXPECT_EQ(toast(), "今日通关数量已达上限");
}

TEST_F(InstancesTest, BeginnersSkipTheListsAndGetOneTowerScreen) {
    enter([&] { account.main_stage = 35; });
    open(SID_SKY);
    EXPECT_TRUE(wait_for("selectTip"));
    servers.push(JexGetSkyListMsgAck{.mVecTowerReward = {{ENDLESS, 11, 1}}}), pass(0.3);
    go_back();
    EXPECT_FALSE(find("selectTip") || find("Panel_1/bkg"));
    open(SID_CHAL);
    EXPECT_TRUE(wait_for("Panel_hero"));
    go_back();
    EXPECT_FALSE(find("Panel_hero") || find("ListView_167"));
}

TEST_F(InstancesTest, AChallengeIsFoughtFloorAfterFloorAndThenSwept) {
    enter([&] { kept.challenges.clear(); });
    open(SID_CHAL), tap("ListView_167/#1");
    EXPECT_FALSE(find("Button_mop"));
    tap("Button_challenge");
    fight_through(40);
    const int32_t reached = kept.challenges[SID_CHAL_20302].wave;
    EXPECT_GT(reached, 1);
    EXPECT_LT(reached, 20);
    EXPECT_FALSE(find("none_left"));
    tap("Button_mop");
    EXPECT_TRUE(close_rewards());
    EXPECT_FALSE(find("Button_mop"));
    EXPECT_EQ(text("none_left/Label_num"), "0");
    tap("Button_challenge");
    EXPECT_EQ(toast(), "挑战次数不足");
    pass_days(servers);
    EXPECT_TRUE(wait_for("Button_mop"));
}

TEST_F(InstancesTest, ATrialIsWonAndSweptForFreeAndThenForDiamonds) {
    enter();
    open(SID_TEST), tap("tab_2");
    EXPECT_TRUE(getRedDotState(RID_MRSL_401001, SID_TEST_20403));
    EXPECT_FALSE(getRedDotState(RID_MRSL_401001, SID_TEST_20402));
    constexpr int32_t kTrialTask = 1007;
    EXPECT_EQ(task_ctrl().getTaskState(kTrialTask), REWARD_NOT_YET);
    tap("rows/#1/Button_challenge");
    for (const char* slot : {"MyLead", "ArmY01", "build01"}) {
        ASSERT_TRUE(wait_for("TeamChange"));
        pass(0.5), tap("TeamChange/btn_close"), pass(0.5), tap(slot), pass(0.3);
        EXPECT_FALSE(find("TeamChange/empty")) << "nobody may stand at " << slot;
    }
    fight_through();
    EXPECT_NE(task_ctrl().getTaskState(kTrialTask), REWARD_NOT_YET);
    const int64_t gems = owned(ITM_MY_GEMS);
    for (int left = sweeps_left(0).count; left > 0; --left) tap("rows/#1/Button_challenge");
    tap("rows/#1/Button_challenge"), tap("CheckBox_gou"), confirm();
    tap("rows/#1/Button_challenge");
    EXPECT_EQ(owned(ITM_MY_GEMS), gems - 2 * get_const_value2(TRIAL_PROP));

    tap("tab_1");
    const std::string left = text("Label_6");
    servers.push(JexTrialMopMsgAck{SID_TEST_20402, 2, 99}), pass(0.3);
    EXPECT_EQ(text("Label_6"), left);
    tap("tab_2"), tap("rows/#1/Button_challenge");
    EXPECT_EQ(toast(), "今日扫荡次数已达上限");
}

TEST_F(InstancesTest, ARefusedSweepSaysThatNoneAreLeft) {
    enter();
    open(SID_TEST), pass(1);
    kept.trials[SID_TEST_20401].sweeps = 99;  // on another device
    tap("rows/#2/Button_challenge"), pass(1);
    EXPECT_EQ(text("rows/#2/Button_challenge"), "已扫荡");
}

TEST_F(InstancesTest, ASweepIsntPaidForWhereTheAnswerToTheLastFreeOneWasLost) {
    without_mood();
    enter();
    Instances::Trial& trial = kept.trials[SID_TEST_20401];
    trial.sweeps = get_const_whole(TRIAL_FREE) - 1;
    open(SID_TEST);
    const int64_t gems = owned(ITM_MY_GEMS);
    servers.trouble.silent = true;
    tap("rows/#2/Button_challenge");
    servers.trouble.silent = false;
    ++trial.sweeps;
    pass(12), tap("rows/#2/Button_challenge");  // which still says that it's free
    pass(3);
    EXPECT_EQ(trial.sweeps, get_const_whole(TRIAL_FREE));
    EXPECT_EQ(owned(ITM_MY_GEMS), gems);
    tap("rows/#2/Button_challenge");
    EXPECT_TRUE(sees("是否花费50钻石扫荡一次？")) << describe_screen();
}

TEST_F(InstancesTest, TheDragonAsksForDiamondsOnceTheFreeTriesAreGone) {
    enter();
    open(SID_FIVE);
    servers.push(JexMsgRankDetailDataMsgAck{}), pass(0.3);
    for (int i = 0; i < 2; ++i) tap("Button_challenge"), fight_through(12);
    EXPECT_GT(kept.dragon_harm, 0);
    EXPECT_EQ(text("Label_heightAtt"), "您本期最高伤害：" + std::to_string(kept.dragon_harm));
    const int64_t gems = owned(ITM_MY_GEMS);
    tap("Button_challenge"), cancel();
    EXPECT_FALSE(find("btnStart"));
    tap("Button_challenge"), confirm();
    fight_through();
    EXPECT_EQ(owned(ITM_MY_GEMS), gems - get_const_value2(BOSS_CHALLENGE_PROP));
    tap("Button_reward");
    EXPECT_FALSE(find("Label_noBattle"));
    go_back();
    kept.dragon_tries = 99;
    open(SID_FIVE), tap("Button_challenge");
    EXPECT_EQ(toast(), "本轮剩余挑战次数不足");
}

TEST_F(InstancesTest, ADragonIsAsStrongAsHisLairSaysHoweverOneCame) {
    enter([&] { account.of<Land>().mines.clear(); });
    open(SID_FIVE);
    std::string lairs = "TerritoryId,TerritoryType,TerrConfigId,CopyDiff\n";
    for (int dragon = 1; dragon <= 5; ++dragon) lairs += format_text("%d,8,%d,7\n", {180000 + dragon, 20600 + dragon});
    table_of<JXTerritoryCsv>().load_text(lairs);
    tap("Button_challenge"), fight();
    EXPECT_EQ(GetBattleWorld("batCpy")->sim().setup.coefficient, 7);
}

TEST_F(InstancesTest, TheNextDragonComesWhenTheTimeThatIsShownIsOver) {
    enter();
    open(SID_FIVE);
    pass_days(servers), pass_time(servers, 3600), pass(1.5);
    for (int day = 0; day < get_const_value(BOSS_TURN_TIME); ++day) {
        const std::string dragon = text("txt_title");
        const bool last_day = std::stoi(text("Label_endTime")) < 24;
        kept.dragon_harm = 1000;
        pass_time(servers, 24 * 3600), pass(1.5);
        EXPECT_EQ(text("txt_title") != dragon, last_day);
        EXPECT_EQ(kept.dragon_harm == 0, last_day);
    }
}

TEST(Milestones, TheButtonShowsTheFirstThatWaitsOrTheNextAhead) {
    using enum NextMilestone::State;
    EXPECT_EQ(next_milestone(25, {10}, 10, 60), (NextMilestone{Waits, 20}));
    EXPECT_EQ(next_milestone(25, {20}, 10, 60), (NextMilestone{Waits, 10}));
    EXPECT_EQ(next_milestone(25, {20, 10}, 10, 60), (NextMilestone{Ahead, 30}));
    EXPECT_EQ(next_milestone(21, {10, 20}, 10, 20), (NextMilestone{AllDone, 20}));
}

}  // namespace
