#include "common/hub/city_windows.h"
#include "common/hub/hub.h"
#include "common/hub/tab_scene.h"
#include "hall/hall_test.h"
#include "protocol/star_plan.h"
#include "tables/castle/ids.h"
#include "tables/tavern/ids.h"

TEST_F(HallTest, TheTownIsDraggedAndItsHousesOpen) {
    enter_hall();
    int opened = 0;
    get_main_ctrl().add(SID_PUB, [&](const OpenRequest&) { ++opened; });
    switch_bottom_button("cityBTN");
    pass(0.5);
    tap("jzHJiuD");
    EXPECT_EQ(opened, 1);

    const Node& tavern = *find("jzHJiuD");
    const auto place = [&] { return tavern.to_world({165, 200}); };
    const Vec2 before = place();
    stage().finger_down(0, before);
    stage().finger_move(0, before + Vec2{-100, 60});
    stage().finger_up(0, before + Vec2{-100, 60});
    EXPECT_EQ(opened, 1);
    EXPECT_NEAR(place().x, before.x - 100, 1);

    stage().finger_down(0, {540, 900});  // however far: the town covers the screen
    stage().finger_move(0, {9000, -9000});
    stage().finger_up(0, {9000, -9000});
    const Rect town = tavern.parent()->bounding_box();
    EXPECT_LE(town.x, 0);
    EXPECT_GE(town.y + town.h, 1920);

    events().raise(EVN_SHOW_CITY, false);  // a window covers it
    EXPECT_FALSE(find("jzHJiuD"));
    tap("btmBTN/batBTN");
    events().raise(EVN_SHOW_CITY, true);  // and closes while another tab is shown
    EXPECT_FALSE(find("jzHJiuD"));
}

TEST_F(HallTest, WhoTouchesOnWhileALockedHouseTellsWhyIsHeard) {
    without_mood();
    servers.account.main_stage = 5;  // the tavern is open
    enter_hall();
    int opened = 0;
    get_main_ctrl().add(SID_PUB, [&](const OpenRequest&) { ++opened; });
    tap("btmBTN/cityBTN");
    tap("GongHui");
    ASSERT_TRUE(find("words"));
    tap_at({0.5, 0.5});
    EXPECT_FALSE(find("words")) << "only the panel";

    tap("GongHui");
    tap("jzHJiuD");
    EXPECT_EQ(opened, 1);
    EXPECT_FALSE(find("words"));
}

TEST_F(HallTest, AWindowOfTheTownTurnsItsPageInsteadOfOpeningTwice) {
    struct Institute : CityWindow {
        explicit Institute(std::string& log) : log_(log) {}
        void sim_click_btn(int32_t page) override { log_ += "page " + std::to_string(page); }
        std::string& log_;
    };
    std::string log;
    add_city_window(SID_BUILD, [&](int32_t page) {
        log += "new " + std::to_string(page) + ", ";
        return Owned<CityWindow>(make_node<Institute>(log).release());
    });
    create_institute_view(BTAG_CASTLE);
    create_institute_view(BTAG_BUILD);
    EXPECT_EQ(log, "new 1, page 2");
}

TEST_F(HallTest, TheTownAsksForPlansEveryFifteenSecondsWhateverTheDevicesClockSays) {
    enter_hall();
    tap("btmBTN/cityBTN");
    const int asked = servers.count_asked(CSPCAllSQ::kId);
    game_clock().set_device(game_clock().device() - 3600);
    pass(15);
    for (int i = 0; i < 2; ++i) ntf_show_main_city(true);
    pass(0.3);
    EXPECT_EQ(servers.count_asked(CSPCAllSQ::kId), asked + 1);
}
