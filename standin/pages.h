#pragma once

#include <algorithm>
#include <vector>

#include "protocol/records.h"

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

/// The same for messages that say whether they are the first, one between or the last; a single one is the last.
template <class Entry, class Send>
void in_parts(const std::vector<Entry>& all, size_t page, Send send) {
    ListPart part = LIST_FIRST;
    in_pages(all, page, [&](std::vector<Entry> some, bool last) {
        send(std::move(some), last ? LIST_LAST : part);
        part = LIST_MIDDLE;
    });
}
