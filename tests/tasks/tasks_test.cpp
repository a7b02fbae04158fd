#include "battle/world/world.h"
#include "common/cells/chest.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "engine/scroll_view.h"
#include "player/change_bag.h"
#include "player/events.h"
#include "protocol/point.h"
#include "standin/refusals.h"
#include "standin/resets.h"
#include "standin/tasks/task_book.h"
#include "tables/tasks/ids.h"
#include "tables/tavern/ids.h"
#include "tasks/milestones.h"
#include "tasks/task_ctrl.h"
#include "tests/game_test.h"
#include "tests/hands/within_reach.h"

namespace {

struct TasksTest : GameTest {
    TaskBook& book = account.of<TaskBook>();

    /// Somebody who has done nothing yet.
    void enter_at(int32_t stage) {
        enter_as_newcomer([&] { account.main_stage = stage; });
    }
    void open_tab(int tab) {
        open(SID_TASK_ID);
        tap("tab_btn" + std::to_string(tab));
    }
    void win_a_stage() {
        tap("btnStart");
        ASSERT_TRUE(wait_for("btnFast") && wait_until([] { return !find("StartAni"); }));
        GetBattleWorld("batMain")->ntf_debug_finish(true);
        ASSERT_TRUE(wait_for("OverVictory"));
        pass(2.1);
        tap_outside();
        pass(1.2);
        if (find("lvAni")) tap_at({0.5f, 0.7f});
    }
    static bool has_dot(const std::string& widget) { return find(widget + "/" + std::string(RND_NAME)) != nullptr; }
    static RewardState chest(int place) { return find_as<BoxNode>("chests/#" + std::to_string(place))->state(); }
    static std::vector<int32_t> ids(const std::vector<TaskItem>& tasks) {
        std::vector<int32_t> all;
        for (const TaskItem& task : tasks) all.push_back(task.mId);
        return all;
    }
};

}  // namespace

TEST_F(TasksTest, ThreeBattlesFinishATaskWhosePointsOpenAChest) {
    enter_as_newcomer([&] {
        account.main_stage = 3;
        book.today.taken = {1001};
        book.ever.taken = {10101};
    });
    EXPECT_FALSE(has_dot("taskBtn"));
    for (int battle = 0; battle < 3; ++battle) win_a_stage();
    pass(0.3);
    EXPECT_TRUE(has_dot("taskBtn"));

    tap("taskBtn");
    pass(0.3);
    EXPECT_EQ(text("ListView_1/#0/Label_desc"), "挑战3次主线关卡");
    EXPECT_EQ(text("point_label"), "10");
    tap("ListView_1/#0/Button_get");
    pass(1.2);
    EXPECT_EQ(text("point_label"), "25");
    EXPECT_EQ(text("ListView_1/?挑战3次/Button_get"), "已完成");
    EXPECT_NE(text("ListView_1/#0/Label_desc"), "挑战3次主线关卡");
    EXPECT_EQ(chest(0), REWARD_READY);

    tap("chests/#1");
    EXPECT_EQ(asked<JexAwardSend>(), 0);
    tap("chests/#1");
    const int64_t gold = owned(ITM_MY_GOLD);
    tap("chests/#0");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(ITM_MY_GOLD), gold + 5000);
    EXPECT_EQ(chest(0), REWARD_TAKEN);
    go_back();
    EXPECT_FALSE(has_dot("taskBtn"));
}

TEST_F(TasksTest, GoLeadsToTheFeatureAndLockedTasksStandLast) {
    enter_at(7);
    int opened = 0;
    get_main_ctrl().add(SID_PUB, [&](const OpenRequest&) { ++opened; });
    open_tab(1);
    EXPECT_EQ(text("ListView_1/#11/Label_txt"), "通关主线8关后解锁");
    EXPECT_FALSE(find("ListView_1/#11/Button_get"));
    tap("ListView_1/?酒馆/Button_get");
    EXPECT_FALSE(find("TaskUI"));
    EXPECT_EQ(opened, 1);
}

TEST_F(TasksTest, ADoubleTapOpensThemAndATouchOutsideClosesThem) {
    without_mood();
    enter();
    tap("cityBTN");
    ASSERT_TRUE(wait_for("battleBTN"));
    const Vec2 button = centre_of(*find("battleBTN"));
    flick(button), pass(0.1), flick(button), pass(0.5);
    EXPECT_TRUE(find("TaskUI"));
    tap_outside();
    EXPECT_FALSE(find("TaskUI"));
}

