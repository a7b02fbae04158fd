#include "player/after_replies.h"

#include <vector>

#include "base/clock.h"
#include "base/owner.h"
#include "engine/schedule.h"

namespace {

constexpr double kWait = 0.5;

class Waiting {
public:
    Waiting() : schedule_(RegistSchedule([this](double) { tick(); })) {}
    ~Waiting() { UnRegistScheduleOf(schedule_); }

    void add(std::function<void()> callback) {
        waiting_.push_back({game_clock().steady() + kWait, std::move(callback)});
    }

private:
    void tick() {
        while (!waiting_.empty() && waiting_.front().when <= game_clock().steady()) {
            const auto callback = std::move(waiting_.front().callback);
            waiting_.erase(waiting_.begin());
            callback();
        }
    }

    struct Entry {
        double when;
        std::function<void()> callback;
    };
    std::vector<Entry> waiting_;
    int schedule_;
};

}  // namespace

void after_replies(std::function<void()> callback) { session().get<Waiting>().add(std::move(callback)); }
