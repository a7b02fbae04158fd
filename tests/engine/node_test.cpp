#include "engine/node.h"

#include <gtest/gtest.h>

#include "base/log.h"
#include "engine/action.h"
#include "engine/node_tree.h"
#include "engine/schedule.h"

namespace {

inline constexpr EventKey<> PINGED{"PINGED"};

/// Writes down what happens to it.
struct Diary : Node {
    Diary(std::string& text, std::string name) : text(text) { set_name(name); }
    ~Diary() override { text += "~" + name() + " "; }
    void onEnter() override { text += "+" + name() + " "; }
    void onExit() override {
        text += "-" + name() + " ";
        if (on_exit) on_exit();
    }
    void onCleanup() override { text += "x" + name() + " "; }
    void tick(double) override { text += "t "; }

    std::string& text;
    std::function<void()> on_exit;
};

struct Nodes : testing::Test {
    std::string diary;
    NodeTree tree;

    Diary& add(std::string name, Node* parent = nullptr) {
        return (parent ? parent : &tree.root())->add(make_node<Diary>(diary, std::move(name)));
    }
    std::string told() { return std::exchange(diary, {}); }
    void tick(double dt = 0.1) {
        tree.tick(dt);
        NodeTree::end_frame();
    }
};

}  // namespace

TEST_F(Nodes, RemovalRunsHooksAtOnceAndEndsAllWaiting) {
    Diary& view = add("view");
    Diary& button = add("button", &view);
    const Weak<Diary> seen(&button);
    int waited = 0;
    button.listen(PINGED, [&] { ++waited; });
    button.after(0.1, [&] { ++waited; });
    button.run(call([&] { ++waited; }));
    EXPECT_EQ(told(), "+view +button ");
    view.remove();
    EXPECT_EQ(told(), "-view -button xview xbutton ");
    EXPECT_FALSE(seen);
    EXPECT_EQ(button.name(), "button");  // still there until the frame ends
    button.after(0, [&] { ++waited; });
    events().raise(PINGED);
    tick();
    EXPECT_EQ(told(), "~view ~button ");
    EXPECT_EQ(waited, 0);
}

TEST_F(Nodes, ASecondListenerTakesTheFirstOnesPlaceAndTheLogSaysSo) {
    const LogCapture log;
    Diary& row = add("row");
    std::string heard;
    for (const char player : {'a', 'b'}) row.listen(PINGED, [&heard, player] { heard += player; });
    EXPECT_EQ(log.text(), "") << "a row that is shown anew";
    row.listen(PINGED, [&heard] { heard += "c"; });
    events().raise(PINGED);
    EXPECT_EQ(heard, "c");
    EXPECT_TRUE(log.has("node = row, Desc = replacesListener")) << log.text();
}

TEST_F(Nodes, DetachedOnesRestUntilAddedAgain) {
    Diary& view = add("view");
    std::string heard;
    view.listen(PINGED, [&] { heard += "e"; });
    view.after(0.15, [&] { heard += "t"; });
    view.run(sequence({wait(0.15), call([&] { heard += "a"; })}));
    tick();
    Owned<Node> held = view.detach();
    events().raise(PINGED);
    for (int i = 0; i < 5; ++i) tick();
    EXPECT_EQ(heard, "");
    told();
    tree.root().add(std::move(held), 5);
    events().raise(PINGED);
    tick();
    EXPECT_EQ(heard, "eta");
    EXPECT_EQ(told(), "+view t ");
}

TEST_F(Nodes, HooksAndCallbacksMayRemoveAnything) {
    Diary& view = add("view");
    Diary& first = add("first", &view);
    Diary& second = add("second", &view);
    first.on_exit = [&] { second.remove(), view.remove(); };
    first.every(0, [&](double) { first.remove(); });
    int calls = 0;
    first.every(0, [&](double) { ++calls; });
    second.run(call([&] { ++calls; }));
    told();
    tick();
    EXPECT_EQ(told(), "t t -first -second xsecond -view xview xfirst ~second ~view ~first ");
    EXPECT_EQ(calls, 0);
    tick();
    EXPECT_EQ(told(), "");
}

