#include "engine/timer_list.h"

#include <algorithm>
#include <utility>

namespace {

constexpr double kRounding = 1e-6;  // sixty ticks are a second, whatever their sum says

}  // namespace

int TimerList::add(double seconds, Callback callback, std::string_view name) {
    return put({.name = std::string(name), .callback = std::move(callback), .left = seconds});
}

int TimerList::add_every(double seconds, Callback callback, std::string_view name) {
    return put(
        {.name = std::string(name), .callback = std::move(callback), .every = seconds, .left = seconds, .again = true});
}

int TimerList::put(Timer timer) {
    timer.id = ++last_id_;
    timers_.push_back(std::make_unique<Timer>(std::move(timer)));
    return last_id_;
}

void TimerList::end(int id) {
    for (const auto& timer : timers_) timer->ended |= timer->id == id;
}

void TimerList::end(std::string_view name) {
    if (name.empty()) return;  // that would be all who have none
    for (const auto& timer : timers_) timer->ended |= timer->name == name;
}

void TimerList::end_all() {
    for (const auto& timer : timers_) timer->ended = true;
}

void TimerList::tick(double dt) {
    const size_t count = timers_.size();
    for (size_t i = 0; i < count; ++i) {
        Timer& timer = *timers_[i];
        if (timer.ended) continue;
        timer.since += dt;
        timer.left -= dt;
        if (timer.left > kRounding) continue;
        timer.left = std::max(timer.left + timer.every, 0.0);
        timer.ended = !timer.again;
        timer.callback(std::exchange(timer.since, 0));
    }
    std::erase_if(timers_, [](const auto& timer) { return timer->ended; });
}
