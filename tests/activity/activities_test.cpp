#include "activity/celebration/state.h"
#include "activity/hunt/shuffle.h"
#include "activity/hunt/state.h"
#include "activity/kit/highlight_run.h"
#include "base/game_day.h"
#include "base/times.h"
#include "common/hub/calendar.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "protocol/opening_week.h"
#include "protocol/small_activities.h"
#include "protocol/treasure_hunt.h"
#include "standin/activity/celebration.h"
#include "standin/activity/hunt.h"
#include "standin/activity/rounds.h"
#include "standin/deeds.h"
#include "standin/refusals.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/activity/ids.h"
#include "tests/game_test.h"
#include "tests/morning.h"

namespace {

class Activities : public GameTest {
protected:
    void celebrate(int32_t system) {
        enter();
        pass_to_celebration(servers, 2, 1);
        pass(3);
        open(SID_ACT_KFQD);
        open(system);
        pass(0.6);
    }
    void visit(int32_t system) {
        enter();
        pass_to_event(servers, system);
        pass(3);
        get_main_ctrl().open_window(system);
        pass(0.6);
    }
};

}  // namespace

TEST(HighlightRun, EndsOnItsTargetAndIsSlowestAtItsEnds) {
    const HighlightRun run{.places = 10, .laps = 3, .target = 3};
    const auto steps = run.steps();
    ASSERT_EQ(steps.size(), 34u);
    EXPECT_EQ(steps.back().place, 3u);
    EXPECT_NEAR(run.duration(), 5.25, 1e-9);
    EXPECT_GT(steps[1].time - steps[0].time, 2 * (steps[17].time - steps[16].time));
}

TEST(HuntShuffle, NoTwoCoversMeetOnTheRings) {
    std::set<std::pair<long, long>> places;
    for (int cell = 0; cell < 36; ++cell) {
        const Vec2 at = place_in_shuffle(cell % 6, cell / 6, 1.95);
        places.insert({std::lround(at.x), std::lround(at.y)});
    }
    EXPECT_EQ(places.size(), 36u);
}

