#include "engine/layout.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "base/files.h"
#include "base/game_text.h"
#include "base/log.h"
#include "engine/button.h"
#include "engine/list.h"
#include "engine/panel.h"
#include "engine/theme.h"

namespace {

struct Layouts : testing::Test {
    std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "layout_test";
    Layouts() {
        resource_files().add_folder("content");
        resource_files().add_folder(folder, true);
        reload_theme();
        reload_kit();
    }
    ~Layouts() override {
        resource_files().remove_folder(folder);
        std::filesystem::remove_all(folder);
    }

    Owned<Node> load(std::string_view json) {
        write_file(folder / "layouts/some.json", json);
        reload_kit();
        return load_ui_layout("some");
    }
    static Rect box(Node& root, std::string_view name) { return root.find(name)->bounding_box(); }
};

struct CardRow {
    static constexpr auto kTemplate = "card";
    Label* name = nullptr;
    Widget* cell = nullptr;
    void bind(Binder& b) { b("txt", name).self(cell); }
};
struct NumberBox {
    Label* number = nullptr;
    void bind(Binder& b) { b("txt", number); }
};
struct SomeLayout {
    static constexpr auto kLayout = "some";
    List* list = nullptr;
    Button* missing = nullptr;
    std::array<Label*, 2> numbers{};
    std::array<NumberBox, 2> boxes{};
    void bind(Binder& b) { b("list", list)("btn", missing)("box_{n}/txt", numbers)("box_{n}", boxes).row<CardRow>(); }
};

}  // namespace

TEST_F(Layouts, PlacesHoldOnEveryScreen) {
    auto root = load(R"({"widgets": [
        {"name": "bar", "size": [100, 80], "at": ["fill 10", "top 20"]},
        {"name": "icon", "size": [40, 40], "at": ["right 30", "below bar 5"]},
        {"name": "list", "at": ["fill", "fill 200 100"]},
        {"name": "middle", "size": [100, 100], "scale": 2, "at": ["25%", "centre 50"]},
        {"name": "moved", "size": [10, 10], "at": ["right", "top"]}]})");
    root->find("moved")->set_position({300, 400});
    for (const Size screen : {Size{1080, 1920}, Size{1440, 1920}, Size{1080, 2400}}) {
        root->set_size(screen);
        const auto [w, h] = screen;
        EXPECT_EQ(box(*root, "bar"), (Rect{10, h - 100, w - 20, 80}));
        EXPECT_EQ(box(*root, "icon"), (Rect{w - 70, h - 145, 40, 40}));
        EXPECT_EQ(box(*root, "list"), (Rect{0, 200, w, h - 300}));
        EXPECT_EQ(box(*root, "middle"), (Rect{w / 4 - 100, h / 2 - 50, 200, 200}));
        EXPECT_EQ(box(*root, "moved"), (Rect{300, 400, 10, 10}));  // code has put it there
    }
}

TEST_F(Layouts, NeighboursMakeRoomForEachOther) {
    auto root = load(R"({"widgets": [{"kind": "row", "name": "row", "gap": 10, "at": ["right", "top"], "widgets": [
        {"name": "a", "size": [100, 50]}, {"name": "b", "size": [100, 30]}, {"name": "c", "size": [100, 50]}]},
        {"name": "beside", "size": [10, 10], "at": ["before row 5", "centre row"]}]})");
    EXPECT_EQ(box(*root, "beside"), (Rect{1080 - 320 - 15, 1890, 10, 10}));
    EXPECT_EQ(box(*root, "b"), (Rect{110, 10, 100, 30}));
    root->find("a")->set_visible(false);
    root->find("b")->set_size({200, 30});
    EXPECT_EQ(box(*root, "b"), (Rect{0, 10, 200, 30}));
    EXPECT_EQ(box(*root, "row"), (Rect{1080 - 310, 1870, 310, 50}));
    EXPECT_EQ(box(*root, "beside"), (Rect{1080 - 310 - 15, 1890, 10, 10}));

    auto late = make_node<Node>(), placed = make_node<Node>();  // what code adds
    for (Node* node : {late.get(), placed.get()}) node->set_size({50, 50});
    placed->set_position({7, 0});
    const Node& added = root->find("row")->add(std::move(late));
    EXPECT_EQ(root->find("row")->add(std::move(placed)).position(), (Vec2{7, 0}));
    EXPECT_EQ(added.position(), (Vec2{320, 0}));
    EXPECT_EQ(box(*root, "row"), (Rect{1080 - 370, 1870, 370, 50}));
}

TEST_F(Layouts, AColumnFillsATallScreen) {
    auto root = load(R"({"widgets": [
        {"kind": "column", "gap": 10, "stretch": true, "spread": true, "size": [100, 310], "at": ["left", "fill"], "widgets": [
            {"name": "a", "size": [50, 150]}, {"name": "b", "size": [50, 150]}]}]})");
    for (const auto& [height, grown, lower] :
         {std::array{310.f, 150.f, 0.f}, {500.f, 200.f, 30.f}, {310.f, 150.f, 0.f}}) {
        root->set_size({100, height});
        EXPECT_EQ(box(*root, "a"), (Rect{0, height - lower - grown, 100, grown}));
        EXPECT_EQ(box(*root, "b"), (Rect{0, lower, 100, grown}));
    }
}

