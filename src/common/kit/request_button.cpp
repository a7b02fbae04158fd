#include "common/kit/request_button.h"

#include <algorithm>
#include <map>
#include <utility>

#include "base/clock.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/timer_list.h"
#include "net/line_events.h"
#include "player/events.h"

namespace {

struct SharedRequest {
    RequestButton button{std::vector<Button*>{}};
    double begun = 0;  // by the steady clock
};

struct SharedRequests {
    std::map<int, SharedRequest> by_id;
};

/// On a line that is down, the player's data are asked for as soon as it is mended.
void ask_anew() { events().raise(get_packet_mgr().is_in() ? EVN_GETS_EVN : EVN_HEART_EVN); }

/// Whether it waits for a line to go out on.
bool is_held_back(std::optional<int> request) {
    return std::ranges::any_of(get_packet_mgr().failed(),
                               [&](const Packet& held) { return !request || held.id == *request; });
}

Subscription hold_timer(int timer) {
    return when_ended([timer] {
        if (auto* timers = session().find<TimerList>()) timers->end(timer);
    });
}

Subscription later(double seconds, std::function<void()> call) {
    return hold_timer(session().get<TimerList>().add(seconds, [call = std::move(call)](double) { call(); }));
}

Subscription again_and_again(std::function<void()> call) {
    constexpr double kMoment = 0.1;  // seconds
    return hold_timer(session().get<TimerList>().add_every(kMoment, [call = std::move(call)](double) { call(); }));
}

}  // namespace

RequestButton::RequestButton(const std::vector<Button*>& buttons, std::optional<TouchLock> cover)
    : buttons_(buttons.begin(), buttons.end()), cover_(cover) {}

/// His window is closed, but the answer to his change can still get lost.
RequestButton::~RequestButton() {
    const bool goes_on = session().find<SharedRequests>() && waits() && changes() && !is_in_doubt();
    end();
    if (goes_on) session().get<SharedRequests>().by_id[*request_].button.begin(request_);
}

bool RequestButton::begin(std::optional<int> request) {
    if (waits()) return false;
    session().get<SharedRequests>();  // one of them takes over when these buttons go
    request_ = request;
    news_.push_back(events().on(EVN_ANSWERED, [this](const int& answered) {
        if (answered == request_) end();
    }));
    news_.push_back(events().on(EVN_LINE_LOST, [this] {
        give_up();
        if (waits()) events().raise(EVN_HEART_EVN);  // and gets the line mended at once
    }));
    news_.push_back(events().on(EVN_RECONNECTED, [this] {
        const bool has_left = !request_ || get_packet_mgr().is_under_way(*request_);  // only now, or never
        return has_left ? be_patient() : give_up();
    }));
    news_.push_back(events().on(EVN_CERTAIN, [this] {
        if (request_ && !get_packet_mgr().is_under_way(*request_)) end();
    }));
    dim(true);
    if (is_in_doubt()) return ask_anew(), false;
    cover(true);
    be_patient();
    return true;
}

void RequestButton::resume(int request) {
    if (get_packet_mgr().is_under_way(request)) begin(request);
}

void RequestButton::end() {
    if (!waits()) return;
    news_.clear();
    patience_.end();
    cover(false);
    dim(false);
}

bool RequestButton::changes() const { return request_ && !get_packet_mgr().catalogue.is_question(*request_); }
bool RequestButton::is_in_doubt() const { return request_ && get_packet_mgr().is_in_doubt(*request_); }

/// Questions can go out again soon, and nobody is kept from everything for long. What changes something has to wait
/// until it counts as lost.
void RequestButton::be_patient() {
    constexpr double kShort = 5;  // seconds
    patience_ = later(kShort, [this] {
        cover(false);
        if (cover_) reply_.end();  // he has gone on
        if (!changes()) return give_up();
        patience_ = again_and_again([this] {
            if (get_packet_mgr().is_under_way(*request_)) return;
            const Subscription done = std::move(patience_);
            give_up();
            if (is_in_doubt()) ask_anew();
        });
    });
}

void RequestButton::give_up() {
    if (is_held_back(request_)) return;
    reply_.end();
    cover(false);
    if (!is_in_doubt()) end();
}

void RequestButton::dim(bool off) {
    for (const Weak<Button>& button : buttons_) {
        if (button) button->set_dimmed(off);
    }
}

void RequestButton::cover(bool on) {
    if (!cover_ || std::exchange(covers_, on) == on) return;
    on ? lock_global_touch(*cover_) : free_global_touch(*cover_);
}

bool begin_for_all(int request) {
    constexpr double kDoubleTap = 0.5;  // that one needs no word
    auto& [button, begun] = session().get<SharedRequests>().by_id[request];
    const JexPacketMgr& packets = get_packet_mgr();
    const double now = game_clock().steady();
    if (!packets.is_under_way(request) && button.begin(request)) return begun = now, true;
    if (packets.is_in_doubt(request) || now > begun + kDoubleTap) show_pop_tips("上一次操作还在处理，请稍候");
    return false;
}
