#include "engine/aside.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "base/owner.h"

namespace {

class Workers {
public:
    Workers() {
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 1u, 4u);
        for (unsigned i = 0; i < count; ++i) threads_.emplace_back([this](const std::stop_token& stop) { work(stop); });
    }

    void add(std::function<void()> work, Urgency urgency) {
        {
            const std::lock_guard lock(guard_);
            waiting_.insert(urgency == Urgency::First ? waiting_.begin() : waiting_.end(), std::move(work));
        }
        more_.notify_one();
    }

private:
    void work(const std::stop_token& stop) {
        std::unique_lock lock(guard_);
        while (more_.wait(lock, stop, [this] { return !waiting_.empty(); })) {
            if (stop.stop_requested()) return;
            const auto next = std::move(waiting_.front());
            waiting_.pop_front();
            lock.unlock();
            next();
            lock.lock();
        }
    }

    std::mutex guard_;
    std::condition_variable_any more_;
    std::deque<std::function<void()>> waiting_;
    std::vector<std::jthread> threads_;  // end first
};

}  // namespace

void queue_aside(std::function<void()> work, Urgency urgency) { app().get<Workers>().add(std::move(work), urgency); }
