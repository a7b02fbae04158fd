#pragma once

#include <cstdint>

/// 2 while this event (ACT_DOUBLE_ID1 …) runs, else 1.
int reward_factor(int32_t activity);
