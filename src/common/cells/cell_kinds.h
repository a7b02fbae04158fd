#pragma once

/// Makes the cells and their like widgets of layouts: "item_cell", "hero_cell", "player_icon", "skill_icon", "tabs".
/// Their headers see to it, so whoever can bind one can also place it.
bool add_cell_kinds();
inline const bool kCellKindsKnown = add_cell_kinds();
