#pragma once

#include <cstdint>

// A day of the game begins at four in the morning, by the device's time zone.

inline constexpr int32_t kDayBeginsAt = 4;  // o'clock

int64_t game_day_start(int64_t time);                   // when the day of this time began
int64_t next_game_day(int64_t time);                    // when the one after it begins
int32_t count_game_days(int64_t since, int64_t until);  // how many have begun between the two
