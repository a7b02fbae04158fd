#include "base/times.h"
#include "battle/course/opponent.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/kit/top_panel.h"
#include "gifts/gift_list.h"
#include "gifts/menu_news.h"
#include "gifts/windows.h"
#include "hall/hall_test.h"
#include "hall/menu_buttons.h"
#include "hall/menu_items.h"
#include "protocol/gift.h"
#include "protocol/recharge.h"
#include "tables/activity/ids.h"
#include "tables/gifts/ids.h"

TEST_F(HallTest, LimitedGiftsCountDownToTheirOwnEnd) {
    without_mood();
    JexMsgLimitGiftDataMsgAck gifts{.mItemList = {{.mID = 2, .mEndTime = 90}, {.mID = 1, .mEndTime = 60}}};
    servers.on([&](const JexMsgLimitGiftDataMsg&) { return gifts; });
    enter_hall();
    EXPECT_EQ(text("leftBTN/LimitBtn/timeLable").substr(0, 7), "00:00:5");
    pass(30);
    servers.push(JexMsgLimitGiftDataMsgAck{.mRet = 5, .mItemList = gifts.mItemList});  // a refusal starts no clock anew
    pass(20);
    EXPECT_EQ(text("leftBTN/LimitBtn/timeLable").substr(0, 7), "00:00:0");
    pass(20);
    EXPECT_EQ(text("leftBTN/LimitBtn/timeLable").substr(0, 7), "00:00:1");  // the other gift's
    pass(20);
    EXPECT_FALSE(find("leftBTN/LimitBtn"));
}

TEST_F(HallTest, MenusFollowWhatTheServerSays) {
    enter_hall();
    tap("btmBTN/cityBTN");
    EXPECT_TRUE(find("MenuCity/rechargeBtn"));
    EXPECT_FALSE(find("MenuCity/mrczBtn"));
    servers.push(JexMsgRechargeGiftDataMsgAck{.mGiftList = {{1, REWARD_TAKEN}, {2, REWARD_TAKEN}}});
    servers.push(JexMsgActKFQHOpMsgAck{.mState = 1});
    pass(0.5);
    EXPECT_FALSE(find("MenuCity/rechargeBtn") || find("MenuCity/kfqhBtn"));
    EXPECT_TRUE(find("MenuCity/mrczBtn"));

    setRedDotState(RID_FULI_601000, true);
    tap("MenuCity/upBtn");  // folded, two stay
    EXPECT_TRUE(find("MenuCity/mrczBtn"));
    EXPECT_FALSE(find("MenuCity/fuliBtn"));
    EXPECT_TRUE(find("MenuCity/tipNode")) << "something waits in the welfare";
    servers.push(JexMsgActKFQHOpMsgAck{.mState = 0});
    pass(0.5);
    EXPECT_TRUE(find("MenuCity/kfqhBtn")) << "a new button unfolds it";
    EXPECT_FALSE(find("MenuCity/tipNode"));
}

TEST_F(HallTest, TheCitysMenuAsksAgainWithoutBlinking) {
    enter_hall();
    tap("btmBTN/cityBTN");
    const Node* button = find("MenuCity/7DayBtn");
    ASSERT_TRUE(button);
    pass(1);  // of what both menus ask in one moment, one question goes out
    const int asked = servers.count_asked(JexMsgActSevenDayGiftMsg::kId);
    events().raise(EVN_CITY_MENU);
    EXPECT_EQ(find("MenuCity/7DayBtn"), button);
    pass(0.3);
    EXPECT_EQ(servers.count_asked(JexMsgActSevenDayGiftMsg::kId), asked + 1);
}

TEST_F(HallTest, OnlyALimitedGiftThatIsNewOpensByItself) {
    std::vector<int32_t> pages;
    get_main_ctrl().add(SID_SXLB, [&](const OpenRequest& request) { pages.push_back(request.page); });
    enter_hall();
    EXPECT_TRUE(pages.empty()) << "what was there at the login";
    const JexMsgLimitGiftDataMsgAck gifts{.mItemList = {{.mID = 1, .mEndTime = 60}, {.mID = 7, .mEndTime = 60}}};
    servers.push(gifts);
    servers.push(gifts);
    pass(0.3);
    tap("leftBTN/LimitBtn/btn");
    EXPECT_EQ(pages, (std::vector{1, 0}));
}

TEST_F(HallTest, ALimitedGiftThatItsOwnWindowShowsDoesntOpenItAgain) {
    JexMsgLimitGiftDataMsgAck gifts{.mItemList = {{.mID = 130001, .mEndTime = 600}}};
    servers.on([&](const JexMsgLimitGiftDataMsg&) { return gifts; });
    enter_hall();
    gifts.mItemList.push_back({.mID = 130002, .mEndTime = 700});
    tap("leftBTN/LimitBtn/btn");  // which asks for the newest
    ASSERT_TRUE(wait_for("Button_you"));
    tap_outside();
    pass(3);
    EXPECT_FALSE(checkLimitGiftViewIsOpen());
}

TEST_F(HallTest, WhatTheTableWantsToBeSeenOpensOnceADay) {
    int opened = 0;
    get_main_ctrl().add(SID_SCHD, [&](const OpenRequest&) { ++opened; });
    pass_gate();
    table_of<CfgMenuITM>().load_text("sysID,itmNm,isTk\n50200,rechargeBtn,1\n");
    pass(5);
    EXPECT_EQ(opened, 1);
    events().raise(EVN_CITY_MENU);
    pass(3);
    EXPECT_EQ(opened, 1);
}

