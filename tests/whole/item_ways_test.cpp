// Whoever lacks something is led to where it is.

#include "common/hub/game_world.h"
#include "engine/rich_text.h"
#include "hero/details.h"
#include "tables/item_way.h"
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
    createRoleDetailView(11, {});
    pass(0.5);
    tap("iconJh");
    follow_way();
    EXPECT_EQ(get_menu_btm_name(), "batBTN");
    EXPECT_TRUE(windows_over_hall().empty()) << describe_screen();
}

}  // namespace
