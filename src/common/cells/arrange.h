#pragma once

#include <vector>

#include "common/cells/cell.h"

/// Puts what code has made into one node that is as large as all of it.

enum class Way { Across, Down };
Owned<Node> line_up(Way way, std::vector<Owned<Node>> parts, float gap);

/// line_up for parts of different types: line_up(Way::Down, 20, std::move(title), std::move(text))
template <class... Parts>
Owned<Node> line_up(Way way, float gap, Parts... parts) {
    std::vector<Owned<Node>> all;
    (all.push_back(std::move(parts)), ...);
    return line_up(way, std::move(all), gap);
}

/// Cells in rows of five, each scaled into its slot.
Owned<Node> make_cell_grid(std::vector<Owned<Cell>> cells, Size slot, float gap = 10);
