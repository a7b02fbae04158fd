#include "engine/rich_text.h"

#include <gtest/gtest.h>

#include "engine/node_tree.h"

namespace {

/// Runs as "rrggbb:words|…"; the everyday colour as "-".
std::string told(std::string_view marked) {
    std::string text;
    for (const RichElement& run : read_color_runs(marked, {})) {
        const auto& words = std::get<RichWords>(run);
        char color[8] = "-";
        if (words.style.color != Color()) {
            std::snprintf(color, sizeof color, "%02x%02x%02x", words.style.color.r, words.style.color.g,
                          words.style.color.b);
        }
        text += std::string(color) + ":" + words.text + "|";
    }
    return text;
}

RichElement words(std::string text, float size = 30) { return RichWords{std::move(text), {.size = size}}; }

}  // namespace

TEST(RichText, ReadsColourRuns) {
    const struct {
        const char *marked, *runs;
    } kCases[] = {
        {"需要{0x00FF00%s级}才行", "-:需要|00ff00:%s级|-:才行|"},
        {"{0xff0000125}", "ff0000:125|"},
        {"a\\nb{0xABCDEF}", "-:a\nb|"},
        {"{0xff00zz1} {x} {", "-:{0xff00zz1}|-: {x} {|"},
        {"{0xff0000 open", "-:{0xff0000 open|"},
        {"{0x}{0xff}{0x11223", "-:{0x}|-:{0xff}|-:{0x11223|"},
        {"", ""},
    };
    for (const auto& [marked, runs] : kCases) EXPECT_EQ(told(marked), runs);
}

TEST(RichText, WrapsAndIsAsLargeAsItsText) {
    RichText text;
    text.set_size({300, 0});  // ten characters a line
    make_rich_text(text, "一二三四五六{0xff0000七八九十甲乙}丙丁", 30, {});
    EXPECT_EQ(text.lines(), 2);
    EXPECT_FLOAT_EQ(text.size().w, 300);
    EXPECT_FLOAT_EQ(text.last_line_width(), 120);
    const float line = text.size().h / 2;

    auto wide = make_node<Node>();
    wide->set_size({300, 5});
    text.push(RichNode{std::move(wide)});
    text.push(words("大", 60));
    EXPECT_EQ(text.lines(), 4);
    EXPECT_FLOAT_EQ(text.size().h, 2 * line + 5 + 2 * line);  // a line is as high as its tallest element

    text.set_one_line(true);
    EXPECT_EQ(text.lines(), 1);
    EXPECT_LE(text.size().w, 300);
    text.clear();
    EXPECT_EQ(text.lines(), 0);
    EXPECT_TRUE(text.children().empty());
}

TEST(RichText, NoWidthIsTooSmall) {
    RichText text;
    for (const float width : {0.5f, 29.f, 31.f}) {
        text.set_wrap(width, true);
        text.set_row(words("字 word。\n\n"), RichPicture{{}, {100, 10}}, RichBreak{}, words(" x\xff"));
        EXPECT_GT(text.lines(), 4);
    }
}

TEST(RichText, TakesALabelsPlaceOnce) {
    Node parent;
    Label& label = parent.add(make_node<Label>("原文", TextStyle{.size = 40}));
    label.set_position({100, 100});
    create_rich_txt_node("一", label);
    RichText& rich = create_rich_txt_node("二", label);
    EXPECT_EQ(parent.children().size(), 2);
    EXPECT_FALSE(label.visible());
    EXPECT_EQ(rich.position(), label.position());
    EXPECT_FLOAT_EQ(rich.size().h, label.size().h);
}

TEST(RichText, LinksAreTouched) {
    NodeTree tree;
    TouchDispatcher touch(tree.root());
    RichText& text = tree.root().add(make_node<RichText>());
    std::string link;
    text.on_link([&](const std::string& touched) { link = touched; });
    text.set_row(words("一二"), RichWords{"三四", {.size = 30}, "hero/7"});
    touch.down(0, {30, 10});
    touch.up(0, {30, 10});
    EXPECT_EQ(link, "");
    touch.down(0, {90, 10});
    touch.up(0, {90, 10});
    EXPECT_EQ(link, "hero/7");
}
