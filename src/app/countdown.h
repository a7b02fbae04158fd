#pragma once

#include <cstdint>
#include <functional>
#include <string>

class Label;

/// Labels that count down by themselves, once a second, as long as they exist. A label has one countdown: a new one
/// takes the old one's place.

struct Countdown {
    int64_t end = 0;  // by `get_local_time`
    /// The label's text for the seconds that are left, 0 at the end. None: 1天3小时, 2天, 23:59:59.
    std::function<std::string(int64_t left)> words;
    /// Once, when the end comes; never for one that had passed already, so a view may ask the server from here.
    std::function<void()> at_zero;
};
void count_down(Label& label, Countdown countdown);
void stop_countdown(Label& label);

/// As shops tell the time until they are filled anew: a second early, and above a day only "2天后".
std::string shop_time_text(int64_t left);

/// Over so many seconds, also while the app is in the background: 1天后, then 23:59:59.
void onTimerSchedule(Label* label, double seconds);

/// To a time of the server's: 1天3小时, then 23:59:59. A time that has passed already leaves the label as it is.
void onTimerSchedule2(Label* label, int64_t end);

/// The same with a text behind it. `daily`: when the time has come, it goes on to the same time of the next day.
void onTimerSchedule3(Label* label, int64_t end, const std::string& suffix = {}, bool daily = false);
