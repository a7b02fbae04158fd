#pragma once

#include <type_traits>
#include <utility>
#include <vector>

/// The values of a map in its own order, for whoever wants to sort them; `get_Nkey_table<true>` gives the keys.
template <bool keys = false, class Map>
auto get_Nkey_table(const Map& map) {
    std::vector<std::conditional_t<keys, typename Map::key_type, typename Map::mapped_type>> list;
    list.reserve(map.size());
    for (const auto& entry : map) list.push_back(std::get<(keys ? 0 : 1)>(entry));
    return list;
}

/// Adds one list to another: behind it, or one by one in front of it, so that the last becomes the first.
template <class T>
void merge_to_arry(std::vector<T> from, std::vector<T>& to, bool front = false) {
    if (front) {
        to.insert(to.begin(), from.rbegin(), from.rend());
    } else {
        to.insert(to.end(), from.begin(), from.end());
    }
}
