#pragma once

#include <set>

/// A long list comes in pages, and the whole of it is the truth: what it doesn't name, the player no longer has.
///
/// Changes that come between two pages count as named. When the connection breaks, the list begins anew.
template <class Id>
class ListedIds {
public:
    void begin() { named_.clear(); }
    void name(const Id& id) { named_.insert(id); }
    bool has(const Id& id) const { return named_.contains(id); }

private:
    std::set<Id> named_;
};
