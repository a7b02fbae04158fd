#include <set>

#include "common/hub/calendar.h"
#include "common/hub/likes.h"
#include "common/hub/red_dot.h"
#include "common/hub/server_day.h"
#include "engine/image.h"
#include "net/packet_mgr.h"
#include "player/change_bag.h"
#include "protocol/bag.h"
#include "protocol/maze.h"
#include "protocol/mini_game.h"
#include "protocol/territory_tax.h"
#include "tables/activity/ids.h"
#include "tables/arena/ids.h"
#include "tables/double_reward/ids.h"
#include "tables/instances/dragon.h"
#include "tables/instances/ids.h"
#include "tables/mini_games/ids.h"
#include "tables/module_rules.h"
#include "tables/territory/ids.h"
#include "territory/tab/way_back.h"
#include "territory/territory_news.h"
#include "tests/territory/land_test.h"

TEST_F(LandTest, TheTabAsksOnceAndAgainAfterABreak) {
    without_mood();
    std::vector<int32_t> asked_about;
    servers.on([&](const JxGetLandInfoMsg& ask) { asked_about.push_back(ask.mTerritoryId); });
    servers.on([](const JexMsgActDoubleDataMsg&) { return JexMsgActDoubleDataMsgAck{}; });
    enter();
    servers.asked.clear();
    tap("btmBTN/lordBTN");
    servers.asked.resize(7);
    EXPECT_EQ(servers.asked, (std::vector{1455, 1459, 1451, 1463, 1473, 473, 695}));
    EXPECT_EQ(asked_about, (std::vector{11101, 12101, 15001, 21001, 21002})) << "towns have nothing more to tell";
    const auto tips = [] {
        return std::ranges::count(find("SCNlordBTN")->children(), "event_tip",
                                  [](const auto& node) { return node->name(); });
    };
    std::set<std::string> news;
    for (int looks = 0; looks < 12; ++looks) {
        EXPECT_LE(tips(), 1);
        if (tips() == 1) news.insert(text("event_tip"));
        pass(1);
    }
    EXPECT_EQ(news.size(), 4u) << "springs, markets, the chest, and all other events";
    EXPECT_EQ(text("Label_totalNum"), "12600");
    EXPECT_EQ(text("Button_village/txt_count"), "4/12");

    tap("btmBTN/advBTN");
    tap("btmBTN/lordBTN");
    EXPECT_EQ(asked<JxGetLandAbstractMsg>(), 1);
    reconnect();
    EXPECT_EQ(asked<JxGetLandAbstractMsg>(), 2);
    EXPECT_EQ(tips(), 0) << "old news";
}

TEST_F(LandTest, NewsWaitUntilThePanelIsFolded) {
    without_mood();
    enter_land();
    tap("Button_d1");
    pass(3);
    EXPECT_FALSE(find("event_tip"));
    tap("Button_d1");
    EXPECT_TRUE(wait_for("event_tip", 2));
}

TEST_F(LandTest, WhatIsOverIsNoNews) {
    servers.on([](const JxGetLandAbstractMsg&) {
        JxGetLandAbstractMsgAck closed{.mIsEnd = 1};
        closed.set_sites({{71001, TerritoryEventObj{.mState = EVENT_CLOSE}}}, [](int32_t) { return LAND_TYPE_EVENT; });
        return closed;
    });
    enter_land();
    EXPECT_FALSE(find("event_tip"));
}

TEST_F(LandTest, NewsWaitForWhoLooksElsewhere) {
    enter_land();
    pass(20);  // for the first ones to be told
    ASSERT_FALSE(find("event_tip"));
    const auto tell_of_a_spring = [this] {
        land.springs[31001].mCoord = land.springs[31001].mCoord % 2 + 1;
        ask_for_sites();
        pass(20);
    };
    tap("btmBTN/advBTN");
    tell_of_a_spring();
    tap("btmBTN/lordBTN");
    EXPECT_TRUE(wait_for("event_tip", 2));
    pass(5);
    open(SID_INN);
    tell_of_a_spring();
    go_back();
    EXPECT_TRUE(wait_for("event_tip", 2)) << "nor is it told behind a window";
}

TEST_F(LandTest, TheTabGivesWayToBattles) {
    enter_land();
    events().raise(EVN_BAT_SCENE, false);
    EXPECT_FALSE(find("SCNlordBTN"));
    events().raise(EVN_BAT_SCENE, true);
    EXPECT_TRUE(find("SCNlordBTN"));
    tap("btmBTN/batBTN");
    events().raise(EVN_BAT_SCENE, true);
    EXPECT_FALSE(find("SCNlordBTN")) << "another tab is shown";
}

