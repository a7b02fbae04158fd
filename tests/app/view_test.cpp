#include "app/view.h"

#include <gtest/gtest.h>

#include "app/bubble.h"
#include "app/events.h"
#include "engine/node_tree.h"
#include "engine/touch_catcher.h"
#include "tests/content.h"
#include "tests/tables/table_files.h"

namespace {

/// The root node in a frame of any shape, without a window; fingers touch it in frame pixels.
struct ViewTest : TableFiles {
    NodeTree tree;
    TouchDispatcher touch{tree.root()};
    DORoruSCN* root = nullptr;

    ViewTest() {
        use_game_content();
        write("layouts/plain.json", R"({"widgets": [{"kind": "popup", "title": "背包"}]})");
    }
    void open(Size frame) {
        tree.root().remove_children();
        root = &tree.root().add(make_node<DORoruSCN>(frame));
    }
    void tap(Vec2 point) {
        touch.down(0, point);
        touch.up(0, point);
        NodeTree::end_frame();
    }
    void tick(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) tree.tick(1.0 / 60);
    }
};

struct PlainLayout {
    static constexpr auto kLayout = "plain";
    void bind(Binder&) {}
};

struct Tip : BaseTip {
    explicit Tip(Lock lock = Lock::No) : BaseTip(lock) { load<PlainLayout>(); }
};

Vec2 middle_in_frame(const Node& node) { return node.to_world({node.size().w / 2, node.size().h / 2}); }

void expect_near(Vec2 a, Vec2 b) {
    EXPECT_NEAR(a.x, b.x, 1);
    EXPECT_NEAR(a.y, b.y, 1);
}

}  // namespace

TEST_F(ViewTest, DesignIsFittedIntoEveryScreenAndPopUpsAreInItsMiddle) {
    const struct {
        Size frame;
        float scale, dw, dh;
    } screens[] = {
        {{1440, 2560}, 4.f / 3, 0, 0},         {{1080, 1920}, 1, 0, 0},           {{1080, 2340}, 1, 0, 420},
        {{720, 1560}, 2.f / 3, 0, 420},        {{750, 1334}, 750.f / 1080, 0, 1}, {{1170, 2532}, 1170.f / 1080, 0, 417},
        {{1536, 2048}, 2048.f / 1920, 360, 0},
    };
    for (const auto& [frame, scale, dw, dh] : screens) {
        SCOPED_TRACE(std::to_string(frame.w) + " x " + std::to_string(frame.h));
        open(frame);
        EXPECT_FLOAT_EQ(screen().scale, scale);
        EXPECT_EQ(screen().whole(), (Size{1080 + dw, 1920 + dh}));
        const Vec2 middle{frame.w / 2, frame.h / 2};
        for (const Layer layer : {Layer::Main, Layer::Tip, Layer::Message}) {
            const Tip& tip = *show_view(layer, make_node<Tip>());
            EXPECT_EQ(tip.size(), screen().whole());
            expect_near(middle_in_frame(tip), middle);
        }
        auto low = make_node<Node>();
        low->set_size({400, 300});
        expect_near(show_view(Layer::Tip, std::move(low), {Place::Bottom})->to_world({200, 0}), {frame.w / 2, 0});
    }
}

TEST_F(ViewTest, TouchOutsideClosesAPopUpUnlessItIsLocked) {
    open({1080, 2340});
    int behind = 0, closed = 0;
    root->show(Layer::Main, make_node<TouchCatcher>()).on_click([&] { ++behind; });

    show_view(Layer::Tip, make_node<Tip>(BaseTip::Lock::Yes))->set_name("locked");
    tap({5, 5});
    ASSERT_TRUE(root->find_view(Layer::Tip, "locked"));
    root->find_view(Layer::Tip, "locked")->remove();

    show_view(Layer::Tip, make_node<Tip>());
    tap(middle_in_frame(*root->layer(Layer::Tip).find("btn_close")));
    tap({5, 5});
    EXPECT_EQ(std::exchange(behind, 0), 1);

    Tip& tip = *show_view(Layer::Tip, make_node<Tip>());
    tip.set_name("tip");
    tip.attach_exit_call([&] { ++closed; });
    tap({5, 5});
    EXPECT_FALSE(root->find_view(Layer::Tip, "tip"));
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(behind, 0);
    tap({5, 5});
    EXPECT_EQ(behind, 1);
}

