#include "common/hub/hub.h"
#include "common/hub/tab_scene.h"
#include "hall/hall_test.h"
#include "tables/system_ids.h"

namespace {

struct Scene : TabScene {
    explicit Scene(std::string& log) : log_(log) {}
    void set_visible(bool show) override {
        TabScene::set_visible(show);
        log_ += show ? "show " : "hide ";
    }
    void defaultShow() override { log_ += "again "; }
    void set_focus(const TerritoryFocus& focus) override { log_ += std::to_string(focus.terrId) + " "; }
    void refresh_data() override { log_ += "refresh "; }
    std::string& log_;
};

}  // namespace

TEST_F(HallTest, TabsKeepTheirScenes) {
    without_mood();
    std::string heroes, land;
    add_tab_scene("advBTN", [&] { return make_node<Scene>(heroes); });
    add_tab_scene("lordBTN", [&] { return make_node<Scene>(land); });
    enter_hall();
    tap("btmBTN/advBTN");
    EXPECT_EQ(get_menu_btm_name(), "advBTN");
    EXPECT_TRUE(find("MyInf"));
    EXPECT_FALSE(find("rightBTN"));

    get_main_ctrl().onGoToMoudle(SID_LAND);
    EXPECT_EQ(get_menu_btm_name(), "lordBTN");
    EXPECT_FALSE(find("MyInf"));
    get_battle_world()->move_world_child(true);  // a battle's end doesn't bring the bars back over the territory
    pass(1);
    EXPECT_FALSE(find("MyInf"));

    events().raise(EVN_GETS_EVN);
    pass(1);
    EXPECT_EQ(heroes, "show hide ");
    events().raise(CLICK_BTM_BTN_LORD, {.terrId = 11301});  // it is there already
    pass(0.3);
    tap("btmBTN/advBTN");
    EXPECT_EQ(heroes, "show hide again refresh show ");
    events().raise(CLICK_BTM_BTN_LORD, {.terrId = 11301});
    EXPECT_EQ(land, "show refresh hide again 11301 show ");
}

TEST_F(HallTest, WhoTouchesTheBarTouchesNothingBehindIt) {
    int touched = 0;
    add_tab_scene("lordBTN", [&] {
        auto land = make_node<TabScene>();
        auto& ground = land->add(make_node<Widget>());
        ground.set_size(stage().frame());
        ground.on_click([&] { ++touched; });
        return land;
    });
    enter_hall();
    tap("btmBTN/lordBTN");
    pass(1);
    tap("btmBTN/lordBTN");
    EXPECT_EQ(touched, 0);
}

TEST_F(HallTest, LockedAndMissingTabsLeaveThePlayerWhereHeIs) {
    servers.account.main_stage = 3;  // the territory opens later
    std::string land;
    add_tab_scene("lordBTN", [&] { return make_node<Scene>(land); });
    add_tab_scene("guildBTN", [] { return nullptr; });
    enter_hall();
    const std::string before = get_menu_btm_name();
    tap("btmBTN/lordBTN");
    tap("btmBTN/guildBTN");
    EXPECT_EQ(get_menu_btm_name(), before);
    EXPECT_EQ(land, "");
}
