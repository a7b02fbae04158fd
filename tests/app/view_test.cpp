#include "app/view.h"

#include "app/bubble.h"
#include "app/events.h"
#include "app/layers.h"
#include "engine/canvas.h"
#include "engine/cover.h"
#include "engine/touch_catcher.h"
#include "tests/app/view_test.h"

namespace {

struct PlainLayout {
    static constexpr auto kLayout = "plain";
    void bind(Binder&) {}
};

struct Tip : BaseTip {
    explicit Tip(Lock lock = Lock::No) : BaseTip(lock) { load<PlainLayout>(); }
};

struct SmallLayout {
    static constexpr auto kLayout = "small";
    void bind(Binder&) {}
};

struct SmallTip : BaseTip {
    SmallTip() { load<SmallLayout>(Fit::Centre); }
};

struct SmallWindow : QVBaseUI {
    SmallWindow() {
        load<SmallLayout>(Fit::Own);
        add_mask_touch();
    }
};

/// Knows the box around all that was drawn.
struct ReachCanvas : Canvas {
    explicit ReachCanvas(Size frame) : Canvas(frame) { start_frame(frame); }
    void submit(const Batch& batch) override {
        for (const Vertex& corner : batch.corners) {
            low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
            high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
        }
    }
    void set_scissor(const Rect&) override {}
    void set_stencil(Stencil, int) override {}
    Vec2 low{1e6, 1e6}, high;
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
        expect_near(middle_in_frame(add_to_msg_box(make_node<SmallTip>())->layout()), middle);
        expect_near(middle_in_frame(add_to_main_center(make_node<SmallWindow>())->layout()), middle);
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

TEST_F(ViewTest, MaskOfASmallWindowReachesTheScreensEdges) {
    const Size frame{1536, 2048};
    open(frame);
    const Weak<SmallWindow> window = add_to_main_free(make_node<SmallWindow>());
    ReachCanvas canvas(frame);
    tree.draw(canvas);
    canvas.flush();
    expect_near(canvas.low, {});
    expect_near(canvas.high, {frame.w, frame.h});

    int pressed = 0;
    Widget& added = window->add(make_node<Widget>());  // by code, at no z of its own
    added.set_size({50, 50});
    added.set_position({700, 0});
    added.on_click([&] { ++pressed; });
    tap(middle_in_frame(added));
    tap(middle_in_frame(window->layout()));
    window->hide_touch_layout(false);
    tap({1530, 2040});
    ASSERT_TRUE(window);
    EXPECT_EQ(pressed, 1);
    window->hide_touch_layout(true);
    tap({1530, 2040});
    EXPECT_FALSE(window);
}

TEST_F(ViewTest, PopUpTakesThePlaceOfOneThatIsHardlyLarger) {
    struct Probe : Node {
        void draw(Canvas&) override {
            constexpr Vec2 kAboveTheUpper{540, 1500};
            seen = true;
            covered =
                std::ranges::any_of(boards_ahead, [&](const auto& one) { return one.hides.contains(kAboveTheUpper); });
        }
        bool seen = false, covered = false;
    };
    ReachCanvas canvas(kDesignSize);
    Probe& behind = *add_to_main_center(make_node<Probe>());
    for (const auto& [size, stays] : {std::pair{Size{900, 1000}, false}, {{960, 1160}, false}, {{900, 1300}, true}}) {
        SCOPED_TRACE(size.h);
        Tip &below = *add_to_scene_tip(make_node<Tip>()), &above = *add_to_scene_tip(make_node<Tip>());
        below.layout().children().back()->set_size(size);
        Probe& inside = below.add(make_node<Probe>());
        tree.draw(canvas);
        EXPECT_EQ(inside.seen, stays);
        EXPECT_EQ(behind.covered, stays);  // what isn't drawn covers nothing
        above.remove();
        tree.draw(canvas);
        EXPECT_TRUE(inside.seen);
        below.remove();
    }
}

TEST_F(ViewTest, HintKeepsBelowThePanelAndOnTheScreen) {
    EXPECT_FALSE(add_to_scene_tip(make_node<Tip>(BaseTip::Lock::Yes))->child("CloseTip"));
    SmallTip& tip = *add_to_scene_tip(make_node<SmallTip>());
    const Node& hint = *tip.child("CloseTip");
    EXPECT_EQ(hint.position(), (Vec2{540, 700}));
    tip.mdy_closetip_y(-100);
    tick(0.5);
    EXPECT_EQ(hint.position().y, 600);
    tip.mdy_closetip_y(-1000);
    EXPECT_GE(hint.bounding_box().y, 0);

    for (const Layer layer : {Layer::Tip, Layer::Message}) {
        SmallTip& above = *show_view(layer, make_node<SmallTip>());
        tick(0.1);
        EXPECT_FALSE(hint.visible());
        EXPECT_TRUE(above.child("CloseTip")->visible());
        above.remove();
        tick(0.1);
        EXPECT_TRUE(hint.visible());
    }
}

TEST_F(ViewTest, HintOfAWindowInsideAScreenKnowsWhatLiesOverIt) {
    add_to_main_free(make_node<SmallWindow>());  // from which the screen was opened
    Node& screen = *add_to_main_center(make_node<Node>());
    const Node& hint = *screen.add(make_node<SmallTip>()).child("CloseTip");
    tick(0.1);
    EXPECT_TRUE(hint.visible());
    for (Node* ground : {&screen, &root->layer(Layer::Message)}) {
        SmallTip& above = ground->add(make_node<SmallTip>());
        tick(0.1);
        EXPECT_FALSE(hint.visible());
        above.remove();
        tick(0.1);
        EXPECT_TRUE(hint.visible());
    }
}

TEST_F(ViewTest, PopUpPopsWhenItComesAndEndsAtItsOwnSize) {
    auto calm = make_node<SmallTip>();
    calm->setIsAction(false);
    SmallTip &still = *add_to_scene_tip(std::move(calm)), &tip = *add_to_scene_tip(make_node<SmallTip>());
    tick(0.1);
    EXPECT_NEAR(tip.getJsonRealSize().w, 660, 1);
    EXPECT_EQ(still.getJsonRealSize().w, 600);
    bool called = false;
    tip.onActionScale([&] { called = true; });  // in the middle of the first
    tick(1);
    EXPECT_TRUE(called);
    EXPECT_FLOAT_EQ(tip.getJsonRealSize().w, 600);
}

TEST_F(ViewTest, SchedulersCountTicksInTheirViewsBeat) {
    BaseView &screen = *add_to_main_center(make_node<QVBaseUI>()), &part = screen.add(make_node<BaseNode>());
    int now = 0;
    std::map<std::string, std::vector<int>> calls;
    const auto note = [&](const char* name) { return [&, name] { calls[name].push_back(now); }; };
    screen.addCustomScheduler("a", note("replaced"), 0.1);
    screen.addCustomScheduler("a", note("screen"), 1);
    screen.addCustomScheduler("b", note("paused"), 1, true);
    screen.addCustomScheduler("c", note("removed while it waits"), 1, true);
    screen.removeCustomScheduler("c");
    part.addCustomScheduler("a", note("part"), 0.405);
    part.addOnceScheduler("b", note("once"), 0.5);
    part.after(1, note("timer"));
    part.removeCustomScheduler("");
    while (++now <= 130) tree.tick(1.0 / 60);
    const decltype(calls) expected{
        {"screen", {60, 120}}, {"paused", {120}}, {"part", {41, 82, 123}}, {"once", {50}}, {"timer", {60}}};
    EXPECT_EQ(calls, expected);
}

TEST_F(ViewTest, PlacesAreFoundInTheMainLayerThroughScaledParents) {
    open({1170, 2532});
    Node& panel = *add_to_center_scene_tip(make_node<Node>(), 5);
    EXPECT_EQ(panel.z(), 5);
    panel.set_scale(2);
    Node& cell = panel.add(make_node<Node>());
    cell.set_size({100, 100});
    cell.set_anchor({0.5f, 0.5f});
    cell.set_position({10, 20});
    expect_near(convert_to_main_space(cell), {560, 1000});
    expect_near(convert_to_space_main(cell), {460, 900});
}

TEST_F(ViewTest, GlobalListenerOutlastsViewsButNotItsSuccessor) {
    std::string heard;
    add_global_event_listener(GUID_REFRESH, [&] { heard += "first "; });
    add_global_event_listener(GUID_REFRESH, [&] { heard += "second "; });
    root->layer(Layer::Main).remove_children();
    events().raise(GUID_REFRESH);
    root->remove();
    add_global_event_listener(GUID_REFRESH, [&] { heard += "too late "; });
    events().raise(GUID_REFRESH);
    EXPECT_EQ(heard, "second ");
}

TEST_F(ViewTest, AnyTouchClosesBubblesAndGoesOn) {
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

    const Node& battle = *add_to_main_scene(make_node<Node>());
    for (int i = 0; i < 3; ++i) add_to_main_center(make_node<Node>(), true);
    EXPECT_TRUE(battle.visible());
}

TEST_F(ViewTest, NothingOfAViewIsHeardAfterItsEnd) {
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
