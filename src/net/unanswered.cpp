#include "net/unanswered.h"

#include <algorithm>
#include <set>
#include <utility>

#include "base/clock.h"
#include "base/log.h"
#include "base/owner.h"
#include "net/heartbeat.h"
#include "net/last_change.h"
#include "net/line_events.h"

/// This one gets an answer of its own, so those of its kind whose answers are lost no longer wait for theirs. What can
/// be repeated still does, unless this one says the same.
void UnansweredRequests::add(Packet packet) {
    const bool repeats = can_repeat(packet);
    const auto is_past = [&](const Asked& one) {
        if (one.packet.id != packet.id) return false;
        return one.repeats ? one.times > 1 && one.packet.body == packet.body : is_late(one);
    };
    if (!is_question(packet)) std::erase_if(asked_, is_past);
    asked_.push_back({std::move(packet), game_clock().steady(), repeats});
}

/// Where one of a kind only asks, any answer tells what has become of a change.
void UnansweredRequests::answered(int request) {
    const auto waits = [&](const Asked& one) { return one.packet.id == request && !one.answered; };
    auto first = std::ranges::find_if(asked_, [&](const Asked& one) { return waits(one) && !is_question(one.packet); });
    if (first == asked_.end()) first = std::ranges::find_if(asked_, waits);
    if (first == asked_.end()) return;
    first->answered = true;
    if (std::ranges::none_of(asked_, waits))
        std::erase_if(asked_, [&](const Asked& one) { return one.packet.id == request; });
}

std::vector<Packet> UnansweredRequests::take_all() {
    std::vector<Packet> packets;
    for (Asked& one : std::exchange(asked_, {})) packets.push_back(std::move(one.packet));
    return packets;
}

/// Only the latest of its kind counts: a team that is changed, and changed back, has to go out three times. Of a choice
/// there is one at a time, also when the player has closed its window and makes another. A question may be asked again,
/// since its answer may be another one by now; but not in the same moment, unless something was changed in it.
std::optional<double> UnansweredRequests::waits_like(const Packet& packet) const {
    const double now = game_clock().steady();
    if (is_question(packet)) {
        const bool asked_now =
            session().get<LastChange>().at < now && std::ranges::any_of(asked_, [&](const Asked& one) {
                return one.when == now && one.packet.id == packet.id && one.packet.body == packet.body;
            });
        return asked_now ? std::optional(0.0) : std::nullopt;
    }
    const auto same_kind = [&](const Asked& one) { return one.packet.id == packet.id; };
    const auto latest = std::find_if(asked_.rbegin(), asked_.rend(), same_kind);
    if (latest == asked_.rend()) return {};
    const MessageType* type = catalogue_.find(packet.id);
    if (latest->packet.body != packet.body && !(type && type->alone)) return {};
    const bool was_lost = latest->times > 1 || is_late(*latest);
    return was_lost ? std::nullopt : std::optional(now - latest->when);
}

bool UnansweredRequests::waits_for(int request) const {
    return std::ranges::any_of(asked_, [&](const Asked& one) {
        const bool insists = one.repeats && !is_question(one.packet);
        return one.packet.id == request && !one.answered && (insists || !is_late(one));
    });
}

bool UnansweredRequests::waits_for_change(int request) const {
    return std::ranges::any_of(asked_, [&](const Asked& one) {
        return one.packet.id == request && !one.answered && !is_late(one) && !is_question(one.packet);
    });
}

/// What can be repeated goes out again when its answer is late; it will never come to anything else.
bool UnansweredRequests::is_lost(const Asked& one) const { return !one.answered && !one.repeats && is_late(one); }

bool UnansweredRequests::waits_from(double since, double until) const {
    return std::ranges::any_of(asked_, [&](const Asked& one) {
        return !one.answered && one.when >= since && one.when <= until && !is_late(one);
    });
}

bool UnansweredRequests::has_lost(int request) const {
    return std::ranges::any_of(asked_, [&](const Asked& one) { return one.packet.id == request && is_lost(one); });
}

void UnansweredRequests::forget_lost(double before) {
    std::erase_if(asked_, [&](const Asked& one) { return one.when < before && is_lost(one); });
}

void UnansweredRequests::log_all() const {
    for (const Asked& one : asked_) {
        if (!one.answered) log_line("lostRecv", {{"MsgID", one.packet.id}});
    }
}

bool UnansweredRequests::can_repeat(const Packet& packet) const {
    const MessageType* type = catalogue_.find(packet.id);
    return is_question(packet) || (type && type->repeats);
}

/// All of a kind that wait, in their order: the last word on something must stay the last.
std::vector<Packet> UnansweredRequests::take_late_ones() {
    constexpr int kGivenUp = 4;  // the third time was the last
    std::set<int> late;
    for (const Asked& one : asked_) {
        if (!one.answered && one.repeats && is_late(one)) late.insert(one.packet.id);
    }
    const auto is_meant = [&](const Asked& one) { return one.repeats && late.contains(one.packet.id); };
    std::erase_if(asked_,
                  [&](const Asked& one) { return is_meant(one) && one.times >= kGivenUp && is_question(one.packet); });
    std::vector<Packet> again;
    for (Asked& one : asked_) {
        if (!is_meant(one)) continue;
        one.answered = false;
        if (is_late(one)) one.times *= 2;
        again.push_back(one.packet);
    }
    return again;
}

/// As long as the server hasn't come to a beat that left later, it is slow, and may still come to this one.
bool UnansweredRequests::is_late(const Asked& one) const {
    constexpr double kLongestOfSlow = 3 * kLongestAnswer;
    const double waited = game_clock().steady() - one.when;
    return waited >= kLongestAnswer * one.times && (ping_figures().answered > one.when || waited >= kLongestOfSlow);
}
