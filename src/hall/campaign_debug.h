#pragma once

#include "app/view.h"

class IdleBattle;
class Label;

/// What developers have on the campaign's tab in debug mode: the tables anew, the battle's switches as they were at
/// first, the stage as a number, and everybody's attributes.
class CampaignDebug : public BaseNode {
public:
    explicit CampaignDebug(const IdleBattle& core);

    void update_main_pass_level();

private:
    void switch_props();

    const IdleBattle& core_;
    Label* stage_ = nullptr;
    Weak<Node> props_;
};
