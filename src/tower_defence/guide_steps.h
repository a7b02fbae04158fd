#pragma once

#include "common/guide/guide.h"

// The guide's lesson in tower defence: a chapter, a level, a card, the save button, and in the battle the first guard.
inline constexpr int GUIDE_STEP1023 = 1023, GUIDE_STEP1024 = 1024, GUIDE_STEP1026 = 1026, GUIDE_STEP1027 = 1027,
                     GUIDE_STEP1030 = 1030;

inline bool check_in_td_guide() {
    const int step = get_guide_instance().get_guide_step();
    return step >= GUIDE_STEP1023 && step <= GUIDE_STEP1030;
}
