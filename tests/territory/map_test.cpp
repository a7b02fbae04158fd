#include "app/events.h"
#include "base/json.h"
#include "player/battle_bag.h"
#include "tables/instances/dragon.h"
#include "tables/instances/ids.h"
#include "territory/map/land_tiles.h"
#include "territory/map/leader.h"
#include "territory/map/path_finder.h"
#include "territory/map/site_node.h"
#include "territory/territory_news.h"
#include "tests/territory/land_test.h"

namespace {

bool stays_on_land(const JexStarPath& ways, const std::vector<Vec2>& path) {
    for (size_t i = 1; i < path.size(); ++i) {
        if (path[i] == path[i - 1] || !ways.is_free(path[i]) || !ways.is_free((path[i] + path[i - 1]) * 0.5f))
            return false;
    }
    return true;
}

}  // namespace

TEST(PathFinder, GoesRoundWhatIsInTheWayAndAsNearAsItGets) {
    JexStarPath ways;
    EXPECT_TRUE(ways.make_path({5, 5}, {45, 5}).empty()) << "no walk map";
    ASSERT_TRUE(
        ways.load_text("10\n"
                       ".....#.\n"
                       "..#..#.\n"
                       "..#..#.\n"));
    EXPECT_EQ(ways.make_path({5, 25}, {43, 27}), (std::vector<Vec2>{{5, 25}, {43, 27}}));
    const std::vector<Vec2> round = ways.make_path({5, 5}, {45, 5});
    EXPECT_GT(length_of(round), 55);
    EXPECT_TRUE(stays_on_land(ways, round));
    EXPECT_EQ(ways.make_path({5, 5}, {65, 5}).back(), (Vec2{45, 5})) << "beyond the river";
    EXPECT_EQ(ways.make_path({25, 5}, {5, 5}).back(), (Vec2{5, 5})) << "out of a wall";

    for (int twice = 0; twice < 2; ++twice) ways.add_hit_rect({25, 25}, {10, 10});
    EXPECT_EQ(ways.make_path({5, 5}, {45, 5}).back(), (Vec2{15, 5}));
    ways.clear_hit_rect({25, 25});
    EXPECT_EQ(ways.make_path({5, 5}, {45, 5}), round);
}

TEST_F(LandTest, TheLeaderCanWalkToEverySite) {
    enter();
    JexStarPath ways;
    ASSERT_TRUE(ways.load_path(LandMapFile(read_json_file("land/map/linddiditu.map")).walk_map()));
    for (const JXTerritoryCsv* site : get_all_territory_data()) {
        for (const PointCell& place : site->is_random_add() ? site->mTerriCoord : site->mJumpCoord) {
            const Vec2 goal{static_cast<float>(place.x), static_cast<float>(place.y)};
            EXPECT_LT((ways.make_path(Leader::kStart, goal).back() - goal).length(), 70) << site->mTerritoryId;
        }
    }
    const std::pair<double, int> styles[] = {{950, 1}, {1045, 2}, {1090, 3}, {1100, 4}};
    for (const auto& [recommended, style] : styles) EXPECT_EQ(cul_build_color_info(recommended, 950), style);
}

TEST_F(LandTest, TheLeaderWalksWhereTheGroundIsTouched) {
    enter_land();
    const Node& leader = *find("leader");
    drag("site_15001/clickNode", Vec2{0, -200});
    EXPECT_FALSE(find("LandInnNew")) << "a drag opens nothing";
    tap_at({0.5f, 0.3f});
    pass(0.5);
    EXPECT_NEAR((leader.position() - Leader::kStart).length(), 0.8 * Leader::kSpeed, 30);
    tap_at({0.5f, 0.3f});
    const Vec2 stopped = leader.position();
    pass(0.5);
    EXPECT_EQ(leader.position(), stopped);

    events().raise(EVN_FIND_BUILD, 21003);
    pass(0.3);
    EXPECT_TRUE(find("LordBuildDetail")) << "so far he doesn't walk";
    pass(0.2);
    tap("site_21003/clickNode");
    EXPECT_FALSE(find("LordBuildDetail"));
}

TEST_F(LandTest, ANameIsGoneWhileItIsHalfCovered) {
    enter_land();
    const auto seen = [] { return find("site_190003/powerTxt") != nullptr; };
    EXPECT_TRUE(seen());
    drag("ground", Vec2{0, -140});
    EXPECT_FALSE(seen()) << "by the hall's bar";
    drag("ground", Vec2{0, 400});
    EXPECT_TRUE(seen());
}

TEST_F(LandTest, WhatHasComeBeforeTheMapWasMadeStandsOnIt) {
    enter();
    ask_for_sites();  // what the servers tell on a new day comes by itself
    pass(kSlowestNews);
    tap("btmBTN/lordBTN");
    pass(1);
    go_to(31001);
}

TEST_F(LandTest, NobodyWalksToWhatIsGoneOrNoLongerWanted) {
    without_mood();
    enter_land();
    events().raise(EVN_FIND_BUILD, 61001);
    land.events[61001].mState = EVENT_CLOSE;
    ask_for_details(61001);
    pass(4);
    EXPECT_FALSE(find("site_61001") || find("LordBuildDetail"));

    const Vec2 stands = find("leader")->position();
    tap("btmBTN/advBTN");
    events().raise(CLICK_BTM_BTN_LORD, {11301});
    pass(0.5);
    tap("btmBTN/advBTN");
    pass(1);
    tap("btmBTN/lordBTN");
    pass(1.5);
    EXPECT_EQ(find("QvLordSCN")->find("leader")->position(), stands);
}

TEST_F(LandTest, ADragonComesWithItsStageAndLeavesWithItsTurn) {
    enter_land([&] { account.main_stage = 44; });
    int64_t met = 0;
    get_main_ctrl().add(SID_FIVE, [&](const OpenRequest& request) { met = request.subject; });
    const auto go_to_dragon = [&](int32_t number) {
        met = 0;
        events().raise(EVN_FIND_BUILD, 180000 + number);
        pass(6);
        return met == 180000 + number;
    };
    const int32_t first = get_dragon_turn(get_server_day());
    EXPECT_FALSE(go_to_dragon(first)) << "not before stage 45";
    tap("btmBTN/advBTN");
    goto_main_wave(account.main_stage = 45);
    tap("btmBTN/lordBTN");
    EXPECT_TRUE(go_to_dragon(first));

    tap("Button_d1");
    while (get_dragon_turn(get_server_day()) == first) pass_days(servers), pass(1);
    const int32_t next = first % kDragons + 1;
    EXPECT_FALSE(find("Panel_dragon/ListView_28/#" + std::to_string(next - 1) + "/Image_mb"));
    EXPECT_FALSE(go_to_dragon(first));
    EXPECT_TRUE(go_to_dragon(next));
}

TEST_F(LandTest, TheLeaderWaitsAtTheDragonForWhoLooksElsewhere) {
    without_mood();
    enter_land();
    int met = 0;
    get_main_ctrl().add(SID_FIVE, [&](const OpenRequest&) { ++met; });
    const int32_t dragon = 180000 + get_dragon_turn(get_server_day());
    find("leader")->set_position(place_of(*getLandDataWithId(dragon)) + Vec2{500, 0});
    events().raise(EVN_FIND_BUILD, dragon);
    tap("btmBTN/batBTN");
    pass(6);
    EXPECT_EQ(met, 0);
    EXPECT_TRUE(find("SCNbatBTN"));
    tap("btmBTN/lordBTN");
    pass(0.5);
    EXPECT_EQ(met, 1);
}
