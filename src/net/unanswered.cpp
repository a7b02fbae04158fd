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

/// What goes out behind a lost answer gets its own: the lost ones of its kind no longer wait. Questions do, to be asked
/// again.
void UnansweredRequests::add(Packet packet) {
    if (!catalogue_.is_question(packet.id))
        std::erase_if(asked_, [&](const Asked& one) { return one.packet.id == packet.id && is_late(one); });
    asked_.push_back({std::move(packet), game_clock().steady()});
}

void UnansweredRequests::answered(int request) {
    const auto waits = [&](const Asked& one) { return one.packet.id == request && !one.answered; };
    const auto first = std::ranges::find_if(asked_, waits);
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
    if (catalogue_.is_question(packet.id)) {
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
    return is_late(*latest) ? std::nullopt : std::optional(now - latest->when);
}

bool UnansweredRequests::waits_for(int request) const {
    return std::ranges::any_of(
        asked_, [&](const Asked& one) { return one.packet.id == request && !one.answered && !is_late(one); });
}

/// Questions are asked again when their answer is late; it will never come to anything else.
bool UnansweredRequests::is_lost(const Asked& one) const {
    return !one.answered && is_late(one) && !catalogue_.is_question(one.packet.id);
}

bool UnansweredRequests::waits_from(double since, double until) const {
    return std::ranges::any_of(asked_, [&](const Asked& one) {
        return !one.answered && one.when >= since && one.when <= until && !is_late(one);
    });
}

bool UnansweredRequests::has_lost(std::optional<int> request) const {
    return std::ranges::any_of(
        asked_, [&](const Asked& one) { return (!request || one.packet.id == *request) && is_lost(one); });
}

void UnansweredRequests::forget_lost(double before) {
    std::erase_if(asked_, [&](const Asked& one) { return one.when < before && is_lost(one); });
}

void UnansweredRequests::log_all() const {
    for (const Asked& one : asked_) {
        if (!one.answered) log_line("lostRecv", {{"MsgID", one.packet.id}});
    }
}

std::vector<Packet> UnansweredRequests::ask_late_ones_again() {
    constexpr int kMostTimes = 3;
    std::set<int> late;
    for (const Asked& one : asked_) {
        if (!one.answered && is_late(one) && catalogue_.is_question(one.packet.id)) late.insert(one.packet.id);
    }
    std::erase_if(asked_, [&](const Asked& one) { return late.contains(one.packet.id) && one.times >= kMostTimes; });
    std::vector<Packet> again;
    for (Asked& one : asked_) {
        if (!late.contains(one.packet.id)) continue;
        one.answered = false;
        ++one.times;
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
