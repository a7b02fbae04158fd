#include "common/hub/window_questions.h"

#include <algorithm>
#include <utility>

#include "base/clock.h"
#include "common/hub/game_world.h"
#include "net/line_events.h"
#include "net/packet_mgr.h"

bool is_awaited(int question, std::optional<double> asked) {
    const JexPacketMgr& packets = get_packet_mgr();
    return asked && packets.is_under_way(question) && packets.awaits_answer(*asked, *asked);
}

WindowQuestions::Asked* WindowQuestions::find(const Packet& question) {
    const auto same = std::ranges::find_if(
        all_, [&](const Asked& one) { return one.question.id == question.id && one.question.body == question.body; });
    return same == all_.end() ? nullptr : &*same;
}

void WindowQuestions::add(const Packet& question) {
    Asked* known = find(question);
    Asked& one = known ? *known : all_.emplace_back(Asked{question});
    const std::vector<BaseView*> windows = windows_over_hall();
    one.beneath.assign(windows.begin(), windows.end());
    one.since = game_clock().steady();
}

void WindowQuestions::asked_now(const Packet& question) {
    Asked* one = find(question);
    if (!one) return;
    one->due = false;
    one->once_more.reset();
    one->anew = game_clock().steady();
}

void WindowQuestions::refused(int question) {
    for (Asked& one : all_) {
        if (one.question.id == question && !std::exchange(one.refused, true))
            one.once_more = game_clock().steady() + kLongestAnswer;
    }
}

/// A window asks while it opens, or opens with the answer; else the one on top has asked.
void WindowQuestions::find_window(Asked& one) {
    constexpr double kToOpen = 0.5;  // seconds
    if (!one.since || game_clock().steady() < *one.since + kToOpen) return;
    if (get_packet_mgr().is_under_way(one.question.id)) return;
    one.since.reset();
    const std::vector<BaseView*> windows = windows_over_hall();
    const auto opened = std::ranges::find_if(
        windows, [&](const Node* window) { return std::ranges::count(one.beneath, window, &Weak<>::get) == 0; });
    if (opened != windows.end()) {
        one.windows.push_back(*opened);
    } else if (!one.beneath.empty()) {
        one.windows.push_back(one.beneath.back());
    }
}

void WindowQuestions::forget_closed_windows() {
    std::ranges::for_each(all_, find_window);
    std::erase_if(all_, [](Asked& one) {
        std::erase_if(one.windows, [](const Weak<>& window) { return !window; });
        return !one.since && one.windows.empty() && !one.once_more;
    });
    for (Asked& one : all_) one.due |= one.once_more && game_clock().steady() >= *one.once_more;
}

void WindowQuestions::ask_anew() {
    const bool is_any_open = !windows_over_hall().empty();
    for (Asked& one : all_) one.due = is_any_open;
}

const Packet* WindowQuestions::next() const {
    const auto next = std::ranges::find_if(all_, &Asked::due);
    return next == all_.end() ? nullptr : &next->question;
}

std::ptrdiff_t WindowQuestions::count_unanswered() const {
    return std::ranges::count_if(all_, [](const Asked& one) { return is_awaited(one.question.id, one.anew); });
}
