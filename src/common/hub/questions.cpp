#include "common/hub/questions.h"

#include <algorithm>
#include <cmath>
#include <deque>

#include "app/timers.h"
#include "base/clock.h"
#include "base/format.h"
#include "common/hub/game_world.h"
#include "common/hub/new_day.h"
#include "net/line_events.h"

namespace {

constexpr double kMinute = 60;     // seconds over which a round of questions is spread
constexpr double kHall = 2;        // the same after a break for what the hall shows, and prices are paid from
constexpr double kWhoLooks = 0.4;  // the same for who has a window open, or a change in doubt

struct Turn {
    double time = 0;  // seconds after the round's begin
    const KnownQuestion* question = nullptr;
};

struct Questions {
    std::deque<KnownQuestion> all;
    std::vector<Turn> round;  // those whose turn hasn't come
    double passed = 0;        // of its minute
    bool asking = false;
};
Questions& questions() { return session().get<Questions>(); }

/// What happens after a break.
struct Renewal {
    struct Asked {
        Packet packet;
        double when;
    };
    std::vector<Asked> by_windows;
    std::optional<double> began;  // while not all is answered
    double last_asked = 0;
};
Renewal& renewal() { return session().get<Renewal>(); }

double seconds_of(const AskWhen& when) { return when.at_start.value_or(when.in_hall.value_or(0)); }

void ask(const KnownQuestion& question) {
    if (question.when.only_if && !question.when.only_if()) return;
    questions().asking = true;
    question.send();
    questions().asking = false;
}

void ask_by_seconds(const KnownQuestion& question) {
    const double seconds = seconds_of(question.when);
    if (seconds > 0) {
        add_common_timer(seconds, [&question] { ask(question); });
    } else {
        ask(question);
    }
}

void ask_all(bool (*is_wanted)(const AskWhen&)) {
    std::vector<const KnownQuestion*> wanted;
    for (const KnownQuestion& question : questions().all) {
        if (is_wanted(question.when)) wanted.push_back(&question);
    }
    std::ranges::stable_sort(wanted, {}, [](const auto* question) { return seconds_of(question->when); });
    for (const KnownQuestion* question : wanted) ask_by_seconds(*question);
}

/// A window asks when it opens, or opens with the answer. What was asked for long before any of those that are open is
/// no longer looked at.
void remember(const Packet& asked) {
    if (questions().asking) return;
    auto& all = renewal().by_windows;
    const double now = game_clock().steady();
    const bool begins = windows_over_hall().empty();
    std::erase_if(all, [&](const Renewal::Asked& one) {
        const bool same = one.packet.id == asked.id && one.packet.body == asked.body;
        return same || (begins && one.when < now - kLongestAnswer);
    });
    const MessageType* type = get_packet_mgr().catalogue.find(asked.id);
    if (type && !type->goes_on) all.push_back({asked, now});
}

void ask_for_windows() {
    if (windows_over_hall().empty()) return;
    JexPacketMgr& packets = get_packet_mgr();
    for (auto& [asked, when] : std::exchange(renewal().by_windows, {}))
        packets.SendPacketBy(NET_GAME, packets.get_msg_head_uid(), *packets.catalogue.find(asked.id), asked.body);
}

void look_whether_certain() {
    auto& [by_windows, began, last_asked] = renewal();
    if (!began || !questions().round.empty() || !get_packet_mgr().has_answered(*began, last_asked)) return;
    get_packet_mgr().end_doubts(*std::exchange(began, {}));
}

bool waits_for_its_turn(const KnownQuestion& question) {
    return std::ranges::count(questions().round, &question, &Turn::question) > 0;
}

/// All clients notice a new day in the same second, and a server that is back. Each begins its round at another place
/// of the minute, so the server gets every kind of question evenly.
void begin_round(bool after_break) {
    std::vector<Turn> turns;
    for (const KnownQuestion& question : questions().all) {
        if (after_break || question.when.on_new_day || waits_for_its_turn(question))
            turns.push_back({.question = &question});
    }
    double time = std::fmod(static_cast<double>(get_role_id()), kMinute);
    for (Turn& turn : turns) {
        turn.time = after_break && turn.question->when.at_start ? time * kHall / kMinute : time;
        time = std::fmod(time + kMinute / static_cast<double>(turns.size()), kMinute);
    }
    std::ranges::sort(turns, {}, &Turn::time);
    questions().round = std::move(turns);
    questions().passed = 0;
}

void go_through_round(double dt) {
    auto& [all, round, passed, asking] = questions();
    if (round.empty() || !get_packet_mgr().is_in()) return;
    const bool hurries = !windows_over_hall().empty() || get_packet_mgr().has_doubts();
    passed += hurries ? dt * kMinute / kWhoLooks : dt;
    const auto later = std::ranges::upper_bound(round, passed, {}, &Turn::time);
    const std::vector<Turn> due(round.begin(), later);
    round.erase(round.begin(), later);
    for (const Turn& turn : due) ask(*turn.question);
    renewal().last_asked = game_clock().steady();
}

std::string describe(const KnownQuestion& question) {
    const AskWhen& when = question.when;
    std::string text = format_text("%d %s:", {question.type->id, question.type->name});
    if (when.at_start) text += format_text(" start+%.2f", {*when.at_start});
    if (when.in_hall) text += format_text(" hall+%.2f", {*when.in_hall});
    if (when.on_new_day) text += " day";
    if (when.also_on) text += format_text(" %s", {when.also_on->name});
    if (when.only_if) text += " (sometimes)";
    return text + ", " + std::string(question.file.substr(question.file.rfind("src/") + 4));
}

}  // namespace

AskWhen once_known(std::function<bool()> is_known) { return {.on_new_day = true, .only_if = std::move(is_known)}; }

void keep_known(KnownQuestion question) {
    KnownQuestion& kept = questions().all.emplace_back(std::move(question));
    if (!kept.when.also_on) return;
    kept.also = events().on(*kept.when.also_on, [&kept] {
        if (!waits_for_its_turn(kept)) ask_by_seconds(kept);
    });
}

void ask_at_start() {
    if (is_msg_debug()) log_line("Questions", {}, "\n" + list_questions());
    ask_all([](const AskWhen& when) { return when.at_start.has_value(); });
}

void ask_after_break() {
    renewal().began = game_clock().steady();
    ask_for_windows();
    begin_round(true);
}

std::string list_questions() {
    std::string list;
    for (const KnownQuestion& question : questions().all) list += describe(question) + "\n";
    return list;
}

void add_questions() {
    on_game_world([](BaseNode& world) {
        world.listen(EVN_WORLD_READY, [] { ask_all([](const AskWhen& when) { return when.in_hall.has_value(); }); });
        world.listen(EVN_NEW_DAY, [] { begin_round(false); });
        world.every(0, go_through_round);
        world.every(0.1, [](double) { look_whether_certain(); });
        world.hold(events().on(EVN_ASKED, remember));
    });
}
