#pragma once

#include <algorithm>
#include <tuple>

#include "purchase/pack_shelf.h"

/// As every event lists them: what has purchases left, then what has no limit, then what is sold out.
inline void sort_event_packs(std::vector<Pack>& packs) {
    std::ranges::sort(packs, {}, [](const Pack& pack) {
        return std::tuple{pack.is_sold_out(), !pack.limit, pack.product};
    });
}
