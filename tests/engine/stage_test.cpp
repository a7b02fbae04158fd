#include "engine/stage.h"

#include <SDL2/SDL.h>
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
        button.remove();
        told += "removed ";
    });
    stage.finger_down(0, {10, 10});
    stage.finger_up(0, {10, 10});
    stage.step(1 / 60.);
    EXPECT_EQ(told, "click removed ");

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

TEST(Stage, MinimisedWindowIsInTheBackground) {
    Stage stage({.width = 54, .height = 96, .title = "test"});
    std::string told;
    const Subscription heard = stage.on_background([&](bool gone) { told += gone ? "gone " : "back "; });
    for (const auto what : {SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_RESTORED}) {
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = static_cast<uint8_t>(what)}};
        SDL_PeepEvents(&event, 1, SDL_ADDEVENT, 0, 0);
    }
    const Subscription counter = stage.on_tick([&](double) { stage.quit(); });
    stage.run();
    EXPECT_EQ(told, "gone back ");
}
