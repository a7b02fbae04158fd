#include "base/times.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <ctime>

#include "base/clock.h"
#include "base/game_text.h"
#include "base/owner.h"

namespace {

constexpr int64_t kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

struct ServerClock {
    int64_t last = 0;
    int64_t ahead = 0;  // of the steady clock: whoever sets his device's clock doesn't move the server's
};

ServerClock& server_clock() { return session().get<ServerClock>(); }
int64_t whole_seconds(double time) { return static_cast<int64_t>(std::floor(time)); }

std::tm calendar(int64_t time) {
    const auto seconds = static_cast<std::time_t>(time);
    std::tm result{};
    localtime_r(&seconds, &result);
    return result;
}

std::string clock_text(const SplitTime& time) {
    return format_text("%02d:%02d:%02d", {time.mDays * 24 + time.mHour, time.mMini, time.mSec});
}

/// Counts the days of the calendar. Screens ask at every tick, so it goes by the zone that is known, where `mktime`
/// would look after its file each time.
int64_t day_number(int64_t time, int start_hour) {
    const std::chrono::seconds local(time + calendar(time).tm_gmtoff - start_hour * kHour);
    return std::chrono::floor<std::chrono::days>(local).count();
}

std::string time_since(int64_t time, bool with_minutes) {
    if (time <= 0) return get_game_text(2197, "在线");
    const int64_t passed = get_local_time() - time;
    if (passed >= kDay) return format_game_text(2198, "%d天前", {std::min<int64_t>(passed / kDay, 7)});
    if (passed >= kHour) return format_game_text(2199, "%d小时前", {passed / kHour});
    if (with_minutes && passed >= kMinute) return format_game_text(2200, "%d分钟前", {passed / kMinute});
    return get_game_text(2201, "刚刚");
}

}  // namespace

int64_t get_server_time() { return server_clock().last; }
int64_t get_local_time() {
    const ServerClock& clock = server_clock();
    return clock.last > 0 ? whole_seconds(game_clock().steady()) + clock.ahead : whole_seconds(game_clock().device());
}
void set_server_time(int64_t seconds) { server_clock() = {seconds, seconds - whole_seconds(game_clock().steady())}; }

SplitTime split_time_seconds(double seconds) {
    if (!(seconds >= 1 && seconds < 1e18)) return {};
    const auto whole = static_cast<int64_t>(seconds);
    return {whole / kDay, whole % kDay / kHour, whole % kHour / kMinute, whole % kMinute};
}

std::string to_hh_mm_ss(double seconds) { return clock_text(split_time_seconds(seconds)); }

std::string format_seconds(double seconds) {
    const double rounded = std::floor(seconds + 0.5);
    if (rounded >= kHour) return to_hh_mm_ss(rounded);
    const SplitTime time = split_time_seconds(rounded);
    return format_text("%02d:%02d", {time.mMini, time.mSec});
}

std::string format_time_seconds(double seconds) {
    const SplitTime time = split_time_seconds(seconds);
    if (time.mDays > 0 && time.mHour > 0) return format_game_text(1060, "%d天%d小时", {time.mDays, time.mHour});
    if (time.mDays > 0) return format_game_text(1058, "%d天", {time.mDays});
    return clock_text(time);
}

std::string get_remain_time(int64_t start, int64_t duration) {
    return format_time_seconds(static_cast<double>(start + duration - get_local_time()));
}

std::string get_off_line_str(int64_t time) { return time_since(time, true); }
std::string get_offline_str(int64_t time) { return time_since(time, false); }

int32_t get_week_day() { return get_week_day(get_local_time()); }

int32_t get_week_day(int64_t time) {
    const int day = calendar(time).tm_wday;
    return day == 0 ? 7 : day;
}

int64_t seconds_of_day(int64_t time) {
    const std::tm now = calendar(time);
    return now.tm_hour * kHour + now.tm_min * kMinute + now.tm_sec;
}

int64_t NumberOfDaysInterval(int64_t time1, int64_t time2, int day_start_hour) {
    return std::abs(day_number(time1, day_start_hour) - day_number(time2, day_start_hour));
}
