#pragma once

/// Makes the cells widgets of layouts: "item_cell", "hero_cell", "player_icon" and "skill_icon". Their headers see to it, so whoever
/// can bind a cell can also place it.
bool add_cell_kinds();
inline const bool kCellKindsKnown = add_cell_kinds();