TEST_F(TasksTest, FromStage30OnOneTouchClaimsAllThatAreReady) {
    without_mood();
    enter_at(29);
    did(servers, Deed::Draw);
    did(servers, Deed::FastIdle);
    open_tab(1);
    tap("ListView_1/#0/Button_get");
    pass(1);
    EXPECT_EQ(book.today.taken.size(), 1u);
    change_battle_bag().set_main_cur_wave(30, 0);
    tap("ListView_1/#0/Button_get");
    EXPECT_EQ(book.today.taken.size(), 3u);
    ASSERT_TRUE(wait_until([] { return text("ListView_1/#0/Button_get") == "前往"; }));
    tap("ListView_1/#0/Button_get");
    EXPECT_TRUE(find("TaskUI")) << "his finger was quicker than the list";
    tap("ListView_1/#0/Button_get");
    EXPECT_FALSE(find("TaskUI"));
}

TEST_F(TasksTest, WhatIsUnderWayIsNotAskedForAgainByARowOrAChestBesideIt) {
    enter([&] { book.today.taken = {1002, 1005, 1007}; });
    account.main_stage = 102;
    change_battle_bag().set_main_cur_wave(102, 0);
    servers.trouble.late = 1;
    open_tab(1);
    pass(1.5);
    for (const char* button : {"ListView_1/#0/Button_get", "ListView_1/#1/Button_get"}) tap(button);
    EXPECT_EQ(asked<JexMsgTaskRewardGetMsg>(), 1);
    pass(3);
    for (const char* chest : {"chests/#0", "chests/#1"}) tap(chest);
    EXPECT_EQ(asked<JexAwardSend>(), 1);
    EXPECT_TRUE(wait_for("LayerReward"));
    pass(4);
    EXPECT_EQ(rows("LayerReward/listView"), 1) << "what both chests held is shown once";
    EXPECT_TRUE(close_rewards());
    go_back();

    tap("mainTaskBtn");
    pass(1.5);
    for (const char* button : {"rows/#17/Button_get", "rows/#18/Button_get"}) tap(button);
    EXPECT_EQ(asked<JexMsgMainTaskGetMsg>(), 1);
    EXPECT_TRUE(close_rewards());
}

TEST_F(TasksTest, TheNextOfItsChainTakesAMainTasksRow) {
    enter_at(9);
    open_tab(3);
    const int64_t gems = owned(ITM_MY_GEMS);
    for (const char* task : {"通关第3关", "通关第8关"}) {
        EXPECT_EQ(text("ListView_2/#0/Label_desc"), task);
        tap("ListView_2/#0/Button_get");
        pass(0.5);
    }
    EXPECT_EQ(owned(ITM_MY_GEMS), gems + 150);
    EXPECT_EQ(text("ListView_2/?通关第15关/Button_get"), "未完成");
    tap("ListView_2/?通关第15关/Button_get");
    EXPECT_TRUE(find("TaskUI"));
    EXPECT_EQ(asked<JexMsgTaskRewardGetMsg>(), 2);
}

TEST_F(TasksTest, RowsAreOrderedAndEachChainShowsOneTask) {
    enter_at(3);
    const auto task = [](int32_t id, int state, TaskKind kind = TASK_MAIN_TYPE) {
        return TaskItem{id, kind, 0, static_cast<RewardState>(state)};
    };
    const std::pair<std::vector<TaskItem>, std::vector<int32_t>> cases[] = {
        {{task(10103, 0), task(10101, 2), task(10102, 1)}, {10102}},
        {{task(10202, 2), task(10201, 2), task(99999, 1)}, {10202}},
        {{task(10101, 2), task(10401, 0), task(10301, 1), task(10201, 0)}, {10301, 10201, 10401, 10101}},
    };
    for (const auto& [told, shown] : cases) {
        servers.push(JexMsgMainTaskDataMsgAck{0, told});
        pass(0.05);
        EXPECT_EQ(ids(tasks_in_row_order(TaskTab::Main)), shown);
    }
    servers.push(JexMsgTaskRewardGetMsgAck{0, TASK_MAIN_TYPE, 0, {10301, 10201}});
    servers.push(
        JexMsgCommonTaskDataMsgAck{.mDailyTaskList = {task(1001, 2), task(1008, 0), task(1011, 1), task(1004, 0)}});
    pass(0.05);
    EXPECT_EQ(task_ctrl().getTaskState(10201), REWARD_NOT_YET);
    EXPECT_EQ(ids(tasks_in_row_order(TaskTab::Daily)), (std::vector{1011, 1004, 1001, 1008}));
}

TEST_F(TasksTest, TheDayBeginsAnewInTheOpenWindowAndTheWeekOnMonday) {
    enter([&] {
        book.today.taken = {1002, 1003};
        book.this_week.taken = {2002};
    });
    open_tab(1);
    tap("chests/#0");
    close_rewards();
    EXPECT_EQ(chest(0), REWARD_TAKEN);
    for (bool monday = false; !monday;) {
        EXPECT_EQ(task_ctrl().getTaskPoint(TaskTab::Weekly), 20);
        monday = weekly_reset_in() == daily_reset_in();
        pass_days(servers, 1);
        pass(2.5);
        EXPECT_EQ(text("point_label"), "0");
        EXPECT_EQ(chest(0), REWARD_NOT_YET);
        EXPECT_EQ(text("ListView_1/?登录游戏/Button_get"), "领取");
    }
    EXPECT_EQ(task_ctrl().getTaskPoint(TaskTab::Weekly), 0);
}

