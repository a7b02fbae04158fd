#include "bench.h"
#include "blind_canvas.h"
#include "engine/list.h"
#include "engine/node_tree.h"
#include "engine/panel.h"

namespace {

/// A list that scrolls, frame by frame, with rows of some widgets each.
struct Screen {
    NodeTree tree;
    BlindCanvas canvas;
    List& list = tree.root().add(make_node<List>());

    struct Part : Panel {
        Part() : Panel({80, 80}) { set_color({}); }
        void tick(double) override { keep(this); }
    };

    explicit Screen(int rows) {
        list.set_size({1000, 1500});
        for (int i = 0; i < rows; ++i) {
            Node& row = list.push(make_node<Panel>(Size{1000, 150}));
            for (int part = 0; part < 8; ++part) row.add(make_node<Part>());
        }
    }
    void frame() {
        list.set_offset({0, list.offset().y > 1000 ? 0 : list.offset().y + 40});
        tree.tick(1 / 60.);
        canvas.begin();
        tree.draw(canvas);
        canvas.flush();
    }
};

void long_list() {
    static Screen screen(1000);
    for (int i = 0; i < 100; ++i) screen.frame();
}
void short_list() {
    static Screen screen(20);
    for (int i = 0; i < 100; ++i) screen.frame();
}

const bool added = add_figure("a list of 1,000 rows / one of 20", 2, long_list, short_list);

}  // namespace
