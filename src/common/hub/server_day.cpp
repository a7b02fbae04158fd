#include "common/hub/server_day.h"

#include "base/game_day.h"
#include "base/owner.h"
#include "base/times.h"

ServerOpening& server_opening() { return session().get<ServerOpening>(); }

int32_t get_server_day() {
    const ServerOpening& opened = server_opening();
    const int64_t now = get_server_time();
    if (now <= 0 || opened.time <= 0) return opened.day;
    return now <= opened.time ? 1 : count_game_days(opened.time, now) + 1;
}
