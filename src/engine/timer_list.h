#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/census.h"

/// Callbacks that come after some time, once or again and again. They are called in the order in which they were
/// added; each may end itself or others, and add new ones, which wait for the next tick.
class TimerList {
public:
    using Callback = std::function<void(double dt)>;  // with the time since the last call

    /// Ids are above 0.
    int add(double seconds, Callback callback, std::string_view name = {});        // once
    int add_every(double seconds, Callback callback, std::string_view name = {});  // at most once a tick
    void end(int id);
    void end(std::string_view name);
    void end_all();

    void tick(double dt);
    bool empty() const { return timers_.empty(); }

private:
    struct Timer {
        int id = 0;
        std::string name;
        Callback callback;
        double every = 0, left = 0, since = 0;
        bool again = false, ended = false;
        [[no_unique_address]] Census<TimerList> census;
    };

    int put(Timer timer);

    std::vector<std::unique_ptr<Timer>> timers_;  // by pointer: a callback may add others while it runs
    int last_id_ = 0;
};
