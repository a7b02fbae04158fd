#include "engine/progress.h"
#include "mini_games/cards.h"
#include "net/packet_mgr.h"
#include "protocol/territory_site.h"
#include "standin/refusals.h"
#include "territory/territory_news.h"
#include "tests/territory/land_test.h"

TEST_F(LandTest, ASpringGivesItsBuffUntilItCools) {
    enter_land();
    open_site(31001);
    servers.trouble.late = 1;
    tap("Button_use");
    tap("Button_buff");
    EXPECT_TRUE(wait_for("Panel_buff/ListView_28/#0")) << "also in a panel that was open before";
    servers.trouble.late = 0;
    pass_time(servers, 1800);  // the device's clock stays behind
    open_site(31001);
    EXPECT_TRUE(text("Label_power").starts_with("01:29:")) << text("Label_power");
    pass_time(servers, 5400);
    pass(0.5);
    EXPECT_TRUE(getUsingBuff().empty());
    open_site(31001);
    tap("Button_use");
    EXPECT_EQ(toast(), "温泉还没有热起来");
}

TEST_F(LandTest, AMarketExchangesOnceForATap) {
    enter_land([&] { account.items[ITM_MY_GOLD] = 100'000; });
    open_site(41001);
    ASSERT_TRUE(wait_for("Panel_exchange/#0"));
    tap("Button_exchange");
    EXPECT_EQ(toast(), "请选择需要兑换的物品");
    for (int i = 0; i < 3; ++i) tap("Panel_exchange/#0/Button_add");
    tap("Button_exchange");
    EXPECT_EQ(toast(), "道具不足，请及时补充");
    tap("Panel_exchange/#0/Button_sub");
    tap("Panel_exchange/#1/Button_add");
    tap("Button_exchange");
    EXPECT_EQ(text("Panel_exchange/#0/Label_num"), "2/4") << "together they cost too much; the picks stay";

    tap("Panel_exchange/#1/Button_sub");
    servers.trouble.late = 0.8;
    tap("Button_exchange");
    tap("Button_exchange");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(ITM_MY_GOLD), 20'000);
    EXPECT_EQ(text("Panel_exchange/#0/Label_num"), "0/2");

    land.markets[41001].mExchangeList.resize(1);
    ask_for_details(41001);
    pass(1);
    EXPECT_EQ(rows("Panel_exchange"), 1);
}

TEST_F(LandTest, EventsAreWonAndTakenAndComeAgain) {
    enter_land([&] { land.events[71007].mState = land.events[71005].mState = EVENT_OPEN; });
    open_site(71001);
    fight();
    open_site(71001);
    await("Button_buy");
    tap("Button_buy");
    EXPECT_TRUE(close_rewards());
    EXPECT_FALSE(find("site_71001"));

    const int64_t gems = owned(ITM_MY_GEMS);
    for (int taken = 0; taken < 3; ++taken) {
        open_site(71007);
        await("Button_buy");
        EXPECT_EQ(find("Image_diamondBg") != nullptr, taken > 0);
        tap("Button_buy");
        EXPECT_TRUE(close_rewards());
    }
    EXPECT_EQ(owned(ITM_MY_GEMS), gems - 2 * 30);
    open_site(71007);
    EXPECT_TRUE(wait_for("Label_soldOut") && !find("Button_buy"));
    go_back();

    open_site(71005);
    await("Button_go");
    tap("Button_go");
    EXPECT_EQ(toast(), "邀请成功");
    EXPECT_GT(land.inns[15001].mInnGuestList[2].mDishes, 0);

    pass_days(servers);
    ASSERT_TRUE(wait_for("event_tip"));
    open_site(71001);
    EXPECT_TRUE(find("Button_challenge"));
}

TEST_F(LandTest, NothingIsBoughtBeforeItsPriceIsKnown) {
    enter_land([&] { land.events[71007].mState = EVENT_OPEN, land.events[71007].mRewardCount = 1; });
    servers.on([](const JxGetLandInfoMsg&) {});
    open_site(71007);
    servers.answer_as_usual<JxGetLandInfoMsg>();
    tap("Button_buy");
    await("Button_buy");
    EXPECT_EQ(asked<JxEventRewardMsg>(), 0);
    EXPECT_EQ(text("Label_diamondValue"), "30");
}

TEST_F(LandTest, WhatWaitsForNewsOfItsSiteIsGrey) {
    without_mood();
    enter_land([&] { land.events[71005].mState = EVENT_OPEN; });
    for (const auto& [site, button] : {std::pair{21001, "Button_dispatch"}, {71005, "Button_receive"}}) {
        servers.on([](const JxGetLandInfoMsg&) {});
        open_site(site);
        EXPECT_TRUE(dimmed(button)) << site;
        servers.answer_as_usual<JxGetLandInfoMsg>();
        tap(button);  // asks once more
        await(button);
        go_back();
    }
    EXPECT_EQ(asked<JxDispatchMinerMsg>() + asked<JxEventRewardMsg>(), 0);
}

TEST_F(LandTest, AMarketFillsAfterABreak) {
    enter_land();
    servers.trouble.silent = true;
    open_site(41001);
    EXPECT_EQ(rows("Panel_exchange"), 0);
    servers.trouble.silent = false;
    reconnect();
    EXPECT_EQ(rows("Panel_exchange"), 3);

    for (int i = 0; i < 2; ++i) tap("Panel_exchange/#0/Button_add"), tap("Panel_exchange/#1/Button_add");
    land.markets[41001].mExchangeList[0].mHadExchangeNum = 3;  // on another device
    reconnect();
    EXPECT_EQ(text("Panel_exchange/#0/Label_num"), "1/1");
    EXPECT_EQ(text("Panel_exchange/#1/Label_num"), "2/4");
}

TEST_F(LandTest, AGuestIsCookedForAlsoWhileAnotherOneComesIn) {
    enter_land();
    tap("site_15001/clickNode");
    ASSERT_TRUE(wait_for("item1/Button_fool"));
    tap("item1/Button_fool");
    servers.trouble.late = 3;
    pass_time(servers, 21);
    ASSERT_TRUE(wait_until([] { return get_packet_mgr().is_under_way(JxOpInnMsg::kId); }));
    tap("Button_cook");
    EXPECT_TRUE(find("InnCooking"));
}

TEST_F(LandTest, WhoWasServedOnAnotherDeviceIsGoneAfterARefusal) {
    enter_land();
    tap("site_15001/clickNode");
    ASSERT_TRUE(wait_for("item1/Button_fool"));
    servers.on([](const JxOpInnMsg& ask) { return JxOpInnMsgAck{ask.mTerritoryId, ask.mOptType, REFUSED}; });
    pass_time(servers, 21);
    EXPECT_TRUE(wait_until([this] { return asked<JxOpInnMsg>() > 0; }));
    pass(0.2);
    EXPECT_EQ(toast(), "") << "guests come by themselves";
    land.inns[15001].mInnGuestList[0].mDishes = 0;
    tap("item1/Button_fool"), tap("Button_refuse"), tap_outside(), pass(kSlowestNews);
    EXPECT_FALSE(find("item1/Button_fool"));
}

TEST_F(LandTest, TheInnCooksAndDeclines) {
    enter_land([&] { land.inns[15001].mRefuseTime = 2; });
    tap("site_15001/clickNode");
    ASSERT_TRUE(wait_for("item1/Button_fool"));
    const int32_t dish = land.inns[15001].mInnGuestList[0].mDishes;
    tap("item1/Button_fool");
    servers.push(JxOpInnMsgAck{15001, INN_ENTRY, 9999});
    tap("Button_cook");
    EXPECT_EQ(toast(), "") << "the inn's own timer";
    ASSERT_TRUE(wait_for("Slider_19"));
    wait_until([] { return find_as<Progress>("Slider_19")->percent() >= 71; });
    tap("Button_finish");
    EXPECT_EQ(text("Label_result"), "完美");
    servers.trouble.late = 2;
    tap("Button_go");
    tap_outside();
    tap("item1/Button_fool");
    tap("Button_cook");
    EXPECT_FALSE(find("InnCooking")) << "he is being served";
    EXPECT_TRUE(close_rewards());
    servers.trouble.late = 0;
    EXPECT_FALSE(find("item1/Button_fool"));
    EXPECT_EQ(get_card_count(dish), 1) << "the album has no other way to it";

    const int64_t gems = owned(ITM_MY_GEMS);
    tap("item2/Button_fool");
    tap("Button_refuse");
    EXPECT_EQ(owned(ITM_MY_GEMS), gems);
    pass_time(servers, 21);
    ASSERT_TRUE(wait_for("item1/Button_fool", 2));
    tap("item1/Button_fool");
    tap("Button_refuse");
    EXPECT_EQ(owned(ITM_MY_GEMS), gems - 10);

    pass_time(servers, 21);
    ASSERT_TRUE(wait_for("item1/Button_fool", 2));
    tap("item1/Button_fool");
    pass_time(servers, 61);
    EXPECT_TRUE(wait_until([] { return !find("InnFoodInfo"); }, 2));
    EXPECT_EQ(toast(), "客人已离开");

    pass_time(servers, 21);
    ASSERT_TRUE(wait_for("item1/Button_fool", 2));
    tap("item1/Button_fool");
    land.inns[15001].mInnGuestList[0].mDishes = 0;  // declined, and the answer went with the line
    reconnect();
    EXPECT_FALSE(find("InnFoodInfo"));
}