TEST_F(Activities, ABountyReplyChangesItsOwnRowAndLaterDaysStayShut) {
    without_mood();  // a late list sorts the rows anew
    celebrate(ACT_BOUNTY_ID);
    tap("Button_3");
    EXPECT_EQ(toast(), "该内容2天后开启");
    tap("ListView_1/#0/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("ListView_1/#0/Button_get"), "已领取");
    did(servers, Deed::FastIdle);
    pass(0.3);
    EXPECT_EQ(text("ListView_1/#0/Button_get"), "领取");
    tap("ListView_1/?酒馆招募/Button_get");
    EXPECT_FALSE(sees("七日悬赏"));
}

TEST_F(Activities, ThePyramidSpendsOnceForADoubleTapAndRunsEmpty) {
    celebrate(ACT_PYRAMID_ID);
    for (int draw = 1; draw <= 10; ++draw) {
        tap("Button_get");
        tap("Button_get");
        ASSERT_EQ(asked<JexMsgActPyramidGetMsg>(), draw);
        pass(0.45 * (11 - draw));
        ASSERT_TRUE(close_rewards());
    }
    tap("Button_get");
    EXPECT_EQ(toast(), "已经全部抽取过了");
}

TEST_F(Activities, TheLastHelpTaskFreesTheGrandPrize) {
    celebrate(ACT_HELP_ID);
    tap("Button_get");
    EXPECT_EQ(toast(), "需完成以上全部任务才能领取");
    did(servers, Deed::FastIdle, 4);
    did(servers, Deed::Draw, 10);
    pass(0.5);
    tap("Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("Button_get"), "已领取");
}

TEST_F(Activities, TheTrialSellsToItsLimitAndComesBackAfterTheFight) {
    celebrate(ACT_TRIAL_ID);
    for (int pack = 0; pack < 2; ++pack) {
        EXPECT_TRUE(find("Button_gift"));
        pay_for(servers, {.product = 504042});
        EXPECT_TRUE(close_rewards());
    }
    EXPECT_FALSE(find("Button_gift"));
    tap("Button_go");
    pass(1.5);
    tap("btnStart");
    ASSERT_TRUE(wait_for("btnFast"));
    EXPECT_FALSE(find("Button_go"));
    ASSERT_TRUE(wait_for("Label_max", 90));
    EXPECT_GT(celebration().getHeroTrialMaxDamage(), 0);
    EXPECT_TRUE(celebration().trial_tasks().any_ready());
}

TEST_F(Activities, WhatTheCelebrationSellsEndsWithIt) {
    celebrate(ACT_TRIAL_ID);
    pass_to_celebration(servers, 2, 7);
    pass(3);
    tap("Button_gift");
    servers.on([](const JexMsgActKFQinDianDataMsg&) { return JexMsgActKFQinDianDataMsgAck{REFUSED}; });
    pass_days(servers);
    pass(3);
    tap("Button_buy");
    EXPECT_EQ(toast(), "活动已结束");
    open(G_XSLB_SYS_ID);
    pass(1);
    EXPECT_EQ(text("Label_time"), "已结束");
    tap("ListView_1/#0/Button_buy");
    EXPECT_EQ(toast(), "活动已结束");
}

TEST_F(Activities, TheCelebrationsEndStaysThoughTheServerIsSomeSecondsAhead) {
    enter();
    pass_to_celebration(servers, 2, 3), pass(3);
    const int64_t end = celebration().end();
    EXPECT_EQ(end, next_game_day(get_local_time()) + 4 * 86'400);
    for (const int32_t tomorrow : {4, 5}) {
        pass_time(servers, daily_reset_in() - 10), pass(5);
        servers.push(JexMsgActKFQinDianDataMsgAck{.mMonth = 2, .mCurDay = tomorrow});
        pass(1);
        EXPECT_EQ(celebration().end(), end);
        pass(kMorning);
        EXPECT_EQ(celebration().end(), end);
    }
}

TEST_F(Activities, APeriodWithoutEventsIsNotOffered) {
    servers.on(
        [](const JexMsgActKFQinDianDataMsg&) { return JexMsgActKFQinDianDataMsgAck{.mMonth = 4, .mCurDay = 1}; });
    enter();
    pass(1);
    EXPECT_FALSE(is_in_its_time(G_XSLB_SYS_ID) || find("xshouBtn"));
    open(SID_ACT_KFQD);
    EXPECT_TRUE(sees("日常活动"));
    EXPECT_FALSE(sees("开服活动") || getRedDotState(RID_ACT_602100));
    servers.push(JexMsgActKFQinDianDataMsgAck{.mMonth = 3, .mCurDay = 1});
    EXPECT_TRUE(wait_until(
        [] { return sees("开服活动") && is_in_its_time(G_XSLB_SYS_ID) && getRedDotState(RID_ACT_602100); }));
    servers.push(JexMsgActKFQinDianDataMsgAck{REFUSED});
    pass(0.5);
    EXPECT_FALSE(getRedDotState(RID_ACT_602100)) << "the last period is over";
}

TEST_F(Activities, TheHuntDeclinesOneGateTakesTheNextAndKeepsTheChoice) {
    visit(ACT_YJXB_ID);
    tap("Button_start");
    EXPECT_EQ(toast(), "请先设置满3个宝物");
    tap("icon_bg_1");
    for (const char* thing : {"ListView/#1/thing", "ListView/#2/thing", "ListView/#3/thing"}) tap(thing);
    tap("Button_ok");
    const auto chosen = treasure_hunt().choice();
    tap("Button_start");
    pass(2.6);
    hunt_round(servers).hidden = {chosen[0], chosen[1], 5};

    servers.on([](const JexMsgTreasureOpenMsg&) { return JexMsgTreasureOpenMsgAck{REFUSED}; });
    tap("sel_icon3");
    pass(0.5);
    servers.answer_as_usual<JexMsgTreasureOpenMsg>();
    tap("sel_icon1");
    ASSERT_TRUE(close_rewards());
    tap("sel_icon2");
    pass(0.3);
    EXPECT_EQ(box(), "是否放弃前往下一层,继续寻宝");
    confirm();
    ASSERT_TRUE(close_rewards());
    EXPECT_EQ(hunt_round(servers).found[0], -chosen[0]);
    servers.trouble.late = 1;
    tap("chuansongmen");
    confirm();
    for (int touch = 0; touch < 6 && !sees("遗迹寻宝·层2"); ++touch) {
        tap("sel_icon5"), pass(0.3);
        EXPECT_EQ(box(), "") << "he has left its stones behind";
    }
    EXPECT_TRUE(wait_until([] { return sees("遗迹寻宝·层2"); }));
    EXPECT_EQ(treasure_hunt().choice(), chosen);
}

TEST_F(Activities, AnEventsDotsGoOutWithIt) {
    const std::pair<int32_t, std::vector<int32_t>> events[] = {{ACT_YJXB_ID, {RID_ACT_602310, RID_ACT_602320}},
                                                               {ACT_RCDH_ID, {RID_ACT_602240}},
                                                               {ACT_SMMZ_ID, {RID_ACT_602220}}};
    enter();
    for (const auto& [event, dots] : events) {
        pass_to_event(servers, event);
        pass(kMorning);
        did(servers, Deed::Draw, 5);
        pass(1);
        for (const int32_t dot : dots) EXPECT_TRUE(getRedDotState(dot)) << dot;
        while (is_in_its_time(event)) pass_days(servers), pass(5);
        for (const int32_t dot : dots) EXPECT_FALSE(getRedDotState(dot)) << dot;
    }
}

TEST_F(Activities, ASlowServerKeepsNobodyFromReadingWhatIsKnown) {
    without_mood();
    enter();
    const auto expect_at_once = [this](int32_t system, const char* part) {
        servers.trouble.late = 4;
        open(system), pass(0.5);
        const std::string known = find(part) ? text(part) : "";
        servers.trouble.late = 0;
        pass(5);
        EXPECT_EQ(text(part), known) << system;
        EXPECT_NE(known, "") << system;
        go_back(), pass(0.5);
    };
    pass_to_celebration(servers, 2, 1), pass(kMorning);
    for (const auto& [system, part] : {std::pair{ACT_BOUNTY_ID, "ListView_1"},
                                       {ACT_PYRAMID_ID, "Button_get"},
                                       {ACT_HELP_ID, "reward_1"},
                                       {ACT_TRIAL_ID, "Label_time"},
                                       {int32_t{G_XSLB_SYS_ID}, "ListView_1"},
                                       {int32_t{SID_ACT_7DAY}, "item1"}})
        expect_at_once(system, part);
    for (const auto& [system, part] : {std::pair{ACT_YJXB_ID, "Label_time"},
                                       {ACT_YJTH_ID, "ListView"},
                                       {ACT_RCDH_ID, "ListView_1"},
                                       {ACT_XSTH_ID, "ListView"},
                                       {ACT_SMMZ_ID, "Label_time"}}) {
        pass_to_event(servers, system), pass(kMorning);
        expect_at_once(system, part);
    }
}

TEST_F(Activities, AnExchangeThatIsUsedUpGoesLast) {
    visit(ACT_RCDH_ID);
    const int64_t coins = owned(108007);
    EXPECT_FALSE(dimmed("ListView_1/#0/Button_get")) << "too dear, but it leads to the coins";
    tap("ListView_1/#1/Button_get");
    tap("Button_add");
    EXPECT_EQ(text("Label_useNum"), "2/2");
    tap("btn_4");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(108007), coins - 240);
    EXPECT_EQ(text("ListView_1/#6/Button_get"), "已兑完");
}

TEST_F(Activities, AnExchangeIsntMadeTwiceWhereItsAnswerIsLost) {
    visit(ACT_RCDH_ID);
    servers.trouble.late = 4;
    tap("ListView_1/#1/Button_get"), tap("btn_4");
    reconnect();
    pass(2);  // he is back in the game, and still sees what he had before
    tap("ListView_1/#1/Button_get"), tap("btn_4");
    EXPECT_EQ(toast(), "上一次操作还在处理，请稍候");
    EXPECT_EQ(asked<JexMsgActDuiHuanGetMsg>(), 1);
}

TEST_F(Activities, NobodyHearsThatAnExchangeIsOverWhoHasntAsked) {
    visit(ACT_EXCH_ID);
    servers.on([](const MsgCSExchGET&) { return MsgSCExchGET{REFUSED}; });
    const int before = asked<MsgCSExchGET>();
    pass(6 * 60);  // the open window looks again
    EXPECT_GT(asked<MsgCSExchGET>(), before);
    EXPECT_EQ(toast(), "");
    open(ACT_EXCH_ID);
    EXPECT_TRUE(wait_until([] { return toast() == "闪耀兑换数据获取失败"; }));
}

TEST_F(Activities, AMazeTaskLightsInTheOpenWindowAndFillsItsChest) {
    visit(ACT_SMMZ_ID);
    EXPECT_FALSE(find("mask_3/mark"));
    did(servers, Deed::Draw, 5);
    EXPECT_TRUE(wait_for("mask_3/mark"));
    for (const char* goal : {"mask_3", "box_1"}) {
        tap(std::string("body/") + goal);
        tap("Button_get");
        EXPECT_TRUE(close_rewards()) << goal;
    }
    EXPECT_TRUE(find("mask_3/tick"));
}
