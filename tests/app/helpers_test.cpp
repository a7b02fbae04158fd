#include "app/buttons.h"
#include "app/colours.h"
#include "app/effects.h"
#include "app/labels.h"
#include "app/screen.h"
#include "app/skeleton_node.h"
#include "app/widgets.h"
#include "base/log.h"
#include "engine/rig.h"
#include "tests/app/view_test.h"

namespace {

struct Helpers : ViewTest {
    Node& panel = *show_view(Layer::Main, make_node<Node>(), {Place::Own});
};

struct Effects : Helpers {
    std::string heard;

    Effects() {
        write("animations/names.json", R"([["spark", "spark"]])");
        write(
            "animations/spark.json",
            R"({"parts": [], "animations": {"*": {"length": 1, "cues": {"next": 0.5, "next1": 0.5, "next2": 0.5}}}})");
        reload_rigs();
    }
    ~Effects() override { reload_rigs(); }

    Weak<QvAtlND> play(bool recycle, bool loop, const std::string& path = "spark") {
        auto& node = panel.add(create_skeleton_node(recycle, path, [this](QvAtlND&, auto& name) { heard += name; }));
        node.setAnimation(0, "a", loop);
        return &node;
    }
};

}  // namespace

TEST_F(Helpers, LaterBindingTakesTheWholeButton) {
    Button& button = panel.add(cerate_debug_btn("?", 32, {100, 100}));
    button.set_name("btn_2");
    button.set_position({500, 500});
    std::string heard;
    const auto phases = [&](Widget&, const Touch& touch) { heard += is_touch_run(touch) ? "run " : "end "; };
    add_btn_cb("btn_2", phases, &panel);
    tap({500, 500});
    add_btn_name_sfx_click(
        "btn_2", [&](Widget& sender) { heard += std::to_string(sender.extra_tag()); }, &panel, 7);
    tap({500, 500});
    touch.down(0, {500, 500});
    touch.move(0, {900, 900});  // slides off
    touch.up(0, {900, 900});
    add_sfx_touch_node_click(&button, phases);
    tap({500, 500});
    EXPECT_EQ(heard, "run end 7run end ");
    EXPECT_EQ(button.extra_tag(), 7);
    EXPECT_FALSE(add_btn_name_sfx_click(
        "btn_3", [] {}, &panel));
}

TEST_F(Helpers, ColoursOfTables) {
    EXPECT_EQ(c3b_parse("#f0a"), (Color{255, 0, 170}));
    EXPECT_EQ(c3b_parse("x275d81"), (Color{39, 93, 129}));
    for (const char* text : {"", "fff", "#ffffff80", "#xyz"}) EXPECT_EQ(c3b_parse(text), (Color{0, 0, 0})) << text;
}

TEST_F(Helpers, TextIsMeasuredAsItWillWrap) {
    auto label = create_text("", 36);
    label->set_wrap(360);
    std::string story;
    for (int i = 0; i < 45; ++i) story += "城";
    const Size size = count_text_size(*label, story);
    label->set_text(story);
    EXPECT_EQ(label->lines(), 5);
    EXPECT_EQ(size, label->size());
}

TEST_F(Helpers, EditBoxTakesALabelsPlace) {
    Label& field = panel.add(create_text1("名字", {.fontSz = 40}), 7);
    field.set_name("nick");
    field.set_box({400, 60});
    field.set_anchor({0, 1});
    field.set_position({100, 900});
    const Rect place = field.bounding_box();
    const EditBox* box = ReplaceTextFieldWithEditBox(&field);
    ASSERT_EQ(panel.children().size(), 1u);
    EXPECT_EQ(panel.child("nick"), box);
    EXPECT_EQ(box->bounding_box(), place);
    EXPECT_EQ(box->z(), 7);
    const LogCapture log;
    EXPECT_FALSE(ReplaceTextFieldWithEditBox(nullptr));
}

TEST_F(Helpers, NodesAreFittedAndCentredWhateverTheirAnchor) {
    panel.set_size({1000, 600});
    Node& node = panel.add(make_node<Node>());
    NtfScaleNodeMax(node, panel.size());
    EXPECT_EQ(node.scale(), (Vec2{1, 1}));  // nothing can't be stretched
    node.set_size({100, 100});
    node.set_anchor({0, 1});
    NtfScaleNodeMin(node, panel.size());
    NtfCenterNode(node, panel);
    EXPECT_EQ(node.bounding_box(), (Rect{200, 0, 600, 600}));
}

TEST_F(Helpers, WhatWasMadeUnseenFadesInWithAllInIt) {
    Node& child = panel.add(make_node<Node>());
    child.set_opacity(0.2f);
    set_Opacity_Ex(panel, 0);
    bool ended = false;
    NtfRunfadeIn(panel, 0.5, 1, [&] { ended = true; });
    tick(1);
    EXPECT_NEAR(panel.opacity() * child.opacity(), 0.5, 0.02);
    tick(0.6);
    EXPECT_TRUE(ended);
}

TEST_F(Helpers, FieldIsEmptyBeforeItsViewHearsOfItsEnd) {
    Weak<Node> field = &panel.add(make_node<Node>());
    field->hold(when_ended([&] { field = &panel.add(make_node<Node>()); }));  // opens the next one
    reset_field_nil(field);
    ASSERT_TRUE(field);
    reset_field_nil(field);
    reset_field_nil(field);
    EXPECT_TRUE(panel.children().empty());
}

TEST_F(Effects, GoAfterTheirFirstEndWhenToldTo) {
    const auto once = play(true, false), round = play(true, true), lasting = play(false, true), deaf = play(true, true);
    deaf->remove_skeleton_event();
    tick(0.9);
    EXPECT_TRUE(once && round);
    tick(0.2);
    EXPECT_EQ(heard, "aaa");
    EXPECT_FALSE(once || round);
    ASSERT_TRUE(lasting && deaf);

    lasting->fade_atl_out(0.5);
    deaf->enable_auto_recycle();
    tick(0.4);
    EXPECT_FALSE(deaf);
    EXPECT_TRUE(lasting);
    tick(0.2);
    EXPECT_FALSE(lasting);
}

TEST_F(Effects, HandlersMayChangeOrRemoveThem) {
    const auto frame = play(false, false), replaced = play(false, false), removed = play(true, false);
    frame->add_skeleton_event_handler([&](QvAtlND&, const std::string& cue) { heard += cue == "next" ? "cue " : ""; });
    frame->add_skeleton_complete_handler([&](QvAtlND& node, const std::string&) {
        node.remove_skeleton_event();
        node.setAnimation(0, "loop", true);
        heard += "opened";
    });
    replaced->add_skeleton_complete_handler([](QvAtlND& node, const std::string&) { node.create_atl("spark"); });
    removed->add_skeleton_complete_handler([](QvAtlND& node, const std::string&) { node.remove(); });
    tick(3);
    EXPECT_EQ(heard, "cue opened");
    EXPECT_EQ(frame->get_atl_node().playing(), "loop");
    EXPECT_EQ(replaced->children().size(), 1u);
}

TEST_F(Effects, NobodyWaitsForMissingArt) {
    const LogCapture log;
    const auto node = play(true, false, "nothing");
    tick(0.1);
    EXPECT_EQ(heard, "a");
    EXPECT_FALSE(node);
}
