#include "engine/text_block.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "engine/window.h"

namespace {

TextBox wrapped(float width, bool by_word = false) { return {.width = width, .by_word = by_word}; }

}  // namespace

TEST(TextBlock, WrapsAsChineseIsRead) {
    const TextStyle style{.size = 10};  // so is each Chinese character as wide as 10
    EXPECT_EQ(TextBlock("城堡城堡", style, wrapped(20)).lines(), 2);
    EXPECT_EQ(TextBlock("城堡城堡，", style, wrapped(20)).lines(), 3);  // 城堡 城 堡，
    EXPECT_EQ(TextBlock("城堡城堡，", style, wrapped(20)).last_line_width(), 20);
    EXPECT_EQ(TextBlock("城（堡", style, wrapped(20)).last_line_width(), 20);
    EXPECT_EQ(TextBlock("，，，，", style, wrapped(20)).lines(), 2);  // nowhere to break: anywhere
    EXPECT_EQ(TextBlock("城堡 ", style, wrapped(20)).lines(), 1);
    EXPECT_EQ(TextBlock("城", style, wrapped(1)).lines(), 1);
    EXPECT_EQ(TextBlock("", style).lines(), 1);
    EXPECT_EQ(TextBlock("a\n", style).lines(), 2);

    const float word = TextBlock("hold", style).size().w;
    EXPECT_EQ(TextBlock("hold hold", style, wrapped(word * 1.5f, true)).last_line_width(), word);
    EXPECT_LT(TextBlock("hold hold", style, wrapped(word * 1.6f)).last_line_width(), word);
    EXPECT_EQ(TextBlock("holdhold", style, wrapped(word, true)).lines(), 2);  // a word longer than the line
    EXPECT_EQ(TextBlock("hold/hold", style, wrapped(word * 1.6f, true)).last_line_width(), word);  // an address
}

TEST(TextBlock, OneLineIsCutToItsWidth) {
    const TextBox box{.width = 35, .one_line = true};
    EXPECT_EQ(TextBlock("城堡城", {.size = 10}, box).size().w, 30);
    const TextBlock cut("城堡\n城堡", {.size = 10}, box);
    EXPECT_EQ(cut.lines(), 1);
    EXPECT_LE(cut.size().w, 35);
    EXPECT_GT(cut.size().w, 20);
}

TEST(TextBlock, MoreGlyphsThanTheSheetHoldsAreStillDrawn) {
    Window window("test", 200, 200);
    Canvas& canvas = window.begin({0, 0, 0, 255});
    std::string many;
    for (char32_t c = 0x4e00; c < 0x4e00 + 100; ++c) append_utf8(many, c);
    for (const float size : {600.f, 700.f, 900.f}) {  // of these, a sheet holds a few dozen
        const TextStyle style{.size = size * 1080 / 200, .outline = 20};
        canvas.look.transform = {200 / 1080.f, 0, 0, 200 / 1080.f, 0, 0};
        TextBlock(many, style).draw(canvas, {0, -300});
    }
    canvas.fill({0, 0, 1080, 1080}, {0, 0, 0, 255});
    TextBlock("田", {.size = 1080}).draw(canvas, {0, -100});
    canvas.flush();
    const Pixels seen = window.read();
    int white = 0;
    for (int y = 0; y < 200; ++y) white += seen.at(50, y).r > 128;
    EXPECT_GT(white, 5);
    EXPECT_LT(white, 150);
}

TEST(TextBlock, EdgesOfGlyphsStaySmallWhateverAStyleSays) {
    Window window("test", 200, 200);
    struct Measure : Canvas {
        Measure() : Canvas(kDesignSize) { start_frame(kDesignSize); }
        void submit(const Batch& batch) override {
            for (size_t i = 0; i < batch.corners.size(); i += 4)
                widths.push_back(batch.corners[i + 1].u - batch.corners[i].u);
        }
        void set_scissor(const Rect&) override {}
        void set_stencil(Stencil, int) override {}
        std::vector<float> widths;
    } canvas;
    TextBlock("田", {.size = 40, .outline = 900, .shadow = {0, -3000}}).draw(canvas, {});
    canvas.flush();
    ASSERT_EQ(canvas.widths.size(), 3u);  // shadow, outline and body
    EXPECT_LT(std::ranges::max(canvas.widths), 120);
}
