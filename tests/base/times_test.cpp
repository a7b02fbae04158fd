#include <gtest/gtest.h>

#include "base/clock.h"
#include "base/owner.h"
#include "base/server_name.h"
#include "base/times.h"

namespace {

constexpr int64_t kHour = 3600, kDay = 24 * kHour;

struct Times : testing::Test {
    int64_t now = get_local_time();
    void TearDown() override {
        renew_session();
        game_clock() = {};
    }
};

}  // namespace

TEST_F(Times, ReadAsClocksAndDays) {
    EXPECT_EQ(to_hh_mm_ss(90000), "25:00:00");
    EXPECT_EQ(format_seconds(59.6), "01:00");
    EXPECT_EQ(format_seconds(kHour), "01:00:00");
    EXPECT_EQ(format_time_seconds(kDay + kHour + 61), "1天1小时");
    EXPECT_EQ(format_time_seconds(2 * kDay), "2天");
    EXPECT_EQ(format_time_seconds(-5), "00:00:00");
}

TEST_F(Times, TellHowLongSomebodyWasAway) {
    EXPECT_EQ(get_off_line_str(0), "在线");
    EXPECT_EQ(get_off_line_str(now - 8 * kDay), "7天前");
    EXPECT_EQ(get_off_line_str(now - 59 * 60), "59分钟前");
    EXPECT_EQ(get_offline_str(now - 59 * 60), "刚刚");
    EXPECT_EQ(get_off_line_str(now + 100), "刚刚");
}

TEST_F(Times, FollowTheServersClock) {
    set_server_time(now + 1000);
    game_clock().step(20);
    EXPECT_EQ(get_local_time(), now + 1020);
    EXPECT_EQ(get_server_time(), now + 1000);
    EXPECT_EQ(get_remain_time(now, 1080), "00:01:00");
    game_clock().set_device(5);
    EXPECT_EQ(get_local_time(), now + 1020) << "whoever sets his device's clock doesn't come nearer to any reward";
}

TEST_F(Times, CountDaysOfTheCalendar) {
    const int64_t midnight = now - now % kDay;  // tests run by UTC or not: compare with hours well inside a day
    const int64_t noon = midnight + kDay / 2;
    EXPECT_EQ(NumberOfDaysInterval(noon, noon + 3 * kDay), 3);
    EXPECT_EQ(NumberOfDaysInterval(noon + kDay, noon), 1);
    constexpr int64_t kSunday = 1'749'988'800;  // noon in Greenwich
    EXPECT_EQ(get_week_day(kSunday), 7);
    EXPECT_EQ(get_week_day(kSunday + kDay), 1);
}

TEST_F(Times, RolesOfOtherServersBearTheirMark) {
    set_cur_svrid(3);
    EXPECT_EQ(make_svr_name(12 * kRolesPerServer + 5, " "), "[S12] ");
    EXPECT_EQ(make_svr_name(3 * kRolesPerServer + 5, " "), "");
    EXPECT_EQ(get_svr_name(3 * kRolesPerServer + 5), "[S3]");
    EXPECT_EQ(make_svr_name(0), "");
}
