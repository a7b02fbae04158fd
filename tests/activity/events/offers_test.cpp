#include "standin/activity/events/offers.h"
#include "activity/events/offer_states.h"
#include "activity/events/windows.h"
#include "app/in_battle.h"
#include "base/times.h"
#include "common/hub/calendar.h"
#include "engine/stage.h"
#include "engine/widget.h"
#include "net/heartbeat.h"
#include "net/packet_mgr.h"
#include "protocol/festival.h"
#include "protocol/small_activities.h"
#include "protocol/star_plan.h"
#include "standin/refusals.h"
#include "standin/web_counter.h"
#include "tables/activity/ids.h"
#include "tests/activity/events/event_test.h"
#include "tests/morning.h"

namespace {

TEST_F(EventTest, EachWeekCardGoesByItselfAndByTheCardDay) {
    enter();
    do next_day();
    while (get_week_card_day() != 1);
    open_event(ACT_ZKHD_ID, WEEK_CRD_T2);
    EXPECT_EQ(text("ListView/#1/Button_get"), "未达成");
    tap("ListView/#0/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("ListView/#0/Button_get"), "特权领取");
    tap("ListView/#0/Button_get");
    EXPECT_EQ(text("ListView_2/#0"), "200");  // one day's, whatever the weekday
    tap("ActWeekCardBuyView/Button_buy");
    settle();
    EXPECT_FALSE(find("ActWeekCardBuyView"));
    tap("ListView/#0/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("ListView/#0/Button_get"), "已领取");
    for (const WeekCardType other : {WEEK_CRD_T1, WEEK_CRD_T3}) {
        EXPECT_TRUE(week_cards().getActWeekCardData(other)->is_locked());
        EXPECT_EQ(week_cards().getActWeekCardData(other)->first_open(1), 1);
    }

    pass_time(servers, 22 * 3'600);  // two in the night
    let_client_notice();
    EXPECT_TRUE(is_in_its_time(ACT_ZKHD_ID));
    EXPECT_EQ(get_week_card_day(), 1);
    pass_days(servers, 7);
    let_client_notice();
    EXPECT_EQ(get_week_card_day(), 1);
    EXPECT_EQ(text("ListView/#0/Button_get"), "领取");
    EXPECT_TRUE(find("Button_buy"));
}

TEST_F(EventTest, TheGoodGiftComesEveryDay) {
    enter_during(ACT_HLXZ_ID);
    open_event(SID_ACT_TIMED);
    tap("ListView_2/@好礼相赠");
    ASSERT_TRUE(wait_for("ActGiftGiveView"));
    pass(0.8);
    for (int day = 0; day < 2; ++day) {
        EXPECT_TRUE(getRedDotState(RID_LEFT_601090));
        tap("Button_get");
        EXPECT_TRUE(close_rewards());
        EXPECT_EQ(text("Button_get"), "已领取");
        EXPECT_FALSE(getRedDotState(RID_LEFT_601090));
        next_day();
        const int64_t into_its_day = (get_local_time() - getActTime(ACT_HLXZ_ID)->start) % 86'400;
        pass_time(servers, 86'400 - into_its_day);  // the event's begins at the server's hour, not at the device's
        let_client_notice();
    }
}

TEST_F(EventTest, AChaosGiftIsSoldOnceAndOnlyWhenItIsKnown) {
    enter_during(ACT_HDYX_ID);
    pass(kMorning);
    servers.on([](const JexMsgActChaosGiftMsg&) { return JexMsgActChaosGiftMsgAck{{REFUSED}}; });
    open_event(ACT_HDYX_ID);
    servers.answer_as_usual<JexMsgActChaosGiftMsg>();
    servers.push(JexMsgActChaosGiftMsgAck{{0, 77}});
    pass(0.3);
    EXPECT_FALSE(find("ActChaosGiftView"));  // the wish ended with its refusal
    open_event(ACT_HDYX_ID);
    EXPECT_FALSE(find("ActChaosGiftView/Button_get"));

    JexSendMsgToS(JexMsgActChaosGiftMsg{});
    pass(0.3);
    tap("Button_get");
    settle();
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("Button_get"), "已购买");
    EXPECT_FALSE(find_as<Widget>("Button_get")->touch_enabled());
}

TEST_F(EventTest, TheChaosHeroDoesntComeIntoABattleThatHasBegunMeanwhile) {
    without_mood();
    enter_during(ACT_HDYX_ID);
    servers.trouble.late = 8;
    open_event(ACT_HDYX_ID);
    set_battle_run(true);
    pass(10);
    EXPECT_FALSE(find("ActChaosGiftView"));
    set_battle_run(false);
}

TEST_F(EventTest, AChaosGiftIsntSoldBehindItsTime) {
    enter_during(ACT_HDYX_ID);
    open_event(ACT_HDYX_ID);
    EXPECT_FALSE(dimmed("Button_get"));
    set_act_time(ACT_HDYX_ID, [] { return TimeWindow{1, 2}; });
    pass(1.1);
    EXPECT_TRUE(dimmed("Button_get"));
    EXPECT_FALSE(find_as<Widget>("Button_get")->touch_enabled());
}

TEST_F(EventTest, TheNextChaosHeroComesThoughTheServersWeekBeginsLater) {
    constexpr int kLate = 10;  // behind the client's clock, and behind the day that the deals announce
    without_mood();
    servers.on([](const JxMsgHeartCS& beat) {
        return JxMsgHeartSC{beat.mKeepNum, beat.mPingMsec, static_cast<int32_t>(now_seconds()) + kLate};
    });
    servers.on([](const MsgCSDayBUY&) { return MsgSCDayBUY{.mRefTM = (daily_reset_in() + 86'400 - kLate) % 86'400}; });
    enter();
    while (get_week_day() != 7) next_day();
    pass_time(servers, daily_reset_in() - 30), pass(4);
    open(SID_ACT_TIMED), pass(90);
    EXPECT_TRUE(is_in_its_time(ACT_HDYX_ID));
    EXPECT_TRUE(find("ListView_2/@混沌英雄")) << describe_screen();
}

TEST_F(EventTest, TheFestivalClosesAtNoon) {
    without_mood();
    enter();
    settle();
    pass_time(servers, seconds_until_hour(12) - 10);
    account.of<FestivalEnd>().time = now_seconds() + 10;
    create_festival_view(), pass(5);
    EXPECT_TRUE(find("one_yuan/#0/Button_buy"));
    pass(15);
    EXPECT_TRUE(sees("活动已结束"));
    EXPECT_FALSE(find("one_yuan/#0/Button_buy"));
}

TEST_F(EventTest, WhatHasEndedWithoutAWordIsntPaidFor) {
    without_mood();
    enter([&] { web_counter_of(account)->set_balance(100); });
    settle();
    create_festival_view(), pass(1);
    account.of<FestivalEnd>().time = now_seconds();
    tap("one_yuan/#0/Button_buy"), settle();
    EXPECT_TRUE(account.of<PaidSoFar>().in_vain.empty());
    EXPECT_TRUE(sees("活动已结束"));
}

TEST_F(EventTest, TheOpeningChestWaitsForItsStage) {
    enter([&] { account.main_stage = 20; });
    open_event(ACT_KFQH_ID);
    tap("Button_get");
    EXPECT_NE(toast().find("主线60关"), std::string::npos);
    EXPECT_FALSE(getRedDotState(RID_LEFT_601080));

    account.main_stage = 60;
    enter_again();
    EXPECT_TRUE(wait_until([] { return getRedDotState(RID_LEFT_601080); }));
    tap("btmBTN/cityBTN");
    tap("MenuCity/kfqhBtn");
    pass(0.8);
    tap("Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_FALSE(find("kfqhBtn"));
    EXPECT_EQ(owned(108025), 1);
    EXPECT_FALSE(find("ActPub100View/Button_get"));
    EXPECT_FALSE(getRedDotState(RID_LEFT_601080));
}

TEST_F(EventTest, TheEntriesAtTheHallsTopPay) {
    const auto claim = [](std::string_view path) {
        pass(0.4);
        tap(path);
        EXPECT_TRUE(close_rewards()) << path;
    };
    enter();
    create_rank_svr_view();
    claim("ListView/#0/Button_get");
    EXPECT_EQ(text("ListView/#5/Button_get"), "已领取");
    go_back();

    open(SID_STAR_PLAN);
    claim("ListView/#0/Button_get");
    claim("item1/icon_bg");
    claim("ListView/#0/Button_get");
    go_back();
    open(SID_STAR_PLAN);
    EXPECT_TRUE(sees("提升英雄等级")) << "on the next tab where something can be claimed";
    go_back();

    create_festival_view();
    pass(0.4);
    tap("one_yuan/#0/Button_buy");
    settle();
    EXPECT_TRUE(close_rewards());
    EXPECT_TRUE(find("one_yuan/#0/Image_buy"));
    for (const auto& [tab, button] : {std::pair<std::string, std::string>{"商城", "gm_shop/#0/Button_buy"},
                                      {"碎片", "fragments/#0/Button_get"},
                                      {"好礼", "gift_page/Button_get"},
                                      {"周卡", "ListView/#0/Button_get"}}) {
        tap("tabs/@" + tab);
        claim(button);
    }
    EXPECT_EQ(text("ListView/#0/Button_get"), "特权领取");
}

TEST_F(EventTest, AFestivalWareThatIsRefusedIsAskedForAnew) {
    enter();
    create_festival_view();
    tap("tabs/@商城");
    pass(0.4);
    int32_t sold_out = 0;
    servers.on([&](const CSLumGMShopBuy& ask) { return SCLumGMShopBuy{NO_TRIES_LEFT, sold_out = ask.mGoodId}; });
    servers.on([&](const CSLumGMShopREQ&) {
        SCLumGMShopREQ shop;
        shop.mGifts = {{sold_out, 0}};
        return shop;
    });
    tap("gm_shop/#0/Button_buy");
    EXPECT_EQ(toast(), "购买失败");
    EXPECT_TRUE(wait_until([] { return !find("gm_shop/#0/Button_buy"); }));
}

TEST_F(EventTest, ADoubleTapBuysAWareOnceThoughItsGainsComeAfterTheAnswer) {
    without_mood();
    enter([&] { account.items[ITM_MY_GEMS] = 1000; });
    create_festival_view();
    tap("tabs/@商城");
    pass(0.8);
    const Node& price = *find("gm_shop/#0/Button_buy");
    const Vec2 middle = price.to_world({price.size().w / 2, price.size().h / 2});
    servers.trouble.mood = 3;
    for (int i = 0; i < 2; ++i) {
        stage().finger_down(0, middle);
        pass(0.07);
        stage().finger_up(0, middle);
        pass(0.18);
    }
    EXPECT_TRUE(sit_out_show());
    EXPECT_EQ(asked<CSLumGMShopBuy>(), 1);
}

TEST_F(EventTest, WhoIsRefusedAtTheHallsTopIsShownHowItStands) {
    enter();
    servers.on([](const CSPickUsePrz&) { return SCPickUsePrz{REFUSED}; });
    servers.on([](const CSPlanCaiPz&) { return SCPlanCaiPz{REFUSED}; });
    const auto is_shown = [&](const auto& count) {
        pass(0.8);
        const int before = count();
        tap("ListView/#0/Button_get");
        const bool told =
            wait_until([] { return toast() == "领取失败"; }) && wait_until([&] { return count() > before; });
        return go_back(), told;
    };
    create_rank_svr_view();
    EXPECT_TRUE(is_shown([&] { return asked<CSRnkUseGET>(); }));
    open(SID_STAR_PLAN);
    EXPECT_TRUE(is_shown([&] { return asked<CSPCAllSQ>(); }));
}

TEST_F(EventTest, TheRaceCountsSomethingElseEveryWeek) {
    without_mood();  // the servers don't know of its last line, and tell the true one later
    enter();
    tap("btmBTN/cityBTN");
    for (const char* counts : {"钻石", "心愿招募", "许愿"}) {
        tap("RnkEntry/btn");
        pass(1);
        EXPECT_NE(text("Label_line").find(counts), std::string::npos) << text("Label_line");
        EXPECT_NE(text("ListView").find(counts), std::string::npos);
        go_back();
        do next_day();
        while (get_week_day() != 1);
    }
    servers.push(SCRnkUseGET{0, {.mRnkId = 9, .mCosts = {{10, REWARD_READY}}}});
    pass(1.2);
    EXPECT_FALSE(find("RnkEntry/btn")) << "nobody knows what counts there";
}

}  // namespace
