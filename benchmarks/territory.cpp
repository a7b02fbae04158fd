#include "base/files.h"
#include "base/json.h"
#include "bench.h"
#include "blind_canvas.h"
#include "engine/node_tree.h"
#include "plain_work.h"
#include "territory/map/land_tiles.h"
#include "territory/map/path_finder.h"

namespace {

LandMapFile island() {
    open_built_content();
    return LandMapFile(read_json_file("land/map/linddiditu.map"));
}

/// The island so many times side by side and above each other, of which one window is seen.
struct Islands {
    NodeTree tree;
    BlindCanvas canvas;
    LandTiles* tiles;

    explicit Islands(int times) {
        const LandMapFile one = island();
        LandMapFile all = one;
        all.rows *= times, all.columns *= times;
        for (int copy = 1; copy < times * times; ++copy) {
            const Vec2 corner{one.size().w * static_cast<float>(copy % times),
                              one.size().h * static_cast<float>(copy / times)};
            for (const auto& thing : one.scenery)
                all.scenery.push_back({thing.picture, thing.foot + corner, thing.size});
        }
        tiles = &tree.root().add(
            make_node<LandTiles>(all, [](const std::string&) { return find_picture("kit/white.png"); }));
    }

    void drag_across() {
        for (float way = 0; way < 3000; way += 30) {
            tiles->set_position({-way, -way});
            tiles->look_at({way, way, 1080, 1920});
            canvas.begin();
            tree.draw(canvas);
            canvas.flush();
        }
    }
};

template <int times>
void drag_over_islands() {
    static Islands islands(times);
    islands.drag_across();
}

/// From coast to coast, round every river and ridge.
void find_longest_walk() {
    static JexStarPath ways;
    static const bool known = (ways.load_path(island().walk_map()), true);
    keep(known);
    keep(ways.make_path({4000, 1300}, {500, 4800}));
}

const bool added =
    add_figure("a frame of a map four times as large", 1.5, drag_over_islands<2>, drag_over_islands<1>) &&
    add_figure("finding the longest walk / one frame", 0.1, find_longest_walk, [] { do_plain_work(1); });

}  // namespace
