#include "common/reward_cell.h"

#include <algorithm>

#include "common/hero_cell.h"
#include "common/item_cell.h"

Owned<Cell> create_reward_cell(const Reward& reward) {
    if (const auto* hero = std::get_if<HeroDT>(&reward.what)) return create_click_node_hero(*hero);
    return create_click_node_item(std::get<ItemDT>(reward.what));
}

void fit_cell(Cell& cell, Size slot) {
    cell.set_scale(std::min({1.f, slot.w / cell.size().w, slot.h / cell.size().h}));
    cell.set_anchor({0.5f, 0.5f});
    cell.set_position({slot.w / 2, slot.h / 2});
}

Owned<Node> make_cell_grid(std::vector<Owned<Cell>> cells, Size slot, int per_row, float gap) {
    const int count = static_cast<int>(cells.size()), columns = std::clamp(count, 1, per_row);
    const int rows = (count + columns - 1) / columns;
    const Vec2 step{slot.w + gap, slot.h + gap};
    auto grid = make_node<Node>();
    grid->set_size({static_cast<float>(columns) * step.x - gap, static_cast<float>(rows) * step.y - gap});
    for (int i = 0; i < count; ++i) {
        auto place = make_node<Node>();
        place->set_size(slot);
        place->set_position(
            {static_cast<float>(i % columns) * step.x, static_cast<float>(rows - 1 - i / columns) * step.y});
        fit_cell(place->add(std::move(cells[static_cast<size_t>(i)])), slot);
        grid->add(std::move(place));
    }
    return grid;
}
