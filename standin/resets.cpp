#include "standin/resets.h"

#include <algorithm>

#include "base/game_day.h"
#include "net/heartbeat.h"
#include "standin/server.h"
#include "tables/load_steps.h"

namespace {

constexpr int64_t kWholeDay = 86'400;
constexpr int64_t kLongestCatchUp = 100 * kWholeDay;  // for a clock that somebody has set years ahead

int64_t seconds_ahead = 0;  // of the device's clock. A program has one stand-in at a time.

struct Calendar {
    std::vector<std::function<void()>> polls, ticks, days, weeks;
    int64_t seen = 0;  // the time of the last calls; 0: there were none
    bool held = false;
};

void call_all(const std::vector<std::function<void()>>& calls) {
    for (const auto& call : calls) call();
}

}  // namespace

int64_t now_seconds() { return static_cast<int64_t>(game_clock().device()) + seconds_ahead; }

int32_t daily_reset_in() { return static_cast<int32_t>(next_game_day(now_seconds()) - now_seconds()); }

int32_t seconds_until_hour(int32_t hour) {
    const int64_t since = (seconds_of_day(now_seconds()) - hour * 3'600 + kWholeDay) % kWholeDay;
    return static_cast<int32_t>(kWholeDay - since);
}

int32_t days_since(int64_t time) { return count_game_days(time, now_seconds()); }

int32_t day_of_server(const Account& account) { return days_since(account.server_opened) + 1; }

int32_t weekly_reset_in() {
    const int32_t days_to_monday = (8 - get_week_day(next_game_day(now_seconds()))) % 7;
    return daily_reset_in() + days_to_monday * static_cast<int32_t>(kWholeDay);
}

void on_poll(StandIn& servers, std::function<void()> call) {
    servers.part<Calendar>().polls.push_back(std::move(call));
}

void on_tick(StandIn& servers, std::function<void()> call) {
    servers.part<Calendar>().ticks.push_back(std::move(call));
}

void on_new_day(StandIn& servers, std::function<void()> call) {
    servers.part<Calendar>().days.push_back(std::move(call));
}

void on_new_week(StandIn& servers, std::function<void()> call) {
    servers.part<Calendar>().weeks.push_back(std::move(call));
}

void start_calendar() { seconds_ahead = 0; }

/// The tables are the client's, who has none between two sessions. What falls into that time is caught up with later.
void keep_time(StandIn& servers) {
    if (!are_tables_loaded()) return;
    Calendar& calendar = servers.part<Calendar>();
    if (servers.is_account_open()) call_all(calendar.polls);
    const int64_t now = now_seconds(), before = std::exchange(calendar.seen, now);
    if (before == 0 || before == now) return;
    constexpr int64_t kIntoTheDay = 4 * 3'600;  // clocks that change don't lead back into the day before
    for (int64_t reset = next_game_day(std::max(before, now - kLongestCatchUp)); reset <= now;
         reset = next_game_day(reset + kIntoTheDay)) {
        seconds_ahead -= now - reset;  // each call sees its own morning
        if (get_week_day(reset) == 1) call_all(calendar.weeks);
        call_all(calendar.days);
        seconds_ahead += now - reset;
    }
    if (servers.is_account_open()) call_all(calendar.ticks);
}

void pass_time(StandIn& servers, int64_t seconds) {
    if (servers.part<Calendar>().held) return;
    keep_time(servers);
    seconds_ahead += seconds;
    servers.push(JxMsgHeartSC{.mPingMsec = static_cast<int64_t>(game_clock().steady() * 1000),
                              .mServerTime = static_cast<int32_t>(now_seconds())});
    keep_time(servers);
}

void hold_calendar(StandIn& servers, bool held) { servers.part<Calendar>().held = held; }

void pass_days(StandIn& servers, int32_t days) {
    constexpr int64_t kJustAfter = 3;  // the client lets the servers go first
    if (days > 0) pass_time(servers, daily_reset_in() + kJustAfter + (days - 1) * kWholeDay);
}
