#pragma once

#include "app/view.h"
#include "engine/list.h"
#include "tables/item.h"

/// The first item of the game that is as wanted; 0 where there is none.
template <class Wanted>
int32_t find_item(Wanted wanted) {
    for (const JXItemCsv& row : table_of<JXItemCsv>().rows()) {
        if (wanted(row)) return row.mItemID;
    }
    return 0;
}

struct ShowcaseLayout {
    static constexpr auto kLayout = "common/cells_sample";
    List* list;
    void bind(Binder& b) { b("list", list); }
};

/// A window full of things to look at.
struct Showcase : QVBaseUI {
    explicit Showcase(int columns = 1) : ui(load<ShowcaseLayout>()) { ui.list->set_columns(columns); }
    ShowcaseLayout ui;
};
