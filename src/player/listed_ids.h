#pragma once

#include <set>
#include <utility>

/// A long list comes in pages, and the whole of it is the truth: what it doesn't name, the player no longer has.
///
/// Changes that come between two pages count as named; those before the first one are in the list already. When the
/// connection breaks, the list begins anew.
template <class Id>
class ListedIds {
public:
    void begin() {
        named_.clear(), changed_.clear();
        on_its_way_ = false;
    }
    void page() {  // one has come
        if (!std::exchange(on_its_way_, true)) named_.clear();
    }
    void name(const Id& id) { named_.insert(id); }
    bool has(const Id& id) const { return named_.contains(id); }

    /// A page names it. False where a change has come since the first page: that knows better.
    bool take(const Id& id) {
        name(id);
        return !changed_.contains(id);
    }
    void change(const Id& id) {
        name(id);
        if (on_its_way_) changed_.insert(id);
    }

private:
    std::set<Id> named_, changed_;
    bool on_its_way_ = false;
};
