#include "net/reply_watch.h"

#include <algorithm>

#include "base/clock.h"
#include "base/log.h"

namespace {

constexpr int kFirstWatched = 200;  // below it are the messages of the login server

}  // namespace

void ReplyWatch::add_send_msg(int id) {
    if (id < kFirstWatched) return;
    Waiting entry{.id = id};
    if (const auto found = std::ranges::find(waiting_, id, &Waiting::id); found != waiting_.end()) {
        entry = *found;
        waiting_.erase(found);
    }
    ++entry.mUsed;
    entry.mTime = game_clock().steady();
    waiting_.push_back(entry);
}

void ReplyWatch::debug_recv_msg(int id) {
    if (id < kFirstWatched) return;
    const auto found = std::ranges::find(waiting_, id - 1, &Waiting::id);
    if (found != waiting_.end() && --found->mUsed <= 0) waiting_.erase(found);
}

void ReplyWatch::dump_lost_recv() {
    for (const Waiting& entry : waiting_) log_line("lostRecv", {{"MsgID", entry.id}, {"mUsed", entry.mUsed}});
    reset_lost_recv();
}