TEST_F(Nodes, SiblingsLieByZThenInTheOrderOfAdding) {
    for (const char* name : {"a", "b", "c", "d"}) add(name);
    const auto order = [&] {
        std::string names;
        for (const auto& child : tree.root().children()) names += child->name();
        return names;
    };
    tree.root().child("b")->set_z(9'999'999);
    tree.root().child("d")->set_z(-1);
    EXPECT_EQ(order(), "dacb");
    tree.root().child("b")->set_z(0);
    EXPECT_EQ(order(), "dabc");
    Owned<Node> moved = tree.root().child("d")->detach();
    EXPECT_EQ(tree.root().add(std::move(moved)).z(), -1);
    EXPECT_EQ(order(), "dabc");
}

TEST_F(Nodes, PointsFindTheirWayThroughAnchorsScalesAndTurns) {
    Node& panel = tree.root().add(make_node<Node>());
    panel.set_size({100, 50});
    panel.set_anchor({0.5, 0.5});
    panel.set_position({200, 200});
    panel.set_scale({2, 1});
    panel.set_rotation(90);  // clockwise: what pointed right points down
    const Rect box = panel.bounding_box();
    EXPECT_NEAR(box.x, 175, 0.01);
    EXPECT_NEAR(box.h, 200, 0.01);
    const Vec2 right_edge = panel.to_world({100, 25});
    EXPECT_NEAR(right_edge.x, 200, 0.01);
    EXPECT_NEAR(right_edge.y, 100, 0.01);
    EXPECT_NEAR(panel.from_world(right_edge).x, 100, 0.01);
    EXPECT_TRUE(panel.holds_world_point({200, 101}));
    EXPECT_FALSE(panel.holds_world_point({101, 200}));
    panel.set_scale(0);
    EXPECT_FALSE(panel.holds_world_point({200, 200}));
}

TEST_F(Nodes, SlowFramesCallEverythingOnceAndInOrder) {
    std::string order;
    const auto say = [&](std::string word) { return call([&order, word] { order += word; }); };
    Node& node = tree.root().add(make_node<Node>());
    node.run(
        sequence({say("1"), move_to(0.1, {10, 0}), say("2"), repeat(sequence({wait(0.1), say("r")}), 3), say("3")}));
    node.run(ease_elastic_out(sequence({say("e"), rotate_to(0.2, 90), say("f")})));
    node.run(ease_back_in(sequence({say("g"), scale_to(0.4, 2), say("h")})));
    node.run(repeat_forever(say(".")));
    tick(0.05);
    EXPECT_EQ(order, "1eg.");
    EXPECT_FLOAT_EQ(node.position().x, 5);
    EXPECT_LT(node.scale().x, 1);  // swings back first
    tick(5);
    EXPECT_EQ(order, "1eg.2rrr3fh.");
    EXPECT_FLOAT_EQ(node.position().x, 10);
    EXPECT_FLOAT_EQ(node.rotation(), 90);
    EXPECT_FLOAT_EQ(node.scale().x, 2);
}

TEST_F(Nodes, StoppedActionsDropWhatWaits) {
    Node& node = add("node");
    int calls = 0;
    node.run(sequence({call([&](Node& self) { self.stop_actions(); }), call([&] { ++calls; }), remove_self()}));
    node.run(sequence({wait(0.2), call([&] { ++calls; })}), 7);
    EXPECT_TRUE(node.runs_action(7));
    tick(1);
    EXPECT_FALSE(node.runs_action(7));
    tick(1);
    EXPECT_EQ(calls, 0);
    EXPECT_TRUE(node.running());
}

TEST_F(Nodes, IntervalsKeepTheirRemainder) {
    int fast = 0, slow = 0, named = 0;
    double passed = 0;
    const int id = RegistSystemSchedule([&](double dt) { ++slow, passed += dt; }, 0.25);
    const int each_tick = RegistSystemSchedule([&](double) { ++fast; }, 0.005);
    int own = 0;
    own = RegistUpdateSchedule([&](double) { RemoveUpdateSchedule(own); });
    tree.root().after(
        0.5, [&] { ++named; }, "hint");
    tree.root().after(
        0.6, [&] { ++named; }, "hint");
    for (int i = 0; i < 60; ++i) tick(1 / 60.);
    EXPECT_EQ(slow, 4);
    EXPECT_NEAR(passed, 1, 1e-6);
    EXPECT_EQ(fast, 60);
    EXPECT_EQ(named, 1);
    EXPECT_EQ(UnRegistSystemSchedule(id) + UnRegistSystemSchedule(each_tick) + UnRegistScheduleOf(own), 0);
    tick(1);
    EXPECT_EQ(slow, 4);
}
