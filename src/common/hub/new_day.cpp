#include "common/hub/new_day.h"

#include <utility>

#include "base/times.h"
#include "common/hub/game_world.h"

namespace {

constexpr int64_t kHourSeconds = 3'600, kDaySeconds = 24 * kHourSeconds;
constexpr int64_t kServerGoesFirst = 2;  // seconds
constexpr double kLookEvery = 0.1;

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

int64_t game_day_start(int64_t time) { return next_time_of_day(time, {kDayBeginsAt}) - kDaySeconds; }

void on_hours_passed(Node& node, std::vector<int32_t> hours, std::function<void()> callback) {
    if (hours.empty()) return;
    node.every(kLookEvery,
               [hours = std::move(hours), callback = std::move(callback), seen = int64_t{0}](double) mutable {
                   if (get_server_time() == 0) return;  // the device's own clock may say anything
                   const int64_t now = get_local_time() - kServerGoesFirst, before = std::exchange(seen, now);
                   if (before != 0 && before < now && next_time_of_day(before, hours) <= now) callback();
               });
}

void add_new_day() {
    on_game_world([](BaseNode& world) { on_hours_passed(world, {kDayBeginsAt}, [] { events().raise(EVN_NEW_DAY); }); });
}
