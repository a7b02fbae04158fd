#include "counting_canvas.h"
#include "engine/board.h"
#include "engine/clip_node.h"
#include "engine/image.h"
#include "engine/node_tree.h"
#include "engine/panel.h"
#include "engine/skeleton.h"
#include "engine/stage.h"
#include "engine/survey.h"
#include "engine/texture.h"

#include <gtest/gtest.h>

namespace {

Owned<Panel> make_wall() {
    auto wall = make_node<Panel>(Size{300, 300});
    wall->set_color(Color::hex(0x204060));
    return wall;
}

/// In the middle of the frame, and smaller.
Owned<Board> make_board() {
    auto board = make_node<Board>(Picture{
        std::make_shared<Texture>(Pixels{1, 1, "\x10\x10\x10\xff"}), {0, 0, 60, 60}, {60, 60}, {20, 20, 20, 20}});
    board->set_size({200, 200});
    board->set_position({150, 150});
    return board;
}

/// A frame of 300 by 300.
class Covered : public testing::Test {
protected:
    Covered() { tree.root().set_size({300, 300}); }
    size_t drawn() {
        tree.draw(canvas_);
        return canvas_.quads();
    }
    NodeTree tree;

private:
    CountingCanvas canvas_{{300, 300}};
};

}  // namespace

TEST_F(Covered, BeginsAtTheTopmostThatHidesAllBelow) {
    const std::pair<const char*, std::function<void(Panel&)>> kGaps[] = {
        {"see-through", [](Panel& wall) { wall.set_opacity(0.9f); }},
        {"see-through colour",
         [](Panel& wall) {
             wall.set_color({0, 0, 0, 200});
         }},
        {"beside",
         [](Panel& wall) {
             wall.set_position({1, 0});
         }},
        {"too small", [](Panel& wall) { wall.set_scale(0.99f); }},
        {"turned", [](Panel& wall) { wall.set_rotation(45); }},
    };
    tree.root().add(make_wall());
    Node& window = tree.root().add(make_node<Node>());
    window.add(make_wall());
    window.add(make_wall()).set_size({10, 10});
    EXPECT_EQ(drawn(), 2u);
    for (const auto& [what, open] : kGaps) {
        Panel& wall = window.add(make_wall(), 1);
        EXPECT_EQ(drawn(), 1u) << what;
        open(wall);
        EXPECT_EQ(drawn(), 3u) << what;
        wall.remove();
    }
    window.set_visible(false);
    EXPECT_EQ(drawn(), 1u);

    tree.root().add(make_node<ClipNode>(Size{150, 300})).add(make_wall());
    EXPECT_EQ(drawn(), 2u) << "a clip may show half of it";
}

TEST_F(Covered, LeavesOutWhatABoardWillHide) {
    Node& spark = tree.root().add(make_wall());
    spark.set_size({20, 20});
    spark.set_position({150, 150});
    const size_t bare = drawn();
    Node& window = tree.root().add(make_node<Node>());
    window.add(make_board());
    const size_t covered = drawn();

    window.add(make_wall()).set_size({20, 20});
    window.children().back()->set_position({150, 150});
    EXPECT_EQ(drawn(), covered + 1) << "what lies on the board is seen";
    spark.set_position({50, 150});
    EXPECT_EQ(drawn(), covered + 1 + bare) << "its edge may let something through";
    spark.set_position({150, 150});
    window.set_opacity(0.5f);
    EXPECT_EQ(drawn(), covered + 1 + bare) << "a window that comes or goes";
}

TEST(Drawing, ALightUnderABoardStandsStill) {
    Stage stage({.width = 300, .height = 300, .blind = true});
    Skeleton& light = stage.root().add(make_node<Skeleton>(read_rig(R"({
        "parts": [{"name": "ray", "picture": "ray.png", "size": [280, 280], "glow": true}],
        "animations": {"turn": {"parts": {"ray": {"turn": [[0, 0], [2, 360]]}}}}})",
                                                                    "test")));
    light.set_position({150, 150});
    light.setAnimation(0, "turn", true);
    const auto moves = [&] {
        stage.rehearse();
        const uint64_t before = last_survey().look;
        stage.step(0.1);
        stage.rehearse();
        return last_survey().look != before;
    };
    EXPECT_TRUE(moves());
    Board& board = stage.root().add(make_board());
    EXPECT_FALSE(moves());
    board.remove();
    EXPECT_TRUE(moves());
}

TEST(Drawing, AFrameLooksTheSameOnlyWithTheSamePictures) {
    Stage stage({.width = 100, .height = 100, .blind = true});
    const auto paint = [](char colour) {
        return Picture{std::make_shared<Texture>(Pixels{1, 1, std::string(4, colour)}), {0, 0, 1, 1}, {50, 50}, {}};
    };
    Image& image = stage.root().add(make_node<Image>(paint('\x10')));
    const auto look = [&] {
        stage.rehearse();
        return last_survey().look;
    };
    const uint64_t before = look();
    EXPECT_EQ(look(), before);
    image.set_picture(paint('\x20'));
    EXPECT_NE(look(), before);
}
