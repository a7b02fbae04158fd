#pragma once

#include "common/guide/guide.h"
#include "engine/node.h"

// The guide's lesson in tower defence: a chapter, a level, a card, the save button, and the start of the battle.
inline constexpr int GUIDE_STEP1023 = 1023, GUIDE_STEP1024 = 1024, GUIDE_STEP1026 = 1026, GUIDE_STEP1027 = 1027,
                     GUIDE_STEP1028 = 1028;

inline bool check_in_td_guide() {
    const int step = get_guide_instance().get_guide_step();
    return step >= GUIDE_STEP1023 && step <= GUIDE_STEP1028;
}

/// Fingers are kept away for a moment; then the guide points at the target, unless the owner has gone meanwhile.
inline void point_td_guide(Node& owner, int step, Node& target, double delay) {
    get_guide_instance().show_guide_lock(true, delay);
    owner.after(delay, [step, target = Weak<>(&target)] { get_guide_instance().send_guide_event(step, target.get()); });
}
