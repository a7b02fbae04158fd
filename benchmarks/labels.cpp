#include "bench.h"
#include "blind_canvas.h"
#include "engine/text_block.h"

namespace {

constexpr int kCount = 1000;

const TextStyle kStyle{.size = 28, .outline = 3, .bold = true};

struct Board {
    BlindCanvas canvas;
    std::vector<TextBlock> labels = std::vector<TextBlock>(kCount);
    int frame = 0;

    void draw() {
        canvas.begin();
        for (size_t i = 0; i < labels.size(); ++i) {
            labels[i].draw(canvas, {static_cast<float>(i % 10) * 100, static_cast<float>(i / 10) * 19});
        }
        canvas.flush();
    }
    void write() {
        ++frame;
        for (size_t i = 0; i < labels.size(); ++i) {
            labels[i].set("战力 " + std::to_string(static_cast<size_t>(frame) * 7919 + i * 131), kStyle);
        }
    }
};

void change() {
    static Board board;
    board.write();
    board.draw();
}

void redraw() {
    static Board board;
    if (board.frame == 0) board.write();
    board.draw();
}

const bool added = add_figure("1,000 changing labels / unchanged ones", 3, change, redraw);

}  // namespace
