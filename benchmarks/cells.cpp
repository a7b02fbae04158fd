#include "bench.h"
#include "blind_canvas.h"
#include "common/cells/item_cell.h"
#include "content.h"
#include "engine/list.h"
#include "engine/node_tree.h"
#include "tables/item.h"
#include "tables/load_steps.h"

namespace {

/// A bag that scrolls, frame by frame: every sort of thing, many of them shining.
struct Bag {
    NodeTree tree;
    BlindCanvas canvas;
    List& list = tree.root().add(make_node<List>());

    explicit Bag(size_t cells) {
        static const bool loaded = (use_game_content(), load_all_tables(), true);
        static_cast<void>(loaded);
        list.set_size({700, 500});
        list.set_columns(4);
        const auto& items = table_of<JXItemCsv>().rows();
        for (size_t i = 0; i < cells; ++i) {
            const JXItemCsv& item = items[i % 20 * 7];
            list.push(create_click_node_item({.mCfgID = item.mItemID, .mCount = 1 + static_cast<int64_t>(i)}));
        }
    }
    void frame() {
        list.set_offset({0, list.offset().y + 40 > list.most_offset().y ? 0 : list.offset().y + 40});
        tree.tick(1 / 60.);
        canvas.begin();
        tree.draw(canvas);
        canvas.flush();
    }
};

void scroll(Bag& bag) {
    for (int i = 0; i < 100; ++i) bag.frame();
}
void long_bag() {
    static Bag bag(1000);
    scroll(bag);
}
void short_bag() {
    static Bag bag(20);
    scroll(bag);
}

const bool added = add_figure("a bag of 1,000 cells / one of 20", 1.5, long_bag, short_bag);

}  // namespace
