#include "app/timers.h"

#include "base/owner.h"

namespace {

TimerList& timers() { return session().get<TimerList>(); }

}  // namespace

void add_common_timer(double seconds, std::function<void()> callback) {
    timers().add(seconds, [callback = std::move(callback)](double) { callback(); });
}

void send_staged(const std::vector<StagedMessage>& messages) {
    for (const StagedMessage& message : messages) add_common_timer(message.seconds, message.send);
}

void remove_all_timers() { timers().end_all(); }
void update_all_timers(double dt) { timers().tick(dt); }
