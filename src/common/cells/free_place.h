#pragma once

#include "engine/image.h"

/// Where a grid has room for one more cell.
inline void add_free_place(Node& line, Vec2 middle, Size size) {
    Image& place = line.add(make_node<Image>("kit/slot.png"));
    place.set_size(size);
    place.set_anchor({0.5f, 0.5f});
    place.set_position(middle);
    place.set_opacity(0.45f);
}
