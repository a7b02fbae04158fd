#include "double_reward/double_reward.h"

#include "app/view.h"
#include "base/times.h"
#include "common/hub/calendar.h"
#include "protocol/maze.h"
#include "standin/resets.h"
#include "tables/double_reward/ids.h"
#include "tables/guild/ids.h"
#include "tables/relic_run/ids.h"
#include "tables/territory/ids.h"
#include "tests/game_test.h"
#include "tests/morning.h"

TEST_F(GameTest, TheDoublesTakeTurns) {
    enter();
    std::set<int32_t> doubled;
    for (int turn = 0; turn < 3; ++turn) {
        doubled.insert(getActDoubleSysID());
        EXPECT_TRUE(is_in_its_time(getActDoubleActID().value_or(0)));
        pass_days(servers, 2);
        pass(kMorning);
    }
    EXPECT_EQ(doubled, (std::set<int32_t>{SID_UNION_11103, SID_TASK, SID_CSD}));
}

TEST_F(GameTest, OfTwoDoublesTheLaterOneRunsAndItsTipSlides) {
    enter();
    const auto now = static_cast<int32_t>(get_local_time());
    servers.push(JexMsgActDoubleDataMsgAck{
        0,
        {{ACT_DOUBLE_ID3, now - 90, now - 50}, {ACT_DOUBLE_ID1, now - 9, now + 99}, {ACT_DOUBLE_ID3, now, now + 60}}});
    servers.push(JexMsgActDoubleDataMsgAck{2});
    pass(0.1);
    EXPECT_EQ(getActDoubleSysID(), SID_CSD);
    EXPECT_EQ(getActDoubleActTime()->start, now) << "an earlier time of the same one is over";

    Node& screen = *show_view(Layer::Main, make_node<QVBaseUI>());
    show_double_tip(screen, SID_UNION_11103, 1);
    EXPECT_FALSE(find("tipNd"));
    show_double_tip(screen, SID_CSD, 1);
    show_double_tip(screen, SID_CSD, 1);
    EXPECT_EQ(screen.children().size(), 1u);
    tap("tipNd/Button_5");
    EXPECT_TRUE(sees("获得的奖励翻倍。"));
    tap_outside();
    EXPECT_FALSE(find("tchLock"));

    servers.trouble.silent = true;
    open(ACT_DOUBLE_ID3);
    EXPECT_TRUE(find("page")) << "it shows what is known";
}
