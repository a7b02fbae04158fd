#include "common/cells/chest.h"

#include <algorithm>

#include "common/cells/things_panel.h"
#include "common/hub/points.h"
#include "common/kit/request_button.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "protocol/point.h"

struct ChestLayout {
    static constexpr auto kLayout = "common/Box";
    Widget* touched;
    Skeleton* chest;
    Node* mark;
    Label* points;
    void bind(Binder& b) { b("box_1", touched)("img_box", chest)("mark", mark)("txt_num", points); }
};

namespace {

const PointKeeper* find_keeper(const PointCsv* reward) {
    const auto& keepers = point_keepers();
    const auto found = reward ? keepers.find(reward->mPointKind) : keepers.end();
    return found == keepers.end() ? nullptr : &found->second;
}

}  // namespace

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
    const PointKeeper* keeper = find_keeper(row());
    if (const auto state = keeper ? keeper->state(reward_) : std::nullopt) updateRewardState(*state, false);
}

void BoxNode::claim_or_show() {
    const PointCsv* reward = row();
    if (!reward) return;
    const PointKeeper* keeper = find_keeper(reward);
    if (state_ == REWARD_READY && keeper) {
        if (begin_for_all(JexAwardSend::kId)) keeper->claim(*reward);
        return;
    }

    rewards_.clear();
    for (const auto& [id, count] : reward->mReward) rewards_.push_back({.mCfgID = id, .mCount = count});
    for (const auto& [system, more] : event_items()) std::ranges::move(more(*reward), std::back_inserter(rewards_));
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
    static constexpr const char* kAnimations[] = {"baoxiang", "kelingqu", "lingquwan"};
    state_ = std::clamp(state, REWARD_NOT_YET, REWARD_TAKEN);
    ui_->chest->setAnimation(0, kAnimations[state_], true);
    ui_->mark->set_visible(state_ == REWARD_READY && mark);
}

// Looks ---------------------------------------------------------------------------------------------------------------

Label& BoxNode::label() { return *ui_->points; }
void BoxNode::setBoxScale(float scale) { ui_->touched->set_scale(scale); }

/// The next touch anywhere closes it, also one on the chest.
void BoxNode::show_item_panel() {
    if (!rewards_.empty() && !was_open_) panel_ = show_things_beside(*ui_->touched, rewards_);
}
