#include "common/cells/arrange.h"

#include <algorithm>

Owned<Node> line_up(Way way, std::vector<Owned<Node>> parts, float gap) {
    const bool across = way == Way::Across;
    const auto along = [across](Size size) { return across ? size.w : size.h; };
    float length = -gap, breadth = 0;
    for (const auto& part : parts) {
        length += along(part->size()) + gap;
        breadth = std::max(breadth, across ? part->size().h : part->size().w);
    }
    auto line = make_node<Node>();
    line->set_size(across ? Size{std::max(0.f, length), breadth} : Size{breadth, std::max(0.f, length)});
    float at = 0;
    for (auto& part : parts) {
        const float middle = at + along(part->size()) / 2;
        at += along(part->size()) + gap;
        part->set_anchor({0.5f, 0.5f});
        part->set_position(across ? Vec2{middle, breadth / 2} : Vec2{breadth / 2, length - middle});
        line->add(std::move(part));
    }
    return line;
}

Owned<Node> make_cell_grid(std::vector<Owned<Cell>> cells, Size slot, float gap) {
    const int count = static_cast<int>(cells.size()), columns = std::clamp(count, 1, 5);
    const int rows = (count + columns - 1) / columns;
    const Vec2 step{slot.w + gap, slot.h + gap};
    auto grid = make_node<Node>();
    grid->set_size({static_cast<float>(columns) * step.x - gap, static_cast<float>(rows) * step.y - gap});
    for (int i = 0; i < count; ++i) {
        auto place = make_node<Node>();
        place->set_size(slot);
        place->set_position(
            {static_cast<float>(i % columns) * step.x, static_cast<float>(rows - 1 - i / columns) * step.y});
        place->add(std::move(cells[static_cast<size_t>(i)])).fit_into(slot);
        grid->add(std::move(place));
    }
    return grid;
}
