#include "common/chest.h"

#include "app/bubble.h"
#include "common/arrange.h"
#include "common/item_cell.h"
#include "engine/label.h"
#include "engine/skeleton.h"

struct ChestLayout {
    static constexpr auto kLayout = "Box";
    Widget* touched;
    Node *closed, *opened, *light, *mark;
    Label* points;
    void bind(Binder& b) {
        b("box_1", touched)("img_box", closed)("img_box_0", opened)("light", light)("mark", mark)("txt_num", points);
    }
};

BoxNode::BoxNode() : ui_(std::make_unique<ChestLayout>(load<ChestLayout>(Fit::Own))) {
    ui_->touched->set_swallow(false);
    ui_->touched->on_touch([this](const Touch& touch) {
        if (touch.phase == TouchPhase::Began) was_open_ = panel_.get() != nullptr;
    });
    ui_->touched->on_click([this] { claim_or_show(); });
}
BoxNode::~BoxNode() = default;

// Points --------------------------------------------------------------------------------------------------------------

const PointCsv* BoxNode::row() const { return get_point_data(reward_); }

void BoxNode::updateView(const PointCsv& reward) {
    reward_ = reward.mRewardID;
    ui_->points->set_text(std::to_string(reward.mPointGet));
    updateBoxState();
}

void BoxNode::updateBoxState() {
    const PointCsv* reward = row();
    const auto keeper = reward ? point_keepers().by_kind.find(reward->mPointKind) : point_keepers().by_kind.end();
    if (keeper == point_keepers().by_kind.end()) return;
    if (const auto state = keeper->second.state(reward_)) updateRewardState(*state, false);
}

void BoxNode::claim_or_show() {
    const PointCsv* reward = row();
    if (!reward) return;
    const auto keeper = point_keepers().by_kind.find(reward->mPointKind);
    if (state_ == REWARD_READY && keeper != point_keepers().by_kind.end()) return keeper->second.claim(*reward);

    rewards_.clear();
    for (const auto& [id, count] : reward->mReward) rewards_.push_back({.mCfgID = id, .mCount = count});
    for (const auto& more : point_keepers().event_items) std::ranges::move(more(*reward), std::back_inserter(rewards_));
    show_item_panel();
}

// Told by its owner ---------------------------------------------------------------------------------------------------

void BoxNode::setTouchNode(std::function<void(RewardState)> touched) {
    ui_->points->set_visible(false);
    ui_->touched->on_click([this, touched = std::move(touched)] {
        if (state_ == REWARD_NOT_YET) show_item_panel();
        if (touched) touched(state_);
    });
}

void BoxNode::setRewardShow(std::vector<ItemDT> rewards) { rewards_ = std::move(rewards); }

void BoxNode::updateRewardState(RewardState state, bool mark) {
    state_ = state;
    const bool ready = state == REWARD_READY;
    if (ready && !hopping_) {
        hopping_ = &ui_->light->add(make_skeleton("atlres/uiskle/ui_baoxiang"));
        hopping_->setAnimation(0, "kelingqu", true);
    }
    if (hopping_) hopping_->set_visible(ready);
    ui_->closed->set_visible(state == REWARD_NOT_YET);
    ui_->opened->set_visible(state >= REWARD_TAKEN);
    ui_->mark->set_visible(ready && mark);
}

// Looks ---------------------------------------------------------------------------------------------------------------

Label& BoxNode::label() { return *ui_->points; }

void BoxNode::setBoxScale(float scale) {
    for (Node* part : {ui_->closed, ui_->opened, ui_->light}) part->set_scale(scale);
}

/// The next touch anywhere closes it, also one on the chest.
void BoxNode::show_item_panel() {
    if (rewards_.empty() || was_open_) return;
    std::vector<Owned<Cell>> cells;
    for (const ItemDT& reward : rewards_) cells.push_back(create_click_node_item(reward));
    for (const auto& cell : cells) cell->setSwallow(true);
    auto grid = make_cell_grid(std::move(cells), {130, 130});
    auto panel = make_from_template(layout(), "item_panel");
    panel->set_size({grid->size().w + 50, grid->size().h + 50});
    grid->set_position({25, 25});
    panel->add(std::move(grid));
    panel_ = show_beside(*ui_->touched, std::move(panel));
}
