#pragma once

#include <string>

#include "engine/image.h"

// What a row of a grid shows in a column where it has room for one more cell.

inline constexpr int kFreePlaceTag = 100;  // + column

/// With a faint picture of what could be there.
inline void add_free_place(Node& row, int column, Vec2 middle, Size size, const std::string& picture = {}) {
    const auto put = [](Node& parent, const std::string& shown, Vec2 at, float opacity) -> Image& {
        Image& image = parent.add(make_node<Image>(shown));
        image.set_anchor({0.5f, 0.5f});
        image.set_position(at);
        image.set_opacity(opacity);
        return image;
    };
    Image& place = put(row, "kit/slot.png", middle, 0.45f);
    place.set_size(size);
    place.set_tag(kFreePlaceTag + column);
    if (!picture.empty()) put(place, picture, {size.w / 2, size.h / 2}, 0.3f);
}

/// Nobody sees it under a cell, so it isn't drawn there.
inline void show_free_place(const Node& row, int column, bool show) {
    if (Node* place = row.child(kFreePlaceTag + column)) place->set_visible(show);
}
