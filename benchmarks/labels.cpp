#include "bench.h"
#include "blind_canvas.h"
#include "engine/label.h"
#include "engine/node_tree.h"

namespace {

constexpr int kCount = 1000;

const TextStyle kStyle{.size = 28, .outline = 3, .bold = true};

struct Board {
    Board() {
        for (int i = 0; i < kCount; ++i) {
            Label& label = tree.root().add(make_node<Label>("", kStyle));
            label.set_position({static_cast<float>(i % 10) * 100, static_cast<float>(i / 10) * 19});
            labels.push_back(&label);
        }
        write();
    }

    void write() {
        ++frame;
        for (size_t i = 0; i < labels.size(); ++i) {
            labels[i]->set_text("战力 " + std::to_string(static_cast<size_t>(frame) * 7919 + i * 131));
        }
    }
    void draw() {
        canvas.begin();
        tree.draw(canvas);
        canvas.flush();
    }

    NodeTree tree;
    BlindCanvas canvas;
    std::vector<Label*> labels;
    int frame = 0;
};

void change() {
    static Board board;
    board.write();
    board.draw();
}

void redraw() {
    static Board board;
    board.draw();
}

const bool added = add_figure("1,000 changing labels / unchanged ones", 3, change, redraw);

}  // namespace
