#include "app/countdown.h"

#include <gtest/gtest.h>

#include "base/clock.h"
#include "base/owner.h"
#include "base/times.h"
#include "engine/label.h"
#include "engine/node_tree.h"

namespace {

struct CountdownTest : testing::Test {
    NodeTree tree;
    Label& label = tree.root().add(make_node<Label>("?"));

    ~CountdownTest() override { renew_session(); }
    void pass(int seconds) {
        for (int i = 0; i < seconds * 60; ++i) {
            game_clock().step(1.0 / 60);
            tree.tick(1.0 / 60);
        }
    }
};

}  // namespace

TEST_F(CountdownTest, CountsToItsEndWhateverHappensMeanwhile) {
    onTimerSchedule(&label, 90000);
    EXPECT_EQ(label.text(), "1天后");
    onTimerSchedule(&label, 101);  // instead of the first
    EXPECT_EQ(label.text(), "00:01:40");
    pass(10);
    EXPECT_EQ(label.text(), "00:01:30");
    game_clock().step(60);  // in the background
    pass(1);
    EXPECT_EQ(label.text(), "00:00:29");
    pass(40);
    EXPECT_EQ(label.text(), "00:00:00");
}

TEST_F(CountdownTest, CountsToATimeOfTheServer) {
    const int64_t now = get_local_time();
    onTimerSchedule2(&label, now - 5);
    EXPECT_EQ(label.text(), "?");
    onTimerSchedule2(&label, now + 86400 + 7200);
    EXPECT_EQ(label.text(), "1天2小时");
    onTimerSchedule3(&label, now + 2, "后结束");
    EXPECT_EQ(label.text(), "00:00:02后结束");
    pass(5);
    EXPECT_EQ(label.text(), "00:00:00后结束");
    onTimerSchedule3(&label, get_local_time() - 1, "", true);
    EXPECT_EQ(label.text(), "23:59:59");
}
