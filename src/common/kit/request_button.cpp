#include "common/kit/request_button.h"

#include <algorithm>
#include <map>

#include "engine/button.h"
#include "engine/timer_list.h"
#include "net/line_events.h"
#include "player/events.h"

namespace {

struct SharedRequests {
    std::map<int, RequestButton> by_id;
};

/// Whether it waits for a line to go out on.
bool is_held_back(std::optional<int> request) {
    return std::ranges::any_of(get_packet_mgr().failed(),
                               [&](const Packet& held) { return !request || held.id == *request; });
}

}  // namespace

RequestButton::RequestButton(const std::vector<Button*>& buttons, std::optional<TouchLock> cover)
    : buttons_(buttons.begin(), buttons.end()), cover_(cover) {}

bool RequestButton::begin(std::optional<int> request) {
    if (waits()) return false;
    request_ = request;
    news_.push_back(events().on(EVN_ANSWERED, [this](const int& answered) {
        if (answered == request_) end();
    }));
    news_.push_back(events().on(EVN_LINE_LOST, [this] { give_up(); }));
    news_.push_back(events().on(EVN_RECONNECTED, [this] {
        const bool has_left = !request_ || get_packet_mgr().is_under_way(*request_);  // only now, or never
        return has_left ? be_patient() : give_up();
    }));
    be_patient();
    show_waiting(true);
    return true;
}

void RequestButton::resume(int request) {
    if (get_packet_mgr().is_under_way(request)) begin(request);
}

void RequestButton::end() {
    if (!waits()) return;
    news_.clear();
    patience_.end();
    show_waiting(false);
}

/// What changes something can't go out again any sooner. Questions can, and nobody is kept from everything for so long.
/// Where the answer to a change is lost, the server may have taken the price and ask another one now.
void RequestButton::be_patient() {
    constexpr double kShort = 5;  // seconds
    const bool changes = !cover_ && request_ && !get_packet_mgr().catalogue.is_question(*request_);
    const double patience = changes ? kLongestAnswer : kShort;
    const int timer = session().get<TimerList>().add(patience, [this, changes](double) {
        const bool is_lost = changes && !is_held_back(request_);
        give_up();
        if (is_lost) events().raise(EVN_GETS_EVN);
    });
    patience_ = when_ended([timer] {
        if (auto* timers = session().find<TimerList>()) timers->end(timer);
    });
}

void RequestButton::give_up() {
    if (is_held_back(request_)) return;
    reply_.end();
    end();
}

void RequestButton::show_waiting(bool waits) {
    for (const Weak<Button>& button : buttons_) {
        if (button) button->set_dimmed(waits);
    }
    if (cover_) {
        if (waits) {
            lock_global_touch(*cover_);
        } else {
            free_global_touch(*cover_);
        }
    }
}

bool begin_for_all(int request) {
    auto& shared = session().get<SharedRequests>().by_id;
    return shared.try_emplace(request, std::vector<Button*>{}).first->second.begin(request);
}
