#include "common/cells/reward_row.h"

#include <algorithm>

#include "common/cells/thing_cell.h"

namespace {

constexpr float kRewardGap = 12;

}  // namespace

std::vector<Reward> as_rewards(const std::vector<ItemCount>& items) {
    std::vector<Reward> rewards;
    for (const auto& [item, count] : items) rewards.push_back({ItemDT{item, count}});
    return rewards;
}

void add_up_items(std::vector<ItemCount>& sum, const std::vector<ItemCount>& more) {
    for (const ItemCount& item : more) {
        const auto known = std::ranges::find(sum, item.mCfgID, &ItemCount::mCfgID);
        if (known == sum.end()) {
            sum.push_back(item);
        } else {
            known->mCount += item.mCount;
        }
    }
}

RewardRow::RewardRow(Align align) : List(Direction::Horizontal), align_(align) {
    set_gap(kRewardGap);
    set_bar(false);
    set_size({600, 120});
}

void RewardRow::show(const std::vector<Reward>& rewards) {
    clear();
    for (const Reward& reward : rewards) {
        Owned<Cell> made = create_thing_cell(reward.what);
        if (reward.no_detail) made->isCanClick(false);
        if (state_ != NS_NORMAL) made->showNodeState(state_);
        push(std::move(made));
    }
    fit_cells();
}

void RewardRow::set_state(NodeState state) {
    state_ = state;
    for (int i = 0; i < count(); ++i) cell(i)->showNodeState(state);
}

void RewardRow::resized() {
    List::resized();
    fit_cells();
}

void RewardRow::fit_cells() {
    const float side = size().h;
    for (int i = 0; i < count(); ++i) cell(i)->set_size({side, side});
    const float spare = size().w - (side + kRewardGap) * static_cast<float>(count()) + kRewardGap;
    const bool too_many = spare < 0;
    set_margin(align_ == Align::Centre && !too_many ? spare / 2 : 0, 0);
    set_scrolling(too_many);
    set_clipping(too_many);  // which costs a draw call
    set_touch_enabled(too_many);
}
