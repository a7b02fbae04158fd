#include "common/hub/tab_scene.h"
#include "hall/hall_test.h"
#include "player/territory_sites.h"
#include "protocol/mini_game.h"
#include "territory/events.h"
#include "territory/way_back.h"

namespace {

std::optional<LandRecord> record_of(int32_t territory) {
    const std::map<int32_t, LandRecord> sites = {
        {1, {LAND_TYPE_CITY, 1, "石桥堡", true}}, {2, {LAND_TYPE_CITY, 2, "磨坊镇"}},
        {3, {LAND_TYPE_MINE, 3, "晶洞"}},         {4, {LAND_TYPE_INN, 4, "三盏灯"}},
        {5, {LAND_TYPE_MARKET, 5, "早市"}},       {6, {LAND_TYPE_MARKET, 6, "夜市"}},
        {7, {LAND_TYPE_SPRING, 7, "雾泉"}},
    };
    const auto found = sites.find(territory);
    return found == sites.end() ? std::nullopt : std::optional(found->second);
}
int32_t kind_of(int32_t territory) { return record_of(territory).value_or(LandRecord{}).mTerritoryType; }

}  // namespace

TEST_F(HallTest, SitesOfTheTerritoryAreAskedAboutAndFound) {
    territory_sites().get_territory_data = record_of;
    territory_sites().recommended = {1, SID_SKY, 7};
    servers.on([](const JxGetLandAbstractMsg&) {
        JxGetLandAbstractMsgAck all{.mIsEnd = 1};
        all.set_sites({{1, TerritoryCityObj{2}},
                       {2, TerritoryCityObj{1}},
                       {3, TerritoryMineObj{}},
                       {4, TerritoryInnObj{}},
                       {5, TerritoryMarketObj{1}},
                       {6, TerritoryMarketObj{1}},
                       {7, TerritorySpringObj{}},
                       {99, TerritoryInnObj{}}},  // of a newer server
                      [](int32_t territory) { return territory == 99 ? int32_t{LAND_TYPE_INN} : kind_of(territory); });
        return all;
    });
    std::vector<int32_t> asked;
    servers.on([&](const JxGetLandInfoMsg& ask) { asked.push_back(ask.mTerritoryId); });
    servers.on([](const JxReqUnlockLandMsg& ask) {
        return JxReqUnlockLandMsgAck{0, ask.mTerritoryId, ask.mTerritoryId == 7};
    });
    enter_hall();
    switch_bottom_button("lordBTN");
    pass(0.6);
    EXPECT_EQ(asked, (std::vector{1, 3, 4})) << "towns have nothing more to tell";
    EXPECT_EQ(getLandDataWithId(1)->mIsCapture, 1);
    EXPECT_EQ(getLandDataWithId(99), nullptr);
    int tips = 0;
    for (const auto& node : g_bat_world()->child("SCNlordBTN")->children()) tips += node->z() == 10000;
    EXPECT_EQ(tips, 2) << "the second market is no news";
    EXPECT_EQ(text("Button_city/txt_count"), "2");
    EXPECT_EQ(territory_sites().uncaptured, std::vector<int32_t>{SID_SKY});
    EXPECT_TRUE(find("SCNlordBTN/flag"));

    getLandDataWithId(7)->mIsCapture = 0;
    JexSendMsgToS(JxReqUnlockLandMsg{0, 7});  // refused
    JexSendMsgToS(JxReqUnlockLandMsg{0, 2});
    pass(0.3);
    EXPECT_EQ(getLandDataWithId(7)->mIsCapture, 0);
    EXPECT_EQ(asked.back(), 2);
}

TEST_F(HallTest, TheTerritoryAsksOnceAndShowsWhatItHears) {
    servers.on([](const JexMygameGetInfo&) {
        return JexMygameGetInfoAck{.mGameInfoList = {{.mGameType = GT_DROP, .mStat = 1}, {.mGameType = GT_FIND}}};
    });
    enter_hall();
    servers.asked.clear();
    tap("btmBTN/lordBTN");
    tap("btmBTN/advBTN");
    tap("btmBTN/lordBTN");
    std::erase(servers.asked, MSG_CS_HEART);
    EXPECT_EQ(servers.asked, (std::vector{1455, 1459, 1451, 1463, 1473, 473, 695, 695}));
    EXPECT_EQ(text("Label_totalNum"), "12600");

    tap("Button_youli");
    EXPECT_TRUE(find("game_2"));
    EXPECT_FALSE(find("game_3"));
    tap("Button_buff");
    EXPECT_FALSE(find("Panel_travel"));
    EXPECT_TRUE(find("Label_not"));
    stage().finger_down(0, {20, 600});  // on the map
    stage().finger_up(0, {20, 600});
    EXPECT_FALSE(find("Panel_buff"));

    events().raise(EVN_NEW_CASTLE);
    pass(0.3);
    EXPECT_EQ(servers.count_asked(JexMygameGetInfo::kId), 2);
}

TEST_F(HallTest, TheTerritoryGivesWayToBattles) {
    enter_hall();
    switch_bottom_button("lordBTN");
    pass(0.3);
    events().raise(EVN_BAT_SCENE, false);
    EXPECT_FALSE(find("SCNlordBTN"));
    events().raise(EVN_BAT_SCENE, true);
    EXPECT_TRUE(find("SCNlordBTN"));
    tap("btmBTN/batBTN");
    events().raise(EVN_BAT_SCENE, true);
    EXPECT_FALSE(find("SCNlordBTN")) << "another tab is shown";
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
    const Rect all[] = {{0, 0, 1080, 1920}};
    EXPECT_FALSE(find_way_back(kWindow, kPointer, {540, 960}, all)->angle) << "straight below the pointer";
}
