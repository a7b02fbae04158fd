#pragma once

#include "base/clock.h"
#include "base/times.h"

// When things start anew: every day at four in the morning, every week on Monday's.

inline int64_t now_seconds() { return static_cast<int64_t>(game_clock().device()); }

inline int32_t daily_reset_in() {
    constexpr int64_t kDay = 86'400, kFour = 4 * 3'600;
    return static_cast<int32_t>((kDay + kFour - seconds_of_day(now_seconds())) % kDay);
}

inline int32_t weekly_reset_in() {
    const int64_t next = now_seconds() + daily_reset_in();
    return daily_reset_in() + (8 - get_week_day(next)) % 7 * 86'400;
}
