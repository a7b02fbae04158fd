#pragma once

#include <cmath>
#include <functional>

#include "engine/layout.h"
#include "engine/table_view.h"

/// Each row has its gap above it. Of the next one below the last whole one either a good part shows, or no stray line.
inline float fit_gap(float height, float row, float gap) {
    const float whole = std::floor(height / (row + gap)), next = height - whole * (row + gap) - gap;
    return whole > 0 && next > 0 && next < row / 5 ? (height - whole * row) / (whole + 1) : gap;
}

/// Fills a panel of a layout with rows of one type, of which only those exist that are seen. `show` fills a new or a
/// used row for an entry, counted from 0; the table's `updateView` says how many entries there are. Rows may also stand
/// side by side.
///
///     table_ = &add_row_table<MailRow>(*ui_.list, [this](MailRow& row, int index) { row.show(mails[index]); });
///     table_->updateView(mails.size());
template <class Row>
TableView& add_row_table(Node& place, std::type_identity_t<std::function<void(Row&, int index)>> show, float gap = 10,
                         Direction direction = Direction::Vertical) {
    const bool across = direction == Direction::Horizontal;
    const Size own = make_from_template(place, Row::kTemplate)->size();
    const Size row = across ? Size{own.w, place.size().h} : Size{place.size().w, own.h};
    if (!across) gap = fit_gap(place.size().h, row.h, gap);
    const auto make = [&place, row] {
        auto made = make_row<Row>(place);
        made->set_size(row);
        return Owned<Node>(std::move(made));
    };
    const auto fill = [show = std::move(show)](Node& cell, int index) {
        show(static_cast<RowNode<Row>&>(cell).row, index);
    };
    TableView& table =
        place.add(create_tableView({.tableSize = place.size(),
                                    .tableCellSz = across ? Size{row.w + gap, row.h} : Size{row.w, row.h + gap},
                                    .direction = direction,
                                    .initCellCall = make,
                                    .updateCellCall = fill}));
    table.set_name("rows");
    table.set_anchor({});
    table.set_bar(false);
    return table;
}
