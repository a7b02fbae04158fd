#pragma once

#include "common/cell.h"
#include "player/things.h"

/// The cell of something that was gained, a hero's or a thing's. A touch opens its card.
Owned<Cell> create_reward_cell(const Reward& reward);

/// Scales a cell down to its slot and puts it in the middle of it: heroes' cards are taller than things.
void fit_cell(Cell& cell, Size slot);

/// Cells side by side, each fitted into its slot, in rows of so many.
Owned<Node> make_cell_grid(std::vector<Owned<Cell>> cells, Size slot, int per_row = 5, float gap = 10);
