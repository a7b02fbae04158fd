#pragma once

#include <cstdint>
#include <string>

/// The server's time of the last heartbeat, in seconds since 1970; 0 before the first one.
int64_t get_server_time();
/// The server's time now, whole seconds: what every countdown, reset and opening time goes by. Before the first
/// heartbeat it is the device's clock.
int64_t get_local_time();
/// What a heartbeat says. Only the network calls it.
void set_server_time(int64_t seconds);

struct SplitTime {
    int64_t mDays = 0;
    int64_t mHour = 0, mMini = 0, mSec = 0;
};

SplitTime split_time_seconds(double seconds);  // all 0 below one second

std::string to_hh_mm_ss(double seconds);          // 25:00:00; hours aren't wrapped
std::string format_seconds(double seconds);       // 01:00, or 01:00:00 from an hour on; rounded
std::string format_time_seconds(double seconds);  // 1天1小时, 2天, 23:59:59
/// How long something still holds that began at `start`.
std::string get_remain_time(int64_t start, int64_t duration = 0);

/// When somebody was last online; 0 or less: is so now. The second form knows no minutes.
std::string get_off_line_str(int64_t time);
std::string get_offline_str(int64_t time);

int32_t get_week_day();  // Monday 1 to Sunday 7, by the server's time
int32_t get_week_day(int64_t time);
int64_t seconds_of_day(int64_t time);  // since midnight, by the device's time zone

/// Calendar days between two times in the device's time zone, where a day may begin at a later hour than midnight.
int64_t NumberOfDaysInterval(int64_t time1, int64_t time2, int day_start_hour = 0);