TEST_F(ViewTest, AnyTouchClosesBubblesAndGoesOn) {
    open({1080, 1920});
    int behind = 0;
    root->show(Layer::Main, make_node<TouchCatcher>()).on_click([&] { ++behind; });
    show_view(Layer::Bubble, make_node<Node>());
    tap({500, 500});
    EXPECT_TRUE(root->layer(Layer::Bubble).children().empty());
    EXPECT_EQ(behind, 1);
}

TEST_F(ViewTest, BubblesStayOnTheScreenAndOffTheirIcon) {
    for (const Size frame : {Size{1080, 2340}, Size{1536, 2048}}) {
        open(frame);
        Node& icon = *show_view(Layer::Main, make_node<Node>(), {Place::Own});
        icon.set_size({80, 80});
        const float right = 1000 + screen().dw / 2, top = 1840 + screen().dh / 2;
        for (const Vec2 corner : {Vec2{right, top}, Vec2{-screen().dw / 2, -screen().dh / 2}, Vec2{500, 900}}) {
            icon.set_position(corner);
            const Node& bubble = *add_base_tip(icon, std::string(300, 'x'), "title");
            const Vec2 low = bubble.to_world({}), high = bubble.to_world({bubble.size().w, bubble.size().h});
            EXPECT_GT(bubble.size().h, 150);  // wrapped
            EXPECT_GE(low.x, -1);
            EXPECT_LE(high.x, frame.w + 1);
            EXPECT_LE(high.y, frame.h);
            EXPECT_TRUE(high.y <= icon.to_world({}).y + 1 || low.y >= icon.to_world({0, 80}).y - 1);
        }
    }
}

TEST_F(ViewTest, CoverLiesOverTheMainLayerWhileTheTopLayerIsInUse) {
    open({1080, 1920});
    int behind = 0;
    root->show(Layer::Main, make_node<TouchCatcher>()).on_click([&] { ++behind; });
    Node& first = *show_view(Layer::Top, make_node<Node>());
    Node& second = *show_view(Layer::Top, make_node<Node>());
    first.remove();
    tick(0.1);
    tap({500, 500});
    EXPECT_EQ(behind, 0);
    second.remove();
    tick(0.1);
    tap({500, 500});
    EXPECT_EQ(behind, 1);
}

TEST_F(ViewTest, ViewsBelowHideUntilTheOneAboveGoes) {
    open({1080, 1920});
    std::vector<Node*> views;
    for (int i = 0; i < 3; ++i) views.push_back(show_view(Layer::Main, make_node<Node>()));
    Node& top = *show_view(Layer::Main, make_node<Node>(), {.hide_before = true});
    const auto seen = [&] {
        std::string all;
        for (const Node* view : views) all += view->visible() ? '1' : '0';
        return all;
    };
    EXPECT_EQ(seen(), "001");
    top.remove();
    EXPECT_EQ(seen(), "111");
}

TEST_F(ViewTest, NothingOfAViewIsHeardAfterItsEnd) {
    open({1080, 1920});
    struct View : QVBaseUI {
        explicit View(int& heard) {
            load<PlainLayout>();
            listen(GUID_REFRESH, [&heard] { ++heard; });
            every(0.1, [&heard](double) { ++heard; });
        }
        void onExit() override {}  // needn't call anybody
    };
    int heard = 0, left = 0;
    View& view = *show_view(Layer::Main, make_node<View>(heard));
    view.attach_exit_call([&] { ++left; });
    events().raise(GUID_REFRESH);
    tick(0.15);
    EXPECT_EQ(heard, 2);
    root->remove();  // the session ends with everything open
    events().raise(GUID_REFRESH);
    tick(1);
    EXPECT_EQ(heard, 2);
    EXPECT_EQ(left, 1);
    EXPECT_FALSE(show_view(Layer::Main, make_node<View>(heard)));
}
