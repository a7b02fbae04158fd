#include "territory/map/path_finder.h"

#include <algorithm>
#include <limits>
#include <queue>

#include "base/cells.h"
#include "base/files.h"
#include "base/text.h"

namespace {

constexpr int kStraight = 10, kSlant = 14;  // what a step costs

int steps_between(int across, int up) {
    across = std::abs(across), up = std::abs(up);
    return kSlant * std::min(across, up) + kStraight * std::abs(across - up);
}

}  // namespace

bool JexStarPath::load_path(std::string_view file) { return load_text(resource_files().read(file)); }

bool JexStarPath::load_text(std::string_view walk_map) {
    *this = {};
    std::vector<std::string_view> lines = string_split(walk_map, '\n');
    std::erase(lines, "");
    const double cell = lines.size() > 1 ? number_at(split_strs_to_number(lines[0], ','), 0) : 0;
    if (cell < 1) return false;
    cell_ = static_cast<float>(cell);
    rows_ = static_cast<int>(lines.size()) - 1;
    columns_ = static_cast<int>(lines[1].size());
    for (size_t line = lines.size() - 1; line > 0; --line) {
        for (size_t column = 0; column < lines[1].size(); ++column)
            blocked_.push_back(column >= lines[line].size() || lines[line][column] != '.');
    }
    return true;
}

JexStarPath::Cell JexStarPath::cell_at(Vec2 place) const {
    return {static_cast<int>(std::floor(place.x / cell_)), static_cast<int>(std::floor(place.y / cell_))};
}

Vec2 JexStarPath::middle_of(Cell cell) const {
    return Vec2{static_cast<float>(cell.column) + 0.5f, static_cast<float>(cell.row) + 0.5f} * cell_;
}

bool JexStarPath::is_free(Cell cell) const {
    return cell.column >= 0 && cell.column < columns_ && cell.row >= 0 && cell.row < rows_ && !blocked_[index_of(cell)];
}

/// The cell itself where it is free, or where none is.
JexStarPath::Cell JexStarPath::nearest_free(Cell cell) const {
    if (is_free(cell)) return cell;
    Cell nearest = cell;
    int least = std::numeric_limits<int>::max();
    for (int row = 0; row < rows_; ++row) {
        for (int column = 0; column < columns_; ++column) {
            const int away = steps_between(column - cell.column, row - cell.row);
            if (away < least && is_free(Cell{column, row})) least = away, nearest = {column, row};
        }
    }
    return nearest;
}

bool JexStarPath::sees(Vec2 from, Vec2 to) const {
    const int looks = static_cast<int>((to - from).length() / cell_ * 4) + 1;
    for (int look = 1; look <= looks; ++look) {
        if (!is_free(from + (to - from) * (static_cast<float>(look) / static_cast<float>(looks)))) return false;
    }
    return true;
}

/// The middles of the cells on the way, to the goal or as near as one gets.
std::vector<Vec2> JexStarPath::search(Cell start, Cell goal) const {
    struct Open {
        int estimate, cost;
        Cell cell;
        bool operator<(const Open& other) const {  // the best one is the greatest; of equal ones that which is further
            return estimate != other.estimate ? estimate > other.estimate : cost < other.cost;
        }
    };
    const auto to_go = [goal](Cell cell) { return steps_between(goal.column - cell.column, goal.row - cell.row); };
    std::vector<int> costs(blocked_.size(), std::numeric_limits<int>::max());
    std::vector<Cell> before(blocked_.size());
    std::priority_queue<Open> open;
    open.push({to_go(start), costs[index_of(start)] = 0, start});
    Cell nearest = start;
    while (!open.empty() && to_go(nearest) > 0) {
        const auto [estimate, cost, cell] = open.top();
        open.pop();
        if (cost > costs[index_of(cell)]) continue;
        if (to_go(cell) < to_go(nearest)) nearest = cell;
        for (int way = 0; way < 9; ++way) {
            const Cell next{cell.column + way % 3 - 1, cell.row + way / 3 - 1};
            // No corner is cut.
            if (!is_free(next) || !is_free(Cell{cell.column, next.row}) || !is_free(Cell{next.column, cell.row}))
                continue;
            const int there = cost + (way % 2 ? kStraight : kSlant);
            if (there >= costs[index_of(next)]) continue;
            costs[index_of(next)] = there, before[index_of(next)] = cell;
            open.push({there + to_go(next), there, next});
        }
    }
    std::vector<Vec2> way = {middle_of(nearest)};
    for (Cell cell = nearest; index_of(cell) != index_of(start);)
        way.push_back(middle_of(cell = before[index_of(cell)]));
    std::ranges::reverse(way);
    return way;
}

std::vector<Vec2> JexStarPath::make_path(Vec2 from, Vec2 to) const {
    const Cell start = nearest_free(cell_at(from));
    if (!is_free(start)) return {};
    std::vector<Vec2> cells = search(start, nearest_free(cell_at(to)));
    if (cells.back() == middle_of(cell_at(to))) cells.back() = to;

    std::vector<Vec2> path = {from};
    for (size_t i = 0; i < cells.size(); ++i) {
        const bool is_a_turn = i + 1 == cells.size() || !sees(path.back(), cells[i + 1]);
        if (is_a_turn && cells[i] != path.back()) path.push_back(cells[i]);
    }
    return path;
}

void JexStarPath::cover(const Obstacle& obstacle, int by) {
    const Vec2 half{(obstacle.size.w - cell_) / 2, (obstacle.size.h - cell_) / 2};  // cells whose middles it covers
    const Cell low = cell_at(obstacle.middle - half), high = cell_at(obstacle.middle + half);
    for (int row = std::max(low.row, 0); row <= std::min(high.row, rows_ - 1); ++row) {
        for (int column = std::max(low.column, 0); column <= std::min(high.column, columns_ - 1); ++column)
            blocked_[index_of({column, row})] += by;
    }
}

void JexStarPath::add_hit_rect(Vec2 middle, Size size) {
    clear_hit_rect(middle);
    cover(obstacles_.emplace_back(middle, size), 1);
}

void JexStarPath::clear_hit_rect(Vec2 middle) {
    const auto found = std::ranges::find(obstacles_, middle, &Obstacle::middle);
    if (found == obstacles_.end()) return;
    cover(*found, -1);
    obstacles_.erase(found);
}

std::vector<Rect> JexStarPath::blocked_cells() const {
    std::vector<Rect> cells;
    for (int row = 0; row < rows_; ++row) {
        for (int column = 0; column < columns_; ++column) {
            const Vec2 middle = middle_of({column, row});
            if (!is_free(middle)) cells.push_back({middle.x - cell_ / 2, middle.y - cell_ / 2, cell_, cell_});
        }
    }
    return cells;
}

float length_of(const std::vector<Vec2>& path) {
    float length = 0;
    for (size_t i = 1; i < path.size(); ++i) length += (path[i] - path[i - 1]).length();
    return length;
}
