// Whoever lacks something is led to where it is.

#include "common/hub/game_world.h"
#include "engine/rich_text.h"
#include "hero/details.h"
#include "player/events.h"
#include "tables/castle/ids.h"
#include "tables/item_way.h"
#include "tables/tavern/ids.h"
#include "tests/game_test.h"
#include "tests/hands/within_reach.h"

namespace {

struct ItemWaysOfGame : GameTest {
    /// The first that a tip names.
    static void follow_way() {
        const auto* words = find_as<RichText>("@来自");
        ASSERT_TRUE(words);
        Vec2 at{0, words->size().h};
        const auto is_way = [&] { return words->hit(words->to_world(at)); };
        while (at.y > 0 && !is_way()) at = at.x < words->size().w ? at + Vec2{5, 0} : Vec2{0, at.y - 5};
        flick(words->to_world(at));
        pass(0.5);
    }
};

TEST_F(ItemWaysOfGame, EveryWayOpensSomething) {
    enter();
    for (const ItemWay& way : table_of<ItemWay>().rows()) {
        EXPECT_TRUE(open(way.mSystemID)) << way.mWayName;
    }
}

TEST_F(ItemWaysOfGame, TheIdleChestIsSeenFromWhicheverWindowLedThere) {
    enter();
    tap("btmBTN/advBTN");
    for (const int32_t below : {SID_PUB, SID_BUILD}) open(below);
    createRoleDetailView(11, {});  // hides the first of them
    pass(0.5);
    tap("iconJh");
    follow_way();
    EXPECT_EQ(get_menu_btm_name(), "batBTN");
    EXPECT_TRUE(windows_over_hall().empty()) << describe_screen();
}

TEST_F(ItemWaysOfGame, TheWallSeesWhoHasRisenAlsoWhenAWayLedOutOfTheTrainingGround) {
    enter();
    int told = 0;
    const auto listener = events().on(EVN_REF_TEAM, [&](TeamMemberType group) { told += group == TEAM_TYPE_ARCH; });
    open(SID_TRAIN);
    tap("Button_up");
    tap("Image_upBg1");
    follow_way();
    EXPECT_EQ(told, 1);
    open(SID_TRAIN);
    tap("Button_up");
    enter_again();  // the session ends below an open window
}

}  // namespace