TEST_F(LandTest, GatesAndPanelsLeadIntoTheirFeatures) {
    servers.on([](const JexMygameGetInfo&) {
        return JexMygameGetInfoAck{.mGameInfoList = {{.mGameType = GT_DROP, .mStat = 1}, {.mGameType = GT_FIND}}};
    });
    enter_land([&] { account.main_stage = 46; });
    std::vector<std::pair<int32_t, int64_t>> opened;
    for (const int32_t system : {int32_t{SID_SKY}, int32_t{SID_SKILL}, int32_t{SID_FIVE}, int32_t{SID_MYGAME}})
        get_main_ctrl().add(system,
                            [&](const OpenRequest& request) { opened.emplace_back(request.system, request.subject); });
    tap("site_190001/clickNode");
    tap("site_190005/clickNode");
    const int32_t dragon = get_dragon_turn(get_server_day());
    tap("Button_d1");
    tap("Panel_dragon/ListView_28/#" + std::to_string(dragon - 1));
    pass(0.5);
    tap("Button_buff");
    tap("Button_youli");
    EXPECT_FALSE(find("Panel_buff"));
    EXPECT_EQ(text("Panel_travel/ListView_28"), "接一接");
    tap("Panel_travel/ListView_28/#0");
    wait_until([&] { return opened.size() == 4; });
    EXPECT_EQ(opened, (decltype(opened){
                          {SID_SKY, 190001}, {SID_SKILL, 190005}, {SID_FIVE, 180000 + dragon}, {SID_MYGAME, GT_DROP}}));
}

TEST_F(LandTest, TheTravelPanelLeadsToAGameAndToTheAlbum) {
    enter_land();
    tap("Button_youli");
    tap("Panel_travel/ListView_28/@接一接");
    ASSERT_TRUE(wait_for("LandGameBox"));
    pass(0.3);
    tap("Button_challenge");
    tap("DropGame/Button_back");
    tap("Button_youli");
    tap("Button_illu");
    tap("Panel_btn/@客栈");
    EXPECT_EQ(rows("Panel_1/ListView_41"), 6);
}

TEST_F(LandTest, WhatIsLockedSaysWhy) {
    enter_land([&] { account.main_stage = 20; });
    EXPECT_TRUE(dimmed("site_190001/buildResSp"));
    EXPECT_FALSE(dimmed("site_190002/buildResSp") || find("Button_youli"));
    tap("site_190001/clickNode");
    EXPECT_TRUE(sees("云梯还差最后几级"));
    pass(4);
    tap("Button_d1");
    EXPECT_EQ(toast(), "五龙未开启");
    tap("LordTop/Image_di");
    pass(0.5);
    tap("LandBuildInfo/list/#4/Button_go");
    EXPECT_EQ(toast(), "旧王堡未开放，请通关主线141关");
    open_site(190007);
    EXPECT_TRUE(sees("跨服争霸尚未开放")) << "and nobody told him when to come";
    go_back();

    go_to(190009);
    EXPECT_FALSE(find("site_190009/NdRed"));  // nobody can be liked behind a closed door
    for (int day = 0; day < 7 && !get_modoule_openSt(SID_CHAMPION); ++day) pass_days(servers), pass(3);
    events().raise(LORD_PvP_RED);
    EXPECT_TRUE(find("site_190009/NdRed"));
    CHAMPION_LIKES_LEFT.answer([] { return 0; });
    events().raise(LORD_PvP_RED);
    EXPECT_FALSE(find("site_190009/NdRed"));

    while (get_modoule_openSt(SID_CHAMPION)) pass_days(servers), pass(3);
    tap("btmBTN/advBTN");
    tap("btmBTN/lordBTN");
    go_to(190009);
    EXPECT_TRUE(dimmed("site_190009/buildResSp")) << "its days are over";
}

