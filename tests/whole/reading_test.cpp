// Whoever reads on in a long list keeps his place when the client asks for it anew.

#include <ranges>

#include "engine/scroll_view.h"
#include "protocol/idle_reward.h"
#include "tables/guild/ids.h"
#include "tables/instances/ids.h"
#include "tables/item.h"
#include "tables/territory/ids.h"
#include "tests/game_test.h"

namespace {

struct Reading : GameTest {
    void expect_to_stay(std::string_view path) {
        auto* list = find_as<ScrollView>(path);
        ASSERT_TRUE(list) << path << describe_screen();
        list->set_offset(list->most_offset() * 0.7f);
        const Vec2 seen = list->offset();
        EXPECT_GT(seen.y, 0) << path;
        reconnect();
        pass(11);
        EXPECT_EQ(list->offset(), seen) << path;
    }
};

TEST_F(Reading, AListStaysWhereItIsReadWhenItIsAskedForAnew) {
    enter();
    GJMsgSCGet gathered{.mGjTime = 3725};
    for (const JXItemCsv& row : table_of<JXItemCsv>().rows() | std::views::take(30))
        gathered.mItems.push_back({row.mItemID, 5});
    servers.on([&](const GJMsgCSGet&) { return gathered; });
    tap("btnJinB");
    pass(1);
    expect_to_stay("QvOffBox/list");

    open(SID_TEST);
    pass(1);
    expect_to_stay("ListView_content/rows");
    open(SID_TASK);
    pass(1);
    expect_to_stay("LandCityReward/ListView_4");
    open(SID_UNION);
    pass(1);
    tap("banner");
    pass(1);
    expect_to_stay("members/rows");
    tap("tabs/@记录");
    pass(1);
    expect_to_stay("log");
}

}  // namespace
