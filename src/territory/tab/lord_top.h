#pragma once

#include <memory>

#include "app/view.h"
#include "territory/tab/lord_affairs.h"

class ActivityColumn;
struct LordTopLayout;

/// The strip along the top of the territory: the player's title, what he holds there, his warrants for bounties, the
/// dragons, and the buttons of the side panel. Below its left end hang the events that concern the territory.
class LordTop : public BaseNode {
public:
    using Toggle = std::function<void(LordAffairNode::Panel)>;
    explicit LordTop(const Toggle& toggle);
    ~LordTop() override;

    void update_lord_top_menu();
    /// What hides the map: the strip, and what hangs below its ends.
    std::vector<const Node*> covering() const;

private:
    void show_dragons();
    void updateViewInfo();
    void updateBtnVis();
    void updateTaskState(int32_t warrants);
    void compare_warrants() const;

    std::unique_ptr<LordTopLayout> ui_;
    ActivityColumn* leftLayer = nullptr;
    int32_t warrants_ = 0;
};
