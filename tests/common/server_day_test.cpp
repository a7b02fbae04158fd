#include "common/hub/server_day.h"

#include <gtest/gtest.h>

#include <ctime>

#include "base/owner.h"
#include "base/times.h"

namespace {

int64_t at(int day, int hour, int minute = 0, int second = 0) {
    std::tm time{.tm_sec = second, .tm_min = minute, .tm_hour = hour, .tm_mday = day, .tm_mon = 5, .tm_year = 125};
    time.tm_isdst = -1;
    return std::mktime(&time);
}

int32_t server_day(int64_t opened, int64_t now) {
    server_opening() = {opened, 40};
    set_server_time(now);
    return get_server_day();
}

}  // namespace

TEST(ServerDay, BeginsAtFourInTheMorning) {
    renew_session();
    const int64_t opened = at(10, 10);
    EXPECT_EQ(server_day(opened, opened), 1);
    EXPECT_EQ(server_day(opened, at(11, 3, 59, 59)), 1);
    EXPECT_EQ(server_day(opened, at(11, 4)), 2);
    EXPECT_EQ(server_day(opened, at(12, 3)), 2);
    EXPECT_EQ(server_day(opened, at(12, 5)), 3);
    EXPECT_EQ(server_day(at(10, 4), at(11, 3, 59, 59)), 1);
    EXPECT_EQ(server_day(at(10, 3, 59, 59), at(10, 4)), 2);
    EXPECT_EQ(server_day(at(-100, 10), at(10, 10)), 111) << "in between, some places set their clocks to summer";
    EXPECT_EQ(server_day(0, at(11, 4)), 40);  // not told yet: what the server counted
    renew_session();
}
