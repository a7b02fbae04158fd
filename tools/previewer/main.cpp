// Draws one layout as a player would see it before any code fills it.

#include <cstdio>
#include <cstdlib>

#include "base/files.h"
#include "common/cells/cell_kinds.h"  // layouts may hold cells
#include "engine/layout.h"
#include "engine/stage.h"
#include "tables/load_steps.h"
#include "tests/unseen.h"

int main(int argc, char** argv) {
    if (argc < 4) {
        std::fputs("previewer MADE_CONTENT LAYOUT PNG [WIDTH HEIGHT]\n", stderr);
        return 2;
    }
    work_unseen();
    resource_files().add_folder(argv[1]);
    resource_files().add_folder("content");
    load_all_tables();

    const int width = argc > 5 ? std::atoi(argv[4]) : 540, height = argc > 5 ? std::atoi(argv[5]) : 960;
    Stage stage({.width = width, .height = height, .title = "preview"});
    const Size frame = stage.frame();
    const float scale = std::min(frame.w / kDesignSize.w, frame.h / kDesignSize.h);

    Owned<Node> layout = loadJsonUI(std::string(argv[2]) + ".json");
    if (!layout) return 1;
    set_label_defalut(*layout);
    if (layout->size() == kDesignSize) layout->set_size({frame.w / scale, frame.h / scale});
    Node& shown = stage.root().add(std::move(layout));
    shown.set_scale(scale);
    shown.set_position({(frame.w - shown.size().w * scale) / 2, (frame.h - shown.size().h * scale) / 2});

    stage.set_background(Color::hex(0x2b2350));
    stage.step(0.1);
    stage.draw();
    return stage.save_picture(argv[3]) ? 0 : 1;
}
