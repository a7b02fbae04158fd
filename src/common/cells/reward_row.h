#pragma once

#include <vector>

#include "base/cells.h"
#include "common/cells/cell.h"
#include "engine/list.h"
#include "player/things.h"

/// What a table's reward cell gives.
std::vector<Reward> as_rewards(const std::vector<ItemCount>& items);
/// Adds to a sum that has each item once, in the order in which they first came.
void add_up_items(std::vector<ItemCount>& sum, const std::vector<ItemCount>& more);

/// Rewards side by side, in cells as high as the row; a touch opens a thing's card. More than fit can be scrolled.
/// In layouts: {"kind": "reward_row", "name": "rewards", "size": [600, 120], "align": "left"}; centred without `align`.
class RewardRow : public List {
public:
    enum class Align { Centre, Left };
    explicit RewardRow(Align align = Align::Centre);

    void show(const std::vector<Reward>& rewards);
    void show(const std::vector<ItemCount>& items) { show(as_rewards(items)); }
    /// Marks all cells, also later ones: NS_GOT, NS_LOCK.
    void set_state(NodeState state);
    Cell* cell(int index) const { return static_cast<Cell*>(row(index)); }  // none beyond the last

    void resized() override;

private:
    void fit_cells();

    Align align_;
    NodeState state_ = NS_NORMAL;
};
