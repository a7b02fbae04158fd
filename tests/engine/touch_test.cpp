#include <gtest/gtest.h>

#include "base/clock.h"
#include "engine/button.h"
#include "engine/node_tree.h"

namespace {

struct TouchTest : testing::Test {
    NodeTree tree;
    TouchDispatcher touch{tree.root()};
    std::string told;

    Widget& add(char name, Rect box, Node* parent = nullptr) {
        Widget& widget = (parent ? parent : &tree.root())->add(make_node<Widget>());
        widget.set_position({box.x, box.y});
        widget.set_size({box.w, box.h});
        widget.on_touch([this, name](const Touch& touch) {
            told += name;
            told += "bmec"[static_cast<int>(touch.phase)];
            told += ' ';
        });
        return widget;
    }
    /// So many seconds after the one before.
    std::string tap(Vec2 from, Vec2 to, double seconds = 0.3) {
        game_clock().step(seconds);
        touch.down(0, from);
        touch.move(0, to);
        touch.up(0, to);
        return std::exchange(told, {});
    }
    std::string tap(Vec2 at) { return tap(at, at); }
};

}  // namespace

TEST_F(TouchTest, GoesDownFromTheTopUntilSwallowed) {
    Widget& mask = add('m', {0, 0, 1000, 1000});
    Widget& panel = add('p', {100, 100, 500, 500});
    Widget& cell = add('c', {0, 0, 200, 200}, &panel);
    cell.set_swallow(false);
    EXPECT_EQ(tap({150, 150}), "cb pb ce pe ");
    EXPECT_EQ(tap({700, 700}), "mb me ");
    EXPECT_EQ(tap({150, 150}, {155, 155}), "cb pb ce pe ");        // trembles
    EXPECT_EQ(tap({150, 150}, {350, 150}), "cb pb cm pm cc pe ");  // let go outside the cell
    EXPECT_EQ(tap({150, 150}, {900, 900}), "cb pb cm pm cc pc ");

    panel.set_touch_enabled(false);
    EXPECT_EQ(tap({150, 150}), "cb mb ce me ");
    panel.set_opacity(0);
    EXPECT_EQ(tap({150, 150}), "cb mb ce me ");
    panel.set_visible(false);
    EXPECT_EQ(tap({150, 150}), "mb me ");
    mask.set_scale(0);
    EXPECT_EQ(tap({150, 150}), "");
}

TEST_F(TouchTest, WhatShrinksUnderARestingFingerIsStillClicked) {
    Widget& row = add('r', {0, 0, 100, 100});
    int clicks = 0;
    row.on_touch([&](const Touch& touch) { row.set_scale(touch.phase == TouchPhase::Began ? 0.5f : 1); });
    row.on_click([&] { ++clicks; });
    tap({90, 90});
    EXPECT_EQ(clicks, 1);
}

TEST_F(TouchTest, RemovalCancelsOnceAndNobodyIsCalledAfterwards) {
    Widget& below = add('b', {0, 0, 100, 100});
    Widget& top = add('t', {0, 0, 100, 100});
    top.set_swallow(false);
    touch.down(0, {50, 50});
    touch.down(1, {50, 50});
    top.remove();  // by a timer, say
    EXPECT_EQ(told, "tb bb tb bb tc tc ");
    told.clear();
    below.on_click([&] { below.remove(); });
    touch.up(0, {50, 50});
    touch.up(1, {50, 50});
    NodeTree::end_frame();
    touch.move(1, {90, 90});
    EXPECT_EQ(told, "be bc ");
}

TEST_F(TouchTest, QuickTapsPressNothingThatTheirFirstHasBroughtOrUncovered) {
    Widget& below = add('b', {0, 0, 1000, 1000});
    Widget* window = nullptr;
    below.on_click([&] {
        window = &add('w', {0, 0, 500, 500});
        window->on_click([&] { window->remove(); });
    });
    const auto tap_again = [&] { return tap({55, 50}, {55, 50}, 0.15); };
    EXPECT_EQ(tap({50, 50}), "bb be ");
    EXPECT_EQ(tap_again() + tap_again() + tap_again(), "");
    EXPECT_EQ(tap({50, 50}), "wb we ");
    EXPECT_EQ(tap_again() + tap_again() + tap_again(), "");
    below.on_click({});
    EXPECT_EQ(tap({50, 50}), "bb be ");
    EXPECT_EQ(tap_again(), "bb be ");
}

TEST_F(TouchTest, ATapFromBeforeASlowWindowIsSeenPressesNothingInIt) {
    add('b', {0, 0, 100, 100}).on_click([&] { add('w', {0, 0, 100, 100}); });
    EXPECT_EQ(tap({50, 50}), "bb be ");
    game_clock().step(0.8);  // it took so long to build
    touch.next_frame();
    EXPECT_EQ(tap({50, 50}, {50, 50}, 0), "");
}

TEST_F(TouchTest, WhoTapsThreeTimesASecondMeansEachTapThoughFramesAreSlow) {
    const auto pass_frames = [&](int frames) {
        for (; frames > 0; --frames) game_clock().step(1 / 30.0), touch.next_frame();
    };
    add('b', {0, 0, 100, 100}).on_click([&] { add('w', {0, 0, 100, 100}); });
    for (const char* const pressed : {"bb be ", "wb we "}) {
        touch.down(0, {50, 50});
        pass_frames(3);
        touch.up(0, {50, 50});
        EXPECT_EQ(std::exchange(told, {}), pressed);
        pass_frames(7);
    }
}

TEST_F(TouchTest, BeganMayTakeAwayWhoComesNextAndLockEverything) {
    Widget& below = add('b', {0, 0, 100, 100});
    Widget& top = add('t', {0, 0, 100, 100});
    top.set_swallow(false);
    top.on_touch([&](const Touch& now) {
        if (now.phase == TouchPhase::Began) below.remove(), touch.cancel_all();
        if (now.phase == TouchPhase::Cancelled) told += "tc ";
    });
    EXPECT_EQ(tap({50, 50}), "tc ");
}

TEST_F(TouchTest, ListTakesOverWhatItsChildrenSwallowed) {
    struct Scroller : Widget {
        Scroller() { set_hears_swallowed(); }
        bool takes_over(const Touch& touch) override { return (touch.now - touch.start).length() > 12; }
    };
    Widget& list = tree.root().add(make_node<Scroller>());
    list.set_size({500, 500});
    list.on_touch([&](const Touch& touch) { told += "l" + std::to_string(static_cast<int>(touch.phase)) + " "; });
    add('b', {0, 0, 100, 100}, &list);
    EXPECT_EQ(tap({50, 50}, {50, 60}), "bb l0 bm l1 be l2 ");
    EXPECT_EQ(tap({50, 50}, {50, 80}), "bb l0 bc l1 l2 ");
    list.set_touch_enabled(false);
    EXPECT_EQ(tap({50, 50}, {50, 80}), "bb bm be ");
}

TEST_F(TouchTest, AButtonIsPressedByTheWordsBelowItToo) {
    auto& button = tree.root().add(make_node<Button>());
    button.set_position({500, 500});
    button.set_size({100, 100});
    int clicks = 0;
    button.on_click([&] { ++clicks; });
    auto& words = button.add(make_node<Label>("任务"));
    words.set_size({60, 30});
    words.set_position({50, -30});
    tap({500, 420});
    EXPECT_EQ(clicks, 1);
    tap({500, 380});
    tap({440, 420});
    EXPECT_EQ(clicks, 1);
    words.set_visible(false);
    tap({500, 420});
    EXPECT_EQ(clicks, 1);
}
