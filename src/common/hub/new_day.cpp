#include "common/hub/new_day.h"

#include <optional>
#include <utility>

#include "base/clock.h"
#include "base/owner.h"
#include "base/times.h"
#include "common/hub/game_world.h"
#include "common/hub/questions.h"

namespace {

constexpr int64_t kHourSeconds = 3'600, kDaySeconds = 24 * kHourSeconds;
constexpr int64_t kLongestDay = kDaySeconds + kHourSeconds;  // where clocks go back in autumn
constexpr int64_t kServerGoesFirst = 2;                      // seconds
constexpr double kLookEvery = 0.1;

struct ServerDay {
    std::optional<int64_t> next;  // none until the server has said it: then it is 04:00 here
    int64_t told = 0;             // when the latest that was told had begun, by the server's clock
    double told_at = 0;           // and when it was told, by the steady one
};
ServerDay& server_day() { return session().get<ServerDay>(); }

/// The same day once more within the hour would only be a clock that swings.
void tell_new_day(int64_t began) {
    ServerDay& day = server_day();
    const double steady = game_clock().steady();
    if (began < day.told + kHourSeconds && steady < day.told_at + kHourSeconds) return;
    day.told = began, day.told_at = steady;
    ask_unbidden([] { events().raise(EVN_NEW_DAY); });
}

/// Until the server says more, each day begins at the same time as the one before.
void watch_servers_day() {
    std::optional<int64_t>& next = server_day().next;
    if (!next) return;
    const int64_t now = get_local_time() - kServerGoesFirst;
    const bool due = *next <= now;
    while (*next <= now) *next += kDaySeconds;
    while (*next > now + kLongestDay) *next -= kDaySeconds;  // the server's clock has been set back
    if (due) tell_new_day(*next - kDaySeconds);
}

}  // namespace

int64_t next_time_of_day(int64_t time, const std::vector<int32_t>& hours) {
    int64_t next = 0;
    for (const int32_t hour : hours) {
        const int64_t since = (seconds_of_day(time) - hour * kHourSeconds + kDaySeconds) % kDaySeconds;
        const int64_t then = time + kDaySeconds - since;
        if (next == 0 || then < next) next = then;
    }
    return next;
}

void on_hours_passed(Node& node, std::vector<int32_t> hours, std::function<void()> callback) {
    if (hours.empty()) return;
    node.every(kLookEvery,
               [hours = std::move(hours), callback = std::move(callback), seen = int64_t{0}](double) mutable {
                   if (get_server_time() == 0) return;  // the device's own clock may say anything
                   const int64_t now = get_local_time() - kServerGoesFirst, before = std::exchange(seen, now);
                   if (before != 0 && before < now && next_time_of_day(before, hours) <= now) callback();
               });
}

void expect_new_day(int64_t seconds) {
    if (get_server_time() == 0 || seconds > kLongestDay) return;
    const int64_t named = get_local_time() + seconds;
    const std::optional<int64_t> expected = std::exchange(server_day().next, named);
    // Whoever names the day after the expected one has begun that, though it may not be time yet by the clock here.
    if (expected && named > *expected + kDaySeconds / 2) tell_new_day(named - kDaySeconds);
}

void add_new_day() {
    on_game_world([](BaseNode& world) {
        on_hours_passed(world, {kDayBeginsAt}, [] {
            if (!server_day().next) tell_new_day(next_time_of_day(get_local_time(), {kDayBeginsAt}) - kDaySeconds);
        });
        world.every(kLookEvery, [](double) { watch_servers_day(); });
    });
}
