#pragma once

#include "engine/node.h"

struct ActCsvHeroTrial;

/// The celebration's boss fight: the best damage of a period earns a reward every day.
void createHeroTrialView();

// Its pop-ups
Owned<Node> make_trial_gift_view(const ActCsvHeroTrial& trial);
Owned<Node> make_trial_reward_view();
Owned<Node> make_trial_task_view();
