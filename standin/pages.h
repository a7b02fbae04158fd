#pragma once

#include <algorithm>
#include <vector>

/// Cuts a long list into messages of so many entries each. There is always one, since a client waits for the last.
///
///     in_pages(all, 100, [&](std::vector<NetRelic> some, bool last) { servers.push(JexRelicGet{some, last}); });
template <class Entry, class Send>
void in_pages(const std::vector<Entry>& all, size_t page, Send send) {
    size_t from = 0;
    do {
        const size_t to = std::min(from + page, all.size());
        send(std::vector<Entry>(all.begin() + static_cast<long>(from), all.begin() + static_cast<long>(to)),
             to == all.size());
        from = to;
    } while (from < all.size());
}
