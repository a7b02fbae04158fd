#include "common/hub/server_day.h"

#include "base/owner.h"
#include "base/times.h"

namespace {

constexpr int64_t kDay = 86400, kDayBegins = 4 * 3600;

int64_t into_server_day(int64_t time) { return (seconds_of_day(time) - kDayBegins + kDay) % kDay; }

}  // namespace

ServerOpening& server_opening() { return session().get<ServerOpening>(); }

int32_t get_server_day() {
    const ServerOpening& opened = server_opening();
    const int64_t now = get_server_time();
    if (now <= 0 || opened.time <= 0) return opened.day;
    const int64_t first_day = opened.time - into_server_day(opened.time);
    const int64_t today = now - into_server_day(now);
    return today <= first_day ? 1 : static_cast<int32_t>((today - first_day) / kDay) + 1;
}
