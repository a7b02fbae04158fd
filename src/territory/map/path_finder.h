#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

/// Finds the leader's way over the island: the shortest on a grid, pulled straight wherever he can see ahead.
class JexStarPath {
public:
    /// A walk map is a line with the size of its cells, then a line for each row of them, the top one first: "." can be
    /// walked on. False where the text is none; no way is found then.
    bool load_text(std::string_view walk_map);
    bool load_path(std::string_view file);

    /// From the start to the place nearest the goal that can be reached; no two places in a row are the same. Who
    /// stands in something walks out of it.
    std::vector<Vec2> make_path(Vec2 from, Vec2 to) const;

    /// Something stands about this middle for a while. One middle has one of them.
    void add_hit_rect(Vec2 middle, Size size);
    void clear_hit_rect(Vec2 middle);

    bool is_free(Vec2 place) const { return is_free(cell_at(place)); }
    std::vector<Rect> blocked_cells() const;  // for developers to look at

private:
    struct Cell {
        int column = 0, row = 0;
    };
    struct Obstacle {
        Vec2 middle;
        Size size;
    };

    Cell cell_at(Vec2 place) const;
    Vec2 middle_of(Cell cell) const;
    size_t index_of(Cell cell) const { return static_cast<size_t>(cell.row * columns_ + cell.column); }
    bool is_free(Cell cell) const;
    Cell nearest_free(Cell cell) const;
    bool sees(Vec2 from, Vec2 to) const;
    std::vector<Vec2> search(Cell start, Cell goal) const;
    void cover(const Obstacle& obstacle, int by);

    int columns_ = 0, rows_ = 0;
    float cell_ = 1;
    std::vector<uint8_t> blocked_;  // by how many things
    std::vector<Obstacle> obstacles_;
};

float length_of(const std::vector<Vec2>& path);
