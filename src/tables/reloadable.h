#pragma once

#include <forward_list>
#include <utility>

#include "base/owner.h"

/// What a loader has built from its files. Developers reload the tables while the game runs, under screens and battles
/// that hold rows and lists of them: so a reload puts a new edition in front, and the earlier ones live on until the
/// session ends.
template <class Data>
class Reloadable {
public:
    Reloadable() { editions_.emplace_front(); }
    Reloadable(const Reloadable&) = delete;  // editions point into themselves
    Reloadable& operator=(const Reloadable&) = delete;

    const Data& operator*() const { return editions_.front(); }
    const Data* operator->() const { return &editions_.front(); }
    void replace(Data fresh) { editions_.push_front(std::move(fresh)); }

private:
    std::forward_list<Data> editions_;
};

/// The session's data of this type, for indexes that are more than a table offers.
template <class Data>
Reloadable<Data>& reloadable() {
    return session().get<Reloadable<Data>>();
}

/// What a map holds under a key; an empty one of its kind where it holds nothing.
template <class Map>
const typename Map::mapped_type& entry_or_empty(const Map& map, const typename Map::key_type& key) {
    static const typename Map::mapped_type none{};
    const auto found = map.find(key);
    return found == map.end() ? none : found->second;
}
