#include "common/head_cell.h"
#include "common/hero_cell.h"
#include "common/item_cell.h"
#include "engine/list.h"
#include "tables/item.h"
#include "tables/unit.h"
#include "tour.h"

namespace {

struct CellsLayout {
    static constexpr auto kLayout = "common_cells_sample";
    List* list;
    void bind(Binder& b) { b("list", list); }
};

/// Every kind of cell in every state that players meet.
struct CellsView : QVBaseUI {
    explicit CellsView(int columns) : ui(load<CellsLayout>()) { ui.list->set_columns(columns); }
    CellsLayout ui;
};

void show_item_cells() {
    auto view = make_node<CellsView>(6);
    List& list = *view->ui.list;
    for (const auto& row : table_of<JXItemCsv>().rows()) {
        if (list.count() >= 60) break;
        list.push(create_click_node_item({.mCfgID = row.mItemID, .mCount = 1}));
    }
    show_view(Layer::Main, std::move(view));
}

void show_hero_cells() {
    auto view = make_node<CellsView>(5);
    int32_t grade = 0;
    for (const JXUnitDT* unit : get_unit_kind_data(OBJT_HERO)) {
        if (grade >= 30) break;
        view->ui.list->push(
            create_click_node_hero({.mCfgID = unit->mUnitID, .mHeroLv = 20 + 7 * grade, .mColor = 1 + grade++ % 15}));
    }
    show_view(Layer::Main, std::move(view));
}

const bool items = tour.visit("cells_items", show_item_cells);
const bool heroes = tour.visit("cells_heroes", show_hero_cells);

}  // namespace
