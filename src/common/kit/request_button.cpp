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

struct Renewals {
    double pause = 0, next = 0;  // by the steady clock
};

/// Has the player's data asked for. Where a service has failed, all clients do: each more and more rarely.
void ask_anew() {
    constexpr double kFirstPause = 10, kLongestPause = 60;
    auto& [pause, next] = session().get<Renewals>();
    const double now = game_clock().steady();
    if (now < next || !get_packet_mgr().is_in()) return;
    pause = now > next + pause ? kFirstPause : std::min(2 * pause, kLongestPause);
    next = now + pause;
    events().raise(EVN_GETS_EVN);
}

void say_that_it_waits() { show_pop_tips("上一次操作还在处理，请稍候"); }

/// Whether it waits for a line to go out on.
bool is_held_back(std::optional<int> request) {
    const JexPacketMgr& packets = get_packet_mgr();
    return request ? packets.is_held_back(*request) : !packets.failed().empty();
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
    const bool goes_on =
        session().find<SharedRequests>() && request_ && waits() && get_packet_mgr().is_changing(*request_);
    end();
    if (goes_on) session().get<SharedRequests>().by_id[*request_].button.begin(request_);
}

bool RequestButton::begin(std::optional<int> request) {
    if (waits()) {
        if (is_in_doubt()) say_that_it_waits();
        return false;
    }
    session().get<SharedRequests>();  // one of them takes over when these buttons go
    request_ = request;
    says_why_ = true;
    news_.push_back(events().on(EVN_ANSWERED, [this](const int& answered) {
        if (answered == request_) end();
    }));
    news_.push_back(events().on(EVN_LINE_LOST, [this] {
        if (!is_held_back(request_)) lose_patience();
        if (waits()) events().raise(EVN_HEART_EVN);  // and gets the line mended at once
    }));
    news_.push_back(events().on(EVN_RECONNECTED, [this] {
        if (!request_ || get_packet_mgr().is_under_way(*request_)) return be_patient();  // it has left only now
        reply_.end();
        if (!is_in_doubt()) end();
    }));
    dim(true);
    if (is_in_doubt()) {
        lose_patience();
        if (!get_packet_mgr().is_in()) events().raise(EVN_HEART_EVN);
        return false;
    }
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

bool RequestButton::is_in_doubt() const { return request_ && get_packet_mgr().is_in_doubt(*request_); }

/// Questions can go out again soon, and nobody is kept from everything for long.
void RequestButton::be_patient() {
    constexpr double kShort = 5;  // seconds
    patience_ = later(kShort, [this] { lose_patience(); });
}

/// From now on he waits only for what would cost him something: a change that is under way or in doubt.
void RequestButton::lose_patience() {
    if (covers_ && buttons_.empty()) show_pop_tips("网络繁忙，请稍后再试");  // a window was to open
    cover(false);
    if (cover_) reply_.end();  // he has gone on
    patience_ = again_and_again([this] { end_if_certain(); });
    end_if_certain();
}

void RequestButton::end_if_certain() {
    if (is_held_back(request_) || (request_ && get_packet_mgr().is_changing(*request_))) return;
    reply_.end();
    if (!is_in_doubt()) return end();
    if (get_packet_mgr().is_in() && std::exchange(says_why_, false)) say_that_it_waits();
    ask_anew();
}

/// Who presses one just when the answer comes has tapped twice, and hasn't seen what a second request would cost.
void RequestButton::dim(bool off) {
    for (const Weak<Button>& button : buttons_) {
        if (!button) continue;
        button->set_dimmed(off);
        if (!off) button->void_press();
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
    if (packets.is_in_doubt(request) || now > begun + kDoubleTap) say_that_it_waits();
    return false;
}
