#pragma once

#include <algorithm>

#include "engine/list.h"

/// Rows, or the lines of a grid, share their list's height, each between these two: a few of them leave no bare ground
/// on a tall phone. `gap` and `columns` are the list's own.
inline void share_height(List& list, float least, float most, float gap, int columns = 1) {
    const int lines = std::max((list.count() + columns - 1) / columns, 1);
    const float height = std::clamp((list.size().h + gap) / static_cast<float>(lines) - gap, least, most);
    for (int place = 0; place < list.count(); ++place) {
        Node& row = *list.row(place);
        row.set_size({row.size().w, height});
    }
}

/// The same for a row of a list that fills by steps, where so many will stand. It grows by a third of its `own` height
/// at most, which is 0 before its first time. The list's margins have `taken` some.
inline void share_height(List& list, size_t place, size_t rows, float& own, float taken = 0) {
    constexpr float kWidestGap = 20;  // of any such list
    Node& row = *list.row(static_cast<int>(place));
    if (own == 0) own = row.size().h;
    const float fair = (list.size().h - taken + kWidestGap) / static_cast<float>(rows) - kWidestGap;
    row.set_size({row.size().w, std::clamp(fair, own, own * 4 / 3)});
}

/// A window is as high as the `rows` in its list are together, between these two.
inline void fit_height(Node& window, const List& list, float rows, float least, float most) {
    const float around = window.size().h - list.size().h;
    window.set_size({window.size().w, std::clamp(around + rows, least, most)});
}
