// A feature gets all that it needs of the hall from src/common.

#include "gifts/menu_news.h"
#include "hall/hall_test.h"
#include "tables/gifts/ids.h"

TEST_F(HallTest, FeaturesHearTheFirstAnswersAfterTheStoreAndBesideEachOther) {
    int32_t levels[2] = {};
    for (int32_t& level : levels) {
        on_game_world([&](BaseNode& own) {
            on_message(own, [&](const JexMsgHeroBagInit& page) {
                if (page.isLast()) level = get_battle_bag().get_bag_hero(page.mHeros.back().mLogicId)->mHeroLv;
            });
        });
    }
    enter_hall();
    EXPECT_GT(levels[0], 0);
    EXPECT_GT(levels[1], 0);
}

TEST_F(HallTest, AFeatureTakesItsButtonAwayAndBringsItBack) {
    enter_hall();
    get_battle_world()->remove_menu_btn("rechargeBtn");
    EXPECT_FALSE(find("leftBTN/rechargeBtn"));
    update_left_menu_gift(SID_SCHD);
    pass(0.1);
    EXPECT_TRUE(find("leftBTN/rechargeBtn"));
}
