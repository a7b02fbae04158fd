#include "battle/sim/ground.h"

namespace {

constexpr uint16_t kNever = 0xffff;

int cell_of(float value, int cells) {
    return static_cast<int>(within(value / BattleGround::kCell, 0.f, static_cast<float>(cells - 1)));
}

}  // namespace

void BattleGround::clear() { *this = {}; }

void BattleGround::set(int column, int row, uint8_t value) {
    if (column < 0 || column >= kColumns || row < 0 || row >= kRows) return;
    if (values_.empty()) values_.assign(static_cast<size_t>(kColumns * kRows), 0);
    values_[index(column, row)] = value;
    any_ |= value >= kBlocked;
}

uint8_t BattleGround::value(float x, float y) const {
    return values_.empty() ? 0 : values_[index(cell_of(x, kColumns), cell_of(y, kRows))];
}

void BattleGround::find_ways(float own_castle, float foe_castle) {
    if (!any_) return;
    find_way(distance_[0], own_castle);
    find_way(distance_[1], foe_castle);
}

void BattleGround::find_way(std::vector<uint16_t>& distance, float castle) const {
    // From the castle's whole line outwards, so that each cell learns how far it is.
    distance.assign(values_.size(), kNever);
    std::vector<int> open;
    for (int column = 0; column < kColumns; ++column) {
        const int start = cell_of(castle, kRows) * kColumns + column;
        if (values_[static_cast<size_t>(start)] >= kBlocked) continue;
        distance[static_cast<size_t>(start)] = 0;
        open.push_back(start);
    }
    for (size_t done = 0; done < open.size(); ++done) {
        const int column = open[done] % kColumns, row = open[done] / kColumns;
        const auto reach = [&](int to_column, int to_row) {
            if (to_column < 0 || to_column >= kColumns || to_row < 0 || to_row >= kRows) return;
            const size_t to = index(to_column, to_row);
            if (values_[to] >= kBlocked || distance[to] != kNever) return;
            distance[to] = static_cast<uint16_t>(distance[static_cast<size_t>(open[done])] + 1);
            open.push_back(static_cast<int>(to));
        };
        reach(column, row - 1);
        reach(column, row + 1);
        reach(column - 1, row);
        reach(column + 1, row);
    }
}

BattlePoint BattleGround::way(uint8_t to_side, float x, float y) const {
    const BattlePoint straight{0, to_side == 0 ? -1.f : 1.f};
    if (distance_[to_side].empty()) return straight;
    const int column = cell_of(x, kColumns), row = cell_of(y, kRows);
    const std::vector<uint16_t>& distance = distance_[to_side];
    uint16_t best = distance[index(column, row)];
    BattlePoint way = straight;
    for (const auto& [dx, dy] : {std::pair{0, to_side == 0 ? -1 : 1}, {-1, 0}, {1, 0}, {0, to_side == 0 ? 1 : -1}}) {
        const int to_column = column + dx, to_row = row + dy;
        if (to_column < 0 || to_column >= kColumns || to_row < 0 || to_row >= kRows) continue;
        const uint16_t there = distance[index(to_column, to_row)];
        if (there >= best) continue;
        best = there;
        way = {static_cast<float>(dx), static_cast<float>(dy)};
    }
    return way;
}
