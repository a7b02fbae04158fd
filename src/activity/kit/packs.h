#pragma once

#include <algorithm>
#include <tuple>

#include "common/hub/calendar.h"
#include "engine/node.h"
#include "purchase/pack_shelf.h"

/// As every event lists them: what has purchases left, then what has no limit, then what is sold out.
inline void sort_event_packs(std::vector<Pack>& packs) {
    std::ranges::sort(packs, {}, [](const Pack& pack) {
        return std::tuple{pack.is_sold_out(), !pack.limit, pack.product};
    });
}

/// Nobody shall pay for what may come too late: the shelf, which is the view's own, closes with this event.
inline void sell_while_it_runs(Node& view, PackShelf& shelf, int32_t system) {
    const auto look = [&shelf, system](double) { shelf.set_open(is_in_its_time(system)); };
    look(0);
    view.every(1, look);
}