TEST_F(LandTest, HoldingsLeftOpenSayWhatFreshOnesSay) {
    enter_land();
    land.mines[21001].dug = get_cfg_mine_data(get_territory_data(21001)->mTerrConfigId)->mReserveLimit - 100.0;
    for (const std::string tab : {"Button_city", "Button_mine"}) {
        const auto look = [&] {
            tap("LordTop/Image_di");
            tap("LandBuildInfo/" + tab);
            pass(kSlowestNews);
            return text("LandBuildInfo");
        };
        const std::string before = look();
        pass_time(servers, 8 * 3'600);
        land.cities[15101].mLv = 1, land.mines[21006].dug = 500;  // taken on another device
        reconnect();
        pass(kSlowestNews);
        const std::string seen = text("LandBuildInfo");
        go_back();
        EXPECT_NE(seen, before);
        EXPECT_EQ(seen, look());
        go_back();
        land.cities.erase(15101), land.mines.erase(21006);
    }
}

TEST_F(LandTest, WhatIsTakenWhileTheHoldingsStandOpenIsNoLongerFaint) {
    enter_land();
    tap("LordTop/Image_di");
    pass(kSlowestNews);
    const auto opacity = [] { return find("LandBuildInfo/list/#2")->opacity(); };
    EXPECT_LT(opacity(), 1);
    land.cities[13101].mLv = 1;  // the next one, so the order stays
    reconnect();
    pass(kSlowestNews);
    EXPECT_TRUE(sees("翡翠堡"));
    EXPECT_EQ(opacity(), 1);
}

TEST_F(LandTest, DoubledRewardsOpenByThemselvesForWhoCanGetThem) {
    int shown = 0;
    enter();
    get_main_ctrl().add(ACT_DOUBLE_ID1, [&](const OpenRequest&) { ++shown; });
    LCSetUserCfgInt("first_" + std::to_string(ACT_DOUBLE_ID1), 0);
    const auto now = static_cast<int32_t>(now_seconds());
    servers.push(JexMsgActDoubleDataMsgAck{0, {{ACT_DOUBLE_ID1, now - 60, now + 600}}});
    const int64_t guild = std::exchange(change_battle_bag().mUnionId, 0);
    tap("btmBTN/lordBTN");
    pass(3);
    EXPECT_TRUE(find("mowangBtn"));
    EXPECT_EQ(shown, 0) << "he has no guild";
    change_battle_bag().mUnionId = guild;
    tap("btmBTN/advBTN");
    tap("btmBTN/lordBTN");
    EXPECT_TRUE(wait_until([&] { return shown == 1; }));
}

TEST_F(LandTest, ThreeEventsFoldTheColumn) {
    int shown = 0;
    enter();
    get_main_ctrl().add(ACT_DOUBLE_ID2, [&](const OpenRequest&) { ++shown; });
    for (int day = 0; day < 7 && !get_modoule_openSt(SID_CHAMPION); ++day) pass_days(servers), pass(3);
    const auto now = static_cast<int32_t>(now_seconds());
    servers.push(JexMsgActDoubleDataMsgAck{0, {{ACT_DOUBLE_ID2, now - 60, now + 60}}});
    set_act_time(ACT_XUNS_ID, [now] { return TimeWindow{now - 60, now + 60}; });
    pass(0.3);
    tap("btmBTN/lordBTN");
    EXPECT_TRUE(find("xuanshangBtn"));
    EXPECT_FALSE(find("guanjsBtn"));
    tap("upBtn");
    EXPECT_TRUE(find("guanjsBtn"));
    tap("btmBTN/advBTN");
    tap("btmBTN/lordBTN");
    EXPECT_FALSE(find("guanjsBtn"));
    EXPECT_TRUE(wait_until([&] { return shown == 1; }));
    set_act_time(ACT_XUNS_ID, [now] { return TimeWindow{now - 60, now}; });
    pass(0.6);
    EXPECT_TRUE(find("guanjsBtn") && !find("xunshiBtn")) << "its week has ended while he looked";

    go_to(21001);  // to the north-west, where the column hangs
    tap("btmBTN/advBTN");
    tap("btmBTN/lordBTN");
    EXPECT_FALSE(find("LordBuildDetail"));
    const auto corner = [](std::string_view path) { return find(path)->to_world({}); };
    EXPECT_TRUE(corner("guid").x + 1 >= corner("bkgImg").x + find("bkgImg")->size().w ||
                corner("guid").y + find("guid")->size().h <= corner("bkgImg").y + 1)
        << "the pointer to the leader stays clear of it";
}

TEST_F(LandTest, TaxesAreCollectedByTheirFlags) {
    enter_land([&] { account.items[kWarrant] = 19'995; });
    go_to(21001);
    const int64_t gold = owned(ITM_MY_GOLD);
    tap("site_21001/taxBaseNode");
    ASSERT_TRUE(wait_for("Panel_mine"));
    EXPECT_TRUE(find("Panel_reward2/Label_none")) << "nobody digs for runes";
    tap("Button_sure");
    EXPECT_GT(owned(ITM_MY_GOLD), gold);
    EXPECT_FALSE(find("site_21001/taxBaseNode"));

    go_to(11101);
    EXPECT_TRUE(getRedDotState(RID_LDSY_408001));
    tap("site_11101/taxBaseNode");
    ASSERT_TRUE(wait_for("Panel_city"));
    tap("Button_sure");
    EXPECT_EQ(owned(kWarrant), 19'995) << "not before he has answered";
    confirm();
    pass(0.6);
    EXPECT_EQ(text("Label_totalNum"), "20000");
    EXPECT_FALSE(find("site_11101/taxBaseNode"));
    EXPECT_FALSE(getRedDotState(RID_LDSY_408001));

    JexSendMsgToS(JexGMMsg{account.role_id, GM_TERRTAX, {TAX_CITY, 3600}});
    EXPECT_TRUE(wait_for("site_11101/taxBaseNode", 2));

    tap("btmBTN/advBTN");
    ASSERT_FALSE(getRedDotState(RID_LDSY_408002));
    JexSendMsgToS(JexGMMsg{account.role_id, GM_TERRTAX, {TAX_MINE, 36'000}});
    EXPECT_TRUE(wait_until([] { return getRedDotState(RID_LDSY_408002); }, 110)) << "mines call him from anywhere";
    const int checks = asked<JxGetTaxOneKeyMsg>();
    pass(250);
    EXPECT_EQ(asked<JxGetTaxOneKeyMsg>(), checks) << "once they call him, nobody asks again";
}

TEST_F(LandTest, TaxesGatherWhileTheClientSleeps) {
    enter_land([&] { land.cities_taxed_at = now_seconds(); });
    go_to(11101);
    EXPECT_FALSE(find("site_11101/taxBaseNode"));
    pass_time(servers, 3'600), reconnect();
    EXPECT_TRUE(wait_for("site_11101/taxBaseNode"));
}

TEST_F(LandTest, TasksLeadToTheNextTitle) {
    enter_land([&] { account.of<Peerage>().taxes_collected = 25; });
    EXPECT_TRUE(find("Button_22/redNdNa"));
    tap("Button_22");
    pass(0.3);
    tap("Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_TRUE(dimmed("Button_get"));
    tap("Button_left");
    EXPECT_FALSE(find("Button_get") || find("Button_up")) << "those are for his own title";
    tap("Button_right");
    for (int left = 3; left > 0; --left) {
        EXPECT_EQ(text("Panel_task/Label_affair"), "剩余爵位任务数量：" + std::to_string(left) + "个");
        tap("Panel_task/ListView_27/#0/Button_unFinish");
    }
    tap("Button_up");
    ASSERT_TRUE(wait_for("Image_bg2"));
    EXPECT_EQ(text("ListView_27_0/#4"), "悬赏任务数量|0|1");
    EXPECT_FALSE(getRedDotState(RID_LDJW_409000)) << "nothing waits for him now";
    EXPECT_EQ(find_as<Image>("Image_46")->picture().pixels, find_picture("land/common/title_6.png").pixels);

    pass_days(servers);
    pass(2.1);
    tap_outside();
    EXPECT_FALSE(dimmed("Button_get"));
    tap("Button_get");
    EXPECT_TRUE(close_rewards());
    go_back();
    ASSERT_FALSE(getRedDotState(RID_LDJW_409000));
    pass_days(servers);
    EXPECT_TRUE(wait_until([] { return getRedDotState(RID_LDJW_409000); }, 20)) << "he needn't open it for that";
}

TEST(WayBack, PointsToWhoeverIsOutOfSight) {
    constexpr Size kWindow{1080, 1920}, kPointer{100, 100};
    const Rect bar[] = {{0, 1770, 1080, 150}};
    EXPECT_FALSE(find_way_back(kWindow, kPointer, {300, 700}, bar));
    const auto left = find_way_back(kWindow, kPointer, {-5000, 960}, bar);
    EXPECT_NEAR(left->at.x, 51, 1);
    EXPECT_NEAR(std::abs(*left->angle), 180, 0.1);
    EXPECT_LE(find_way_back(kWindow, kPointer, {540, 1800}, bar)->at.y, 1720) << "not on the bar that hides him";
    EXPECT_GE(find_way_back(kWindow, kPointer, {540, -900}, bar)->at.y, 250) << "nor on the hall's";
    const Rect side[] = {bar[0], {460, 1340, 600, 420}};
    for (const Vec2 hidden : {Vec2{480, 1600}, Vec2{900, 1400}, Vec2{1000, 5000}}) {
        const Vec2 at = find_way_back(kWindow, kPointer, hidden, side)->at;
        EXPECT_TRUE((at.x <= 410 && at.y <= 1720) || (at.y <= 1290 && at.x <= 1030)) << at.x << ", " << at.y;
    }
    const Rect places[] = {{900, 900, 180, 160}, {940, 1080, 140, 100}};
    const Vec2 gap = find_way_back(kWindow, kPointer, {5000, 960}, bar, places)->at;
    EXPECT_NEAR(gap.x, 1029, 1) << "still at the edge";
    EXPECT_NEAR(gap.y, 850, 1) << "below both: between them it doesn't fit";
    const Rect all[] = {{0, 0, 1080, 1920}};
    EXPECT_FALSE(find_way_back(kWindow, kPointer, {540, 960}, all)->angle) << "straight below the pointer";
}
