#pragma once

#include "common/guide/guide.h"

// The guide's way through the territory: he has a village taken and raised, then a town taken and given a governor,
// then heroes sent on a bounty.
inline constexpr int GUIDE_STEP133 = 133, GUIDE_STEP137 = 137, GUIDE_STEP140 = 140;
inline constexpr int GUIDE_STEP144 = 144, GUIDE_STEP145 = 145, GUIDE_STEP147 = 147, GUIDE_STEP148 = 148;

/// Hands him a widget to point at, if he waits at this step.
inline bool offer_to_guide(int step, Node* widget) {
    if (!widget || !get_guide_instance().is_guide_step(step)) return false;
    get_guide_instance().send_guide_event(step, widget);
    return true;
}
