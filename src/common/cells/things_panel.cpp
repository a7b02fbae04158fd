#include "common/cells/things_panel.h"

#include "common/cells/arrange.h"
#include "common/cells/item_cell.h"
#include "common/kit/beside.h"
#include "engine/image.h"

Owned<Widget> make_things_panel(const std::vector<ItemDT>& things, bool swallow) {
    constexpr float kEdge = 24;
    std::vector<Owned<Cell>> cells;
    for (const ItemDT& thing : things) {
        auto cell = create_click_node_item(thing);
        cell->set_swallow_touches(swallow);
        cells.push_back(std::move(cell));
    }
    auto grid = make_cell_grid(std::move(cells), {130, 130});
    auto panel = make_node<Image>("kit/tip.png");
    panel->set_name("items");
    panel->set_size({grid->size().w + 2 * kEdge, grid->size().h + 2 * kEdge});
    grid->set_position({kEdge, kEdge});
    panel->add(std::move(grid));
    return panel;
}

Node* show_things_beside(const Node& node, const std::vector<ItemDT>& things) {
    return show_beside(node, make_things_panel(things));
}
