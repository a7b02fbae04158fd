#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "net/line_events.h"
#include "protocol/records.h"

/// Gathers a list that the server sends in several messages, and gives it out only when it is whole. Half a list that
/// a break in the line has cut off is dropped, so it never joins the next one.
///
///     on_message(*this, [this](const JxRecvFriendsListMsgAck& page) {
///         if (auto all = pages_.take(page.mState, page.mFriendsList)) friends_ = std::move(*all);
///     });
template <class Entry>
class Pages {
public:
    using Whole = std::optional<std::vector<Entry>>;

    Pages() = default;
    Pages(const Pages&) = delete;
    Pages& operator=(const Pages&) = delete;

    /// A list that fits into one message comes as a last page without a first.
    Whole take(ListPart part, const std::vector<Entry>& entries) {
        if (part == LIST_FIRST) drop();
        return take(entries, part == LIST_LAST);
    }

    /// For replies that only mark their end.
    Whole take(const std::vector<Entry>& entries, bool last) {
        gathered_.insert(gathered_.end(), entries.begin(), entries.end());
        if (!last) return {};
        return std::exchange(gathered_, {});
    }

    void drop() { gathered_.clear(); }  // after a refusal

private:
    std::vector<Entry> gathered_;
    Subscription line_ = events().on(EVN_LINE_LOST, [this] { drop(); });
};