TEST_F(HallTest, OnlineRewardsRipenAndMakeWayWhenTheirTimeIsOver) {
    without_mood();
    servers.on([](const JexMsgSLZXDataMsg&) { return JexMsgSLZXDataMsgAck{}; });
    enter_hall();
    tap("btmBTN/cityBTN");
    pass(2);
    EXPECT_EQ(text("MenuCity/OnlineBtn/time_label").substr(0, 4), "00:5");
    EXPECT_FALSE(getRedDotState(RID_LEFT_601040));
    game_clock().step(62);
    pass(0.5);
    EXPECT_EQ(text("MenuCity/OnlineBtn/time_label"), "");
    EXPECT_TRUE(getRedDotState(RID_LEFT_601040));

    servers.push(JexMsgOnlineDataMsgAck{.mActEndTime = static_cast<int32_t>(get_local_time()) - 598});
    pass(1);
    EXPECT_EQ(servers.count_asked(JexMsgOnlineGetMsg::kId), 0) << "ten minutes of grace";
    pass(3);
    EXPECT_FALSE(find("MenuCity/OnlineBtn"));
    EXPECT_FALSE(getRedDotState(RID_LEFT_601040));
    EXPECT_TRUE(find("MenuCity/SLZXBtn"));
}

TEST_F(HallTest, TheSeventhLoginsGiftStaysForItsDay) {
    servers.on([](const JexMsgActSevenDayGiftMsg&) { return JexMsgActSevenDayGiftMsgAck{.mLoginDay = 7}; });
    enter_hall();
    MenuButtons buttons([] {});
    buttons.build();
    buttons.updateGiftBtn(SID_ACT_7DAY);
    EXPECT_TRUE(buttons.holds("7DayBtn"));
    set_server_time(get_local_time() + 86'400);
    buttons.look_at_clocks();
    EXPECT_FALSE(buttons.holds("7DayBtn"));
}

TEST_F(HallTest, AMenuIsBuiltByItsTable) {
    servers.account.main_stage = 5;  // welfare is open, events and the novice's gift are not
    enter_hall();
    table_of<CfgMenuITM>().load_text(
        "IsShow,sysID,itmNm,itmOnly\n"
        "0,50100,earlierRow,\n"
        "0,50100,fuliBtn,\n"
        "1,50406,xshouBtn,\n"
        "0,50400,activityBtn,\n"
        "0,71100,chaoZBtn,fuliBtn\n"
        "0,71200,nobodysBtn,\n"
        "0,53400,hdunsBtn,\n");
    MenuButtons buttons([] {});
    buttons.build();
    for (const char* name : {"fuliBtn", "xshouBtn"}) EXPECT_TRUE(buttons.holds(name)) << name;
    for (const char* name : {"earlierRow", "activityBtn", "chaoZBtn", "nobodysBtn", "hdunsBtn"}) {
        EXPECT_FALSE(buttons.holds(name)) << name;
    }
    buttons.add_more_btns();
    EXPECT_TRUE(buttons.holds("hdunsBtn")) << "once he can be had, he only comes afterwards";
}

TEST_F(HallTest, AGiftsButtonBearsTheDotThatItHasInTheShop) {
    enter_hall();
    for (const GiftCard& card : getAllShowGiftList()) {
        for (const GiftEntry* gift : card) {
            if (const CfgMenuITM* button = get_item_menu(gift->systemID))
                EXPECT_EQ(button->mRedID, gift->redID) << gift->title();
        }
    }
}

TEST_F(HallTest, TopPanelShowsOneThingAtATime) {
    std::string closed;
    const auto show = [&](const std::string& name) {
        auto thing = make_node<Node>();
        thing->set_position({400, 800});
        show_top_panel([&closed, name] { closed += name; }, std::move(thing));
    };
    show("chest ");
    show("bag ");
    EXPECT_EQ(find("cnts")->to_world({}), (Vec2{400, 800}));
    stage().finger_down(0, {20, 20});
    stage().finger_up(0, {20, 20});
    pass(0.1);
    EXPECT_FALSE(find("TopVew"));
    show("box ");
    remove_top_panel();
    EXPECT_EQ(closed, "bag ");
}

TEST_F(HallTest, AnOpponentIsCompleteWithHisUnits) {
    without_mood();
    enter_hall();
    int64_t heroes = 0;
    const auto ready = events().on(
        PVP_TEAM_EVENT, [&](const QvPlayerTeam& team) { heroes = static_cast<int64_t>(team.mHeroBag.size()); });
    int asked = 0;
    servers.on([&](const JexUserHeroGetReq&) { ++asked; });
    const JxTeamGetRst team{.mPlyID = 77,
                            .mTeams = {{.mKindID = 1, .mstrHero = "1,5,10101,9,3|", .mTeamType = TEAM_FOR_DEFEN}}};
    const auto heroes_of = [](int64_t player) { return JexUserHeroGetRst{.mUid = player, .mHeros = {{.mDbID = 5}}}; };
    opponent_collector().expect(77, 1);
    servers.push(team);
    servers.push(team);  // one at a time
    pass(0.5);
    EXPECT_EQ(asked, 1);
    servers.push(heroes_of(78));
    pass(0.5);
    EXPECT_EQ(heroes, 0);
    servers.push(heroes_of(77));
    pass(0.5);
    EXPECT_EQ(heroes, 1);
}
