#include "common/tab_scene.h"
#include "hall/hall_test.h"
#include "hall/way_back.h"
#include "player/territory_sites.h"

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
    servers.on([](const JxGetLandAbstractMsg&) {
        JxGetLandAbstractMsgAck all{.mIsEnd = 1};
        all.set_sites({{1, TerritoryCityObj{2}},
                       {2, TerritoryCityObj{1}},
                       {3, TerritoryMineObj{}},
                       {4, TerritoryInnObj{}},
                       {5, TerritoryMarketObj{1}},
                       {6, TerritoryMarketObj{1}},
                       {7, TerritorySpringObj{}}},
                      kind_of);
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

    getLandDataWithId(7)->mIsCapture = 0;
    JexSendMsgToS(JxReqUnlockLandMsg{0, 7});  // refused
    JexSendMsgToS(JxReqUnlockLandMsg{0, 2});
    pass(0.3);
    EXPECT_EQ(getLandDataWithId(7)->mIsCapture, 0);
    EXPECT_EQ(asked.back(), 2);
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
    const Rect all[] = {{0, 0, 1080, 1920}};
    EXPECT_FALSE(find_way_back(kWindow, kPointer, {540, 960}, all)->angle) << "straight below the pointer";
}
