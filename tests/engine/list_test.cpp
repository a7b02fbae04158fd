#include "engine/list.h"

#include <gtest/gtest.h>

#include "engine/node_tree.h"
#include "engine/panel.h"
#include "engine/table_view.h"
#include "tests/engine/counting_canvas.h"

namespace {

struct ListTest : testing::Test {
    NodeTree tree;
    TouchDispatcher touch{tree.root()};
    CountingCanvas canvas;
    List& list = tree.root().add(make_node<List>());

    ListTest() {
        list.set_size({500, 1000});
        list.set_bar(false);
    }

    struct Row : Panel {
        Row() : Panel({500, 100}) { set_color({}); }
        void tick(double) override { ++ticks; }
        int ticks = 0;
    };
    Row& add(int index = -1) { return list.insert(index, make_node<Row>()); }
    size_t draw() {
        tree.draw(canvas);
        return canvas.quads();
    }
    /// Where a row's lower edge is on the screen.
    float low(const Node& row) const { return row.to_world({0, 0}).y; }
    void drag(float by) {
        touch.down(0, {250, 500});
        for (int i = 1; i <= 10; ++i) {
            touch.move(0, {250, 500 + by * static_cast<float>(i) / 10});
            tree.tick(1 / 60.);
        }
        touch.up(0, {250, 500 + by});
    }
};

}  // namespace

TEST_F(ListTest, OnlyWhatIsSeenIsDrawnAndTicked) {
    for (int i = 0; i < 1000; ++i) add();
    EXPECT_EQ(draw(), 10);
    list.jump_to(500, 0.5);
    EXPECT_EQ(draw(), 11);  // half a row at each end
    tree.tick(1 / 60.);
    int ticks = 0;
    for (int i = 0; i < list.count(); ++i) ticks += static_cast<Row*>(list.row(i))->ticks;
    EXPECT_EQ(ticks, 11);
}

TEST_F(ListTest, FewRowsSpreadOverTheListAndManyScroll) {
    list.set_spread(true);
    for (int i = 0; i < 3; ++i) add();
    EXPECT_FLOAT_EQ(low(*list.row(0)), 725);
    EXPECT_FLOAT_EQ(low(*list.row(2)), 175);
    for (int i = 0; i < 9; ++i) add();
    EXPECT_FLOAT_EQ(low(*list.row(0)), 900);
    EXPECT_FLOAT_EQ(low(*list.row(11)), -200);
}

TEST_F(ListTest, RowsPushEachOtherAndTheViewStays) {
    for (int i = 0; i < 30; ++i) add();
    Node& first = *list.row(0);
    first.set_size({500, 300});
    EXPECT_FLOAT_EQ(low(first), 700);
    EXPECT_FLOAT_EQ(low(*list.row(1)), 600);
    draw();  // the player has seen it
    add(0);
    EXPECT_FLOAT_EQ(low(first), 700);
    list.row(0)->remove();
    EXPECT_FLOAT_EQ(low(first), 700);
    list.jump_to_end();
    const float last = low(*list.row(29));
    first.set_size({500, 100});
    EXPECT_FLOAT_EQ(low(*list.row(29)), last);
}

TEST_F(ListTest, FingersScrollAndOnlyTheyReachTheTop) {
    int starts = 0, clicks = 0;
    list.on_scroll([&](ScrollView::Event event) { starts += event == ScrollView::Event::ReachedStart; });
    for (int i = 0; i < 30; ++i) add().on_click([&] { ++clicks; });
    drag(300);
    EXPECT_EQ(clicks, 0);
    EXPECT_GT(list.offset().y, 250);
    list.jump_to_start();
    EXPECT_EQ(starts, 0);
    list.jump_to(1);
    drag(-300);
    EXPECT_EQ(starts, 1);
    EXPECT_LT(list.offset().y, 0);  // it gives a little
    for (int i = 0; i < 120; ++i) tree.tick(1 / 60.);
    EXPECT_EQ(list.offset().y, 0);
    drag(5);
    EXPECT_EQ(clicks, 1);
}

TEST_F(ListTest, RowsMayCloseTheListThatTheyAreIn) {
    for (int i = 0; i < 5; ++i) add();
    static_cast<Widget*>(list.row(0))->on_click([&] { list.clear(), add().remove(), list.remove(); });
    touch.down(0, {250, 950});
    touch.up(0, {250, 950});
    NodeTree::end_frame();
    EXPECT_TRUE(tree.root().children().empty());
}

TEST(TableView, ReusesItsCellsAndCentresARow) {
    NodeTree tree;
    int made = 0;
    std::vector<int> filled;
    TableView& table =
        tree.root().add(create_tableView({.tableSize = {400, 400},
                                          .tableCellSz = {400, 200},
                                          .cellItemNum = 3,
                                          .data = 28,
                                          .initCellCall =
                                              [&] {
                                                  ++made;
                                                  return make_node<Panel>(Size{400, 200});
                                              },
                                          .updateCellCall = [&](Node&, int row) { filled.push_back(row); }}));
    EXPECT_EQ(table.rows(), 10);
    EXPECT_EQ(filled, (std::vector{0, 1}));
    const struct {
        int row;
        float offset;
    } kJumps[] = {{4, -800}, {0, -1600}, {9, 0}};
    for (const auto& jump : kJumps) {
        table.jumpToIndex(jump.row);
        EXPECT_FLOAT_EQ(table.getContentOffset().y, jump.offset) << jump.row;
    }
    EXPECT_LE(made, 3);
    filled.clear();
    table.updateView(7);
    EXPECT_EQ(filled, (std::vector{1, 2}));  // the offset stays where it can
}