TEST_F(TasksTest, TheCountdownReadsAsAClockUpToADay) {
    const std::pair<int64_t, const char*> cases[] = {{3725, "01:02:05后刷新"},
                                                     {86400, "24:00:00后刷新"},
                                                     {86460, "24:01:00后刷新"},
                                                     {86461, "1天后刷新"},
                                                     {90000, "1天后刷新"}};
    for (const auto& [left, shown] : cases) EXPECT_EQ(task_reset_text(left), shown);
}

TEST_F(TasksTest, BadAnswersLeaveTheWindowUsable) {
    enter();
    open_tab(1);
    servers.on([](const JexMsgTaskRewardGetMsg&) { return JexMsgTaskRewardGetMsgAck{NOT_REACHED}; });
    tap("ListView_1/#0/Button_get");
    EXPECT_NE(toast(), "");
    EXPECT_EQ(text("ListView_1/#0/Button_get"), "领取");

    // One that has no row doesn't keep the others from moving down.
    servers.on([](const JexMsgTaskRewardGetMsg&) {
        return JexMsgTaskRewardGetMsgAck{0, TASK_DAILY_TYPE, 0, {7, 1001}};
    });
    tap("ListView_1/#0/Button_get");
    pass(0.5);
    EXPECT_EQ(text("ListView_1/#11/Label_desc"), "登录游戏");

    go_back();
    servers.on([](const JexMsgCommonTaskDataMsg&) { return JexMsgCommonTaskDataMsgAck{}; });
    const int before = asked<JexMsgCommonTaskDataMsg>();
    open_tab(1);
    pass(10);
    EXPECT_FALSE(find("Label_time"));
    EXPECT_LE(asked<JexMsgCommonTaskDataMsg>(), before + 2);
}

TEST_F(TasksTest, TheServerPaysOnlyWhatIsReadyAndOnlyOnce) {
    enter_at(3);
    int refusals = 0;
    const Subscription tasks =
        wait_for_message([&](const JexMsgTaskRewardGetMsgAck& one) { refusals += one.mRet != 0; });
    const Subscription chests = wait_for_message([&](const JexAwardGet& one) { refusals += one.mRet != 0; });
    for (const int32_t task : {1002, 1001, 1001}) JexSendMsgToS(JexMsgTaskRewardGetMsg{TASK_DAILY_TYPE, {task}});
    JexSendMsgToS(JexAwardSend{PKIND_D, {101}});
    pass(0.1);
    EXPECT_EQ(refusals, 2);  // the line leaves out what it has just asked
    EXPECT_EQ(task_ctrl().getTaskPoint(TaskTab::Daily), 10);
}

TEST_F(TasksTest, ASlowServerKeepsNobodyFromReadingWhatIsKnown) {
    enter(), pass(1);
    servers.trouble.late = 4;
    open(SID_TASK_ID), pass(1);
    EXPECT_GT(rows("ListView_1"), 5);
}

TEST_F(TasksTest, WhoReadsTheMilestonesStaysWhereHeIs) {
    enter();
    tap("mainTaskBtn"), pass(0.3);
    scroll_to_end("ListView_1/rows"), pass(1);
    const auto* list = find_as<ScrollView>("ListView_1/rows");
    const float seen = list->offset().y;
    const int before = asked<JexMsgMainTaskMsg>();
    ASSERT_TRUE(wait_until([&] { return asked<JexMsgMainTaskMsg>() > before; }, 400));  // as for all open windows
    pass(1);
    EXPECT_EQ(list->offset().y, seen);
}

TEST_F(TasksTest, MilestonesOpenAtTheNextOneAndFromStage100AreClaimedTogether) {
    enter();
    EXPECT_EQ(asked<JexMsgMainTaskMsg>(), 3);  // 120 of them
    EXPECT_EQ(text("mainTaskBtn/richText"), "可领取");
    tap("mainTaskBtn");
    pass(0.3);
    EXPECT_EQ(text("ListView_1/@90"), "90");
    tap("rows/#17/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("rows/#17/Button_get") + text("rows/#18/Button_get"), "已领取领取");
    tap("rows/#19/Button_get");
    EXPECT_FALSE(find("ListView_1"));

    account.main_stage = 102;
    change_battle_bag().set_main_cur_wave(102, 0);
    tap("mainTaskBtn");
    pass(0.3);
    tap("rows/#18/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(milestones().getMainLevelNextTaskID(), 20021);
    EXPECT_EQ(text("mainTaskBtn/richText"), "还差3关");
}
