#include "common/hub/named_ends.h"

#include <algorithm>
#include <utility>

#include "base/owner.h"
#include "base/times.h"
#include "common/hub/game_world.h"
#include "common/hub/questions.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"

namespace {

struct Watched {
    std::function<int64_t()> end;
    std::function<void()> ask;
    int64_t ended = 0;  // what had been named
    int64_t asked = 0;  // so many seconds after that
};
std::vector<Watched>& watched() { return session().get<std::vector<Watched>>(); }

/// Who has a window open soon sees what comes next. All others have asked in the new day's first minute, and ask again
/// only where that was too early: each client in another second.
int64_t get_patience() {
    constexpr int64_t kWhoLooks = 2, kMinute = 60;
    return windows_over_hall().empty() ? kMinute + get_role_id() % kMinute : kWhoLooks;
}

void look_at_ends(double) {
    if (!get_packet_mgr().failed().empty()) return;  // the line is broken, and everything is asked for behind it
    const int64_t patience = get_patience();
    for (Watched& one : watched()) {
        const int64_t end = one.end(), late = get_local_time() - end;
        if (std::exchange(one.ended, end) != end) one.asked = 0;
        if (end == 0 || late < std::max(patience, 2 * one.asked)) continue;  // more and more seldom
        one.asked = late;
        ask_unbidden(one.ask);
    }
}

}  // namespace

void ask_past_end(std::function<int64_t()> end, std::function<void()> ask) {
    watched().push_back({std::move(end), std::move(ask)});
}

int64_t named_end(int64_t seconds, int64_t before) { return seconds > 0 ? get_local_time() + seconds : before; }

int64_t end_to_watch(const std::vector<int64_t>& ends) {
    int64_t past = 0, next = 0;
    for (const int64_t end : ends) {
        if (end <= get_local_time()) {
            past = std::max(past, end);
        } else if (next == 0 || end < next) {
            next = end;
        }
    }
    return past != 0 ? past : next;
}

void add_named_ends() {
    on_game_world([](BaseNode& world) { world.every(1, look_at_ends); });
}