TEST_F(Layouts, BindingFindsWidgetsAndReportsWhatIsMissing) {
    const auto json = R"({"widgets": [{"kind": "list", "name": "list"},
        {"name": "box_{n}", "repeat": 2, "widgets": [{"kind": "label", "name": "txt", "text": "{n}"}]}],
        "templates": {"card": {"size": [300, 100], "hidden": true, "touch": true, "swallow": false, "widgets": [
            {"kind": "label", "name": "txt", "text": "x", "tag": 7}]}}})";
    const LogCapture log;
    load(json);
    const auto ui = load_bound<SomeLayout>();
    EXPECT_EQ(ui.widgets.numbers[1]->text(), "2");
    EXPECT_EQ(ui.widgets.boxes[1].number, ui.widgets.numbers[1]);
    EXPECT_EQ(log.lines(), 1);
    EXPECT_TRUE(log.has("btn"));
    ui.widgets.missing->set_title("harmless");

    CardRow& first = ui.widgets.list->add_row<CardRow>();
    first.name->set_text("first");
    first.cell->on_click([] {});
    CardRow& second = ui.widgets.list->add_row<CardRow>();
    EXPECT_EQ(second.name->text(), "x");
    EXPECT_EQ(second.name->tag(), 7);
    EXPECT_TRUE(second.name->shown());
    EXPECT_EQ(second.cell->size(), (Size{300, 100}));
    EXPECT_EQ(find_layout_faults(), std::vector<std::string>{"some: btn is missing"});
}

TEST_F(Layouts, HostileOnesCostALogLineAndNoMore) {
    const struct {
        const char *json, *said;
    } kCases[] = {
        {"{\n\"widgets\": [}", "line 2, column 13"},
        {R"([1, 2])", "no layout"},
        {R"({"widgets": [{"kind": "nothing"}]})", "no kind"},
        {R"({"widgets": [{"kind": "label", "txet": "x"}]})", "no field"},
        {R"({"widgets": [{"at": ["left", "topp 150"]}]})", "Is it 'top'?"},
        {R"({"widgets": [{"name": "button"}, {"at": "after buton 20"}]})", "Is it 'button'?"},
        {R"({"widgets": [{"kind": "a"}], "templates": {"a": {"kind": "a"}}})", "made of itself"},
        {R"({"widgets": [{"kind": "a"}], "templates": {"a": {"widgets": [{"kind": "a", "repeat": 9}]}}})", "too many"},
        {R"({"widgets": [{"repeat": 1e18}]})", "too many"},
        {R"({"widgets": [{"kind": "a", "t": "x"}], "templates": {"a": {"args": {"t": ""}, "widgets":
            [{"kind": "a", "t": "{t}{t}{t}{t}{t}{t}{t}{t}"}]}}})",
         "too many"},
        {R"({"size": "x", "widgets": {"kind": 7}, "templates": [1]})", ""},
        {R"({"widgets": [{"kind": "grid", "columns": -4, "at": [[], {}], "widgets": [{}, {"at": "fill fill 1 2 3"}]}]})",
         ""},
        {R"({"widgets": [{"kind": "list", "columns": -1, "size": [-5, 1e30], "widgets": [{"size": [1e30, -1]}, 5]}]})",
         ""},
    };
    for (const auto& [json, said] : kCases) {
        const LogCapture log;
        const auto root = load(json);
        EXPECT_TRUE(log.has(said)) << json << log.text();
        EXPECT_LE(log.lines(), 1) << json;
    }
    const LogCapture log;
    EXPECT_FALSE(load_ui_layout("../../etc/passwd"));
    EXPECT_FALSE(loadQvJsonUI("logins/none.xui"));
    EXPECT_EQ(log.lines(), 2);
}

/// Every layout of the game loads, and says nothing that nobody understands.

TEST_F(Layouts, RowsTakeTheirTextsFromTheTablesToo) {
    set_text_records([](int32_t id) { return std::string_view(id == 7 ? "Claim" : ""); });
    const auto root =
        load(R"({"widgets": [], "templates": {"row": {"kind": "button", "tag": 7, "text": "领取", "widgets": [
        {"kind": "label", "name": "known", "tag": 7, "text": "领取"},
        {"kind": "label", "name": "unknown", "tag": 8, "text": "前往"},
        {"kind": "button", "name": "icon", "tag": 7}]}}})");
    const auto row = make_from_template(*root, "row");
    set_text_records({});
    EXPECT_EQ(dynamic_cast<Button&>(*row).title_text(), "Claim");
    EXPECT_EQ(getWidgetByName<Label>(row.get(), "known")->text(), "Claim");
    EXPECT_EQ(getWidgetByName<Label>(row.get(), "unknown")->text(), "前往");
    EXPECT_EQ(getWidgetByName<Button>(row.get(), "icon")->title_text(), "");
}
