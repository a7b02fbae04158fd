#include "common/hub/hub.h"
#include "device/settings.h"
#include "engine/progress.h"
#include "hall/hall_test.h"
#include "hall/top_bar.h"
#include "tables/bag/ids.h"
#include "tables/player_tables.h"
#include "tables/tasks/ids.h"

TEST_F(HallTest, NumbersRollOnFromWhereTheyAre) {
    double shown = 0;
    RollingNumber number(*root, [&](double now) { shown = now; });
    number.set(100);
    EXPECT_EQ(shown, 100);
    number.set(1100);
    pass(0.1);
    const double under_way = shown;
    EXPECT_GT(under_way, 100);
    EXPECT_LT(under_way, 1100);
    number.set(0);
    pass(0.02);
    EXPECT_LT(shown, under_way) << "no jump to the goal before";
    pass(1);
    EXPECT_EQ(shown, 0);
}

TEST_F(HallTest, ALevelThatNeedsNoExperienceHasAnEmptyBar) {
    enter_hall();
    for (const char* rows : {"60,0\n", "61,100\n"}) {
        table_of<UserCsvLV>().load_text(std::string("PlayerLv,PlayerEXP\n") + rows);
        events().raise(EXP_UPDATE);
        pass(0.5);
        EXPECT_EQ(dynamic_cast<Progress&>(*find("lvlProg")).percent(), 0) << rows;
    }
}

TEST_F(HallTest, BarsEndAsTheLastSlideWantsThem) {
    enter_hall();
    const Vec2 rest = find("MyInf")->position(), gold = get_battle_world()->fly_targets().gold;
    get_battle_world()->move_world_child(false);
    pass(0.3);
    EXPECT_NEAR(get_battle_world()->fly_targets().gold.y, gold.y, 0.1);
    get_battle_world()->move_world_child(true);
    pass(0.6);
    ASSERT_TRUE(find("MyInf"));
    EXPECT_EQ(find("MyInf")->position(), rest);
    EXPECT_FALSE(find("TchLockUI"));
}

TEST_F(HallTest, TheRightBarStaysFoldedAndItsBagIsNeverLocked) {
    servers.account.main_stage = 1;
    std::vector<int32_t> opened;
    for (const int32_t system : {SID_ITEM_BAG, SID_TASK_ID}) {
        get_main_ctrl().add(system, [&](const OpenRequest& request) { opened.push_back(request.system); });
    }
    enter_hall();
    tap("btmBTN/cityBTN");
    const Vec2 bag = find("bagBTN")->to_world({});
    tap("rightBTN/upBTN");
    EXPECT_FALSE(find("mailBTN"));
    EXPECT_EQ(find("bagBTN")->to_world({}), bag);
    EXPECT_FALSE(LCGetUserCfgBool("RightExpand", true));
    tap("bagBTN");
    tap("battleBTN");
    EXPECT_EQ(opened, std::vector<int32_t>{SID_ITEM_BAG});
}
