#include "base/log.h"
#include "common/kit/bezier_path.h"
#include "common/kit/cardinal_path.h"
#include "common/kit/delay_push.h"
#include "engine/node_tree.h"
#include "net/stream.h"

#include <gtest/gtest.h>

TEST(Paths, CurvesFollowWhoMovesTheNodeBesides) {
    Node node;
    node.set_position({10, 10});
    JxBezierPath path;
    path.add_bezier1_path(0, {500, 500});  // over before it begins
    path.add_bezier1_path(2, {100, 0});
    path.add_bezier2_path(1, {50, 100}, {100, 0});
    for (int i = 0; i < 4; ++i) {
        node.set_position(node.position() + Vec2{0, 5});
        const auto way = path.update_bezier_path(0.5, node);
        ASSERT_TRUE(way);
        EXPECT_NEAR(way->x, 1, 1e-4);
    }
    EXPECT_NEAR(node.position().x, 110, 1e-3);
    EXPECT_NEAR(node.position().y, 30, 1e-3);
    ASSERT_TRUE(path.update_bezier_path(0.5, node));
    EXPECT_NEAR(node.position().y, 80, 1e-3);  // the middle of the arch
    path.update_bezier_path(5, node);
    EXPECT_NEAR(node.position().x, 210, 1e-3);
    EXPECT_FALSE(path.update_bezier_path(0.1, node));
}

TEST(Paths, TimetablesWaitAndGoOn) {
    JexObjPath path;
    EXPECT_EQ(path.get_ctrl_start(3).m_Index, 1);
    path.add_path_point(0, {0, 0}, 1);
    path.add_path_point(3, {10, 0});
    path.add_path_point(5, {20, 0});
    const struct {
        size_t index;
        float time;
        size_t reached;
        bool stops;
        float x;
    } kCases[] = {{1, 0.5f, 1, true, 0}, {1, 2, 1, false, 4.375f}, {1, 3, 2, false, 10}, {2, 5, 3, false, 20}};
    for (const auto& [index, time, reached, stops, x] : kCases) {
        const auto place = path.get_cardinal_inf(index, time);
        ASSERT_TRUE(place);
        EXPECT_EQ(place->m_Index, reached);
        EXPECT_EQ(place->m_bStop, stops);
        EXPECT_FLOAT_EQ(place->m_Pos.x, x);
        EXPECT_FLOAT_EQ(path.get_ctrl_start(time).m_Pos.x, x);
    }
    EXPECT_FALSE(path.get_cardinal_inf(3, 5.1f));
    EXPECT_FLOAT_EQ(path.get_ctrl_start(99).m_Pos.x, 20);

    std::string body;
    Stream writer = Stream::writer(body);
    int32_t id = 7, kind = 1, count = 2'000'000'000;
    writer(id, kind, count);
    Stream reader = Stream::reader(body);
    EXPECT_FALSE(JexObjPath().init_path_from(reader));
}

TEST(Paths, AreFoundByTheirIds) {
    JexObjPath path;
    path.add_path_point(0, {5, 5});
    EXPECT_FALSE(path.build_draw_node({}));
    path.add_path_point(2, {5, 25});
    JxPathMgr paths;
    paths.add_path_obj(7, path);
    EXPECT_FLOAT_EQ(paths.get_start_from(7, 1)->m_Pos.y, 15);
    EXPECT_FALSE(paths.get_cardinal_from(8, 1, 1));
    const auto drawing = paths.build_path_draw_node(7, {});
    const Node& line = *drawing->children().front();
    const Vec2 end = line.transform()({line.size().w, line.size().h / 2});
    EXPECT_NEAR(end.x, 5, 1e-3);
    EXPECT_NEAR(end.y, 25, 1e-3);

    const LogCapture log;
    EXPECT_FALSE(paths.get_start_from(8, 1));
    EXPECT_TRUE(log.has("lostPth = 8"));
}

TEST(DelayPush, MakesOnePartAfterTheOther) {
    NodeTree tree;
    Node& view = tree.root().add(make_node<Node>());
    int made = 0;
    start_delay_push(view, 0.1, [&](int part) { return (made = part) < 5; });
    EXPECT_EQ(made, 1);
    for (int i = 0; i < 120; ++i) tree.tick(1 / 60.);
    EXPECT_EQ(made, 5);

    start_delay_push(view, 0.1, [&](int part) {
        if (part == 2) view.remove();
        return (made = part) > 0;
    });
    for (int i = 0; i < 120; ++i) tree.tick(1 / 60.);
    EXPECT_EQ(made, 2);
}
