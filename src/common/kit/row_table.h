#pragma once

#include <functional>

#include "engine/layout.h"
#include "engine/table_view.h"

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
