#pragma once

#include <cstdint>
#include <string>

class Label;

/// Labels that count down by themselves, once a second, as long as they exist. A label has one countdown: a new one
/// takes the old one's place.

/// Over so many seconds, also while the app is in the background: 1天后, then 23:59:59.
void onTimerSchedule(Label* label, double seconds);

/// To a time of the server's: 1天3小时, then 23:59:59. A time that has passed already leaves the label as it is.
void onTimerSchedule2(Label* label, int64_t end);

/// The same with a text behind it. `daily`: when the time has come, it goes on to the same time of the next day.
void onTimerSchedule3(Label* label, int64_t end, const std::string& suffix = {}, bool daily = false);
