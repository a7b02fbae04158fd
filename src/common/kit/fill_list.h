#pragma once

#include "common/kit/delay_push.h"
#include "engine/list.h"

/// The row at this place of a list whose rows are all of one type. The one behind the last is added.
template <class Row>
Row& row_at(List& list, size_t place) {
    Node* known = list.row(static_cast<int>(place));
    return known ? static_cast<RowNode<Row>*>(known)->row : list.add_row<Row>();
}

/// Brings a list to so many rows without moving it: those that it has are shown anew at once, spare ones go, and
/// missing ones come by steps.
///
///     fill_list(*ui_.list, packs_.size(), [this](size_t place) { row_at<PackRow>(*ui_.list, place).show(…); });
inline void fill_list(List& list, size_t rows, std::function<void(size_t place)> show, double interval = 0.05,
                      size_t at_a_time = 1) {
    while (static_cast<size_t>(list.count()) > rows) list.remove_row(list.count() - 1);
    for (int place = 0; place < list.count(); ++place) show(static_cast<size_t>(place));
    start_delay_push(list, interval, [&list, rows, at_a_time, show = std::move(show)](int) {
        const auto from = static_cast<size_t>(list.count());
        for (size_t place = from; place < rows && place < from + at_a_time; ++place) show(place);
        return from + at_a_time < rows;
    });
}
