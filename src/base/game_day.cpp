#include "base/game_day.h"

#include "base/times.h"

namespace {

constexpr int64_t kHourSeconds = 3'600, kDaySeconds = 24 * kHourSeconds;

}  // namespace

int64_t game_day_start(int64_t time) {
    return time - (seconds_of_day(time) - kDayBeginsAt * kHourSeconds + kDaySeconds) % kDaySeconds;
}

int64_t next_game_day(int64_t time) { return game_day_start(time) + kDaySeconds; }

int32_t count_game_days(int64_t since, int64_t until) {
    return static_cast<int32_t>(NumberOfDaysInterval(since, until, kDayBeginsAt));
}
