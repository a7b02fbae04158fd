#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/view.h"
#include "common/hub/points.h"

class Label;
struct ChestLayout;

/// The chest that waits at the end of a bar of points: closed until the goal is reached, hopping when it can be opened,
/// then open. A touch shows what is in it, or takes it.
class BoxNode : public BaseNode {
public:
    BoxNode();
    ~BoxNode() override;

    /// For a row of the points' table: the chest asks who keeps these points for its state, and claims by itself. To be
    /// called again when the answer has come.
    void updateView(const PointCsv& reward);
    void updateBoxState();

    /// Or its owner tells the state, and hears of touches. `mark`: a red dot beside a chest that can be opened.
    void setTouchNode(std::function<void(RewardState)> touched = {});
    void updateRewardState(RewardState state, bool mark = true);
    void setRewardShow(std::vector<ItemDT> rewards);  // a touch on the closed chest shows them

    RewardState state() const { return state_; }
    Label& label();
    void setBoxScale(float scale);  // of the chest and where it can be touched, not of its label

private:
    const PointCsv* row() const;  // none where its owner tells the state
    void claim_or_show();
    void show_item_panel();

    std::unique_ptr<ChestLayout> ui_;
    int32_t reward_ = 0;  // of the points' table
    RewardState state_ = REWARD_NOT_YET;
    std::vector<ItemDT> rewards_;
    Weak<> panel_;           // that shows them
    bool was_open_ = false;  // when the finger came down
};
