#include "app/countdown.h"

#include <algorithm>
#include <functional>

#include "base/clock.h"
#include "base/game_text.h"
#include "base/times.h"
#include "engine/label.h"

namespace {

constexpr int64_t kDay = 86400;
constexpr const char* kTimer = "countdown";

std::string time_left(int64_t seconds) {
    const SplitTime time = split_time_seconds(static_cast<double>(seconds));
    if (time.mDays > 0) return format_game_text(1060, "%d天%d小时", {time.mDays, time.mHour});
    return to_hh_mm_ss(static_cast<double>(seconds));
}

void every_second(Label& label, std::function<void(Label&)> show) {
    show(label);
    label.every(
        1, [&label, show = std::move(show)](double) { show(label); }, kTimer);
}

}  // namespace

void count_down(Label& label, Countdown countdown) {
    const auto show_left = [&label, end = countdown.end, words = std::move(countdown.words)] {
        const int64_t left = std::max<int64_t>(end - get_local_time(), 0);
        label.set_text(words ? words(left) : format_time_seconds(static_cast<double>(left)));
        return left;
    };
    stop_countdown(label);
    if (show_left() == 0) return;
    const auto tick = [&label, show_left, at_zero = std::move(countdown.at_zero)](double) {
        if (show_left() > 0) return;
        const auto last_word = at_zero;  // it may start the next countdown
        stop_countdown(label);
        if (last_word) last_word();
    };
    label.every(1, tick, kTimer);
}

void stop_countdown(Label& label) { label.stop_timer(kTimer); }

std::string shop_time_text(int64_t left) {
    const int64_t shown = std::max<int64_t>(left - 1, 0), hours = shown / 3600;
    const bool days = hours > 24 || (hours == 24 && shown / 60 % 60 > 0 && shown % 60 > 0);
    return days ? format_game_text(1054, "%d天后", {hours / 24}) : to_hh_mm_ss(static_cast<double>(shown));
}

void onTimerSchedule(Label* label, double seconds) {
    if (!label || seconds == 0) return;
    const double end = game_clock().steady() + seconds - 1;  // the first second has begun
    every_second(*label, [end](Label& shown) {
        const double left = std::max(0.0, end - game_clock().steady() + 0.001);  // ticks add up tiny errors
        const int64_t days = split_time_seconds(left).mDays;
        shown.set_text(days > 0 ? format_game_text(1054, "%d天后", {days}) : to_hh_mm_ss(left));
    });
}

void onTimerSchedule2(Label* label, int64_t end) { onTimerSchedule3(label, end); }

void onTimerSchedule3(Label* label, int64_t end, const std::string& suffix, bool daily) {
    if (!label) return;
    label->stop_timer(kTimer);
    if (end == 0 || (end <= get_local_time() && !daily)) return;
    every_second(*label, [end, suffix, daily](Label& shown) mutable {
        if (const int64_t late = get_local_time() - end; daily && late > 0) end += (late + kDay - 1) / kDay * kDay;
        shown.set_text(time_left(std::max<int64_t>(0, end - get_local_time())) + suffix);
    });
}
