#include "engine/stage.h"

#include <gtest/gtest.h>

#include "base/clock.h"
#include "engine/widget.h"

TEST(Stage, RunsInRealTimeAndKeepsItsPromises) {
    Stage stage({.width = 54, .height = 96, .title = "test"});
    Widget& button = stage.root().add(make_node<Widget>());
    button.set_size({50, 50});
    std::string told;
    button.on_click([&] {
        told += "click ";
        stage.later([&] { told += "later "; });
        button.remove();
        told += "removed ";
    });
    stage.finger_down(0, {10, 10});
    stage.finger_up(0, {10, 10});
    stage.step(1 / 60.);
    EXPECT_EQ(told, "click removed later ");

    int ticks = 0;
    const double begin = game_clock().steady();
    const Subscription counter = stage.on_tick([&](double) {
        if (++ticks == 10) stage.quit(7);
    });
    EXPECT_EQ(stage.run(), 7);
    EXPECT_GE(ticks, 10);
    EXPECT_LT(ticks, 16);
    EXPECT_GE(game_clock().steady() - begin, 0.16);
}
