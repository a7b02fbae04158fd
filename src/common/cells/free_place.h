#pragma once

#include <string>

#include "engine/image.h"

/// Where a grid has room for one more cell, with a faint picture of what could be there.
inline void add_free_place(Node& line, Vec2 middle, Size size, const std::string& picture = {}) {
    Image& place = line.add(make_node<Image>("kit/slot.png"));
    place.set_size(size);
    place.set_anchor({0.5f, 0.5f});
    place.set_position(middle);
    place.set_opacity(0.45f);
    if (picture.empty()) return;
    Image& sign = place.add(make_node<Image>(picture));
    sign.set_anchor({0.5f, 0.5f});
    sign.set_position({size.w / 2, size.h / 2});
    sign.set_opacity(0.3f);
}
