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

constexpr double kMinute = 60;     // seconds over which a new day's questions are spread
constexpr double kWhoLooks = 0.4;  // the same for who has a window open

struct Turn {
    double time = 0;  // seconds after the occasion
    const KnownQuestion* question = nullptr;
};

struct Questions {
    std::deque<KnownQuestion> all;
    std::vector<Turn> today;  // those of the new day whose turn hasn't come
    double passed = 0;        // of its minute
};
Questions& questions() { return session().get<Questions>(); }

/// What happens after a break.
struct Renewal {
    struct Asked {
        Packet packet;
        double when;
    };
    std::vector<Asked> by_windows;
    std::optional<std::pair<double, double>> asks;  // from then until then, while not all is answered
};
Renewal& renewal() { return session().get<Renewal>(); }

double seconds_of(const AskWhen& when) { return when.at_start.value_or(when.in_hall.value_or(0)); }

void ask(const KnownQuestion& question) {
    if (!question.when.only_if || question.when.only_if()) question.send();
}

void ask_by_seconds(const KnownQuestion& question) {
    const double seconds = seconds_of(question.when);
    if (seconds > 0) {
        add_common_timer(seconds, [&question] { ask(question); });
    } else {
        ask(question);
    }
}

/// Gives the seconds until the last one goes out.
double ask_all(bool (*is_wanted)(const AskWhen&)) {
    std::vector<const KnownQuestion*> wanted;
    for (const KnownQuestion& question : questions().all) {
        if (is_wanted(question.when)) wanted.push_back(&question);
    }
    std::ranges::stable_sort(wanted, {}, [](const auto* question) { return seconds_of(question->when); });
    for (const KnownQuestion* question : wanted) ask_by_seconds(*question);
    return wanted.empty() ? 0 : seconds_of(wanted.back()->when);
}

/// A window asks when it opens, or opens with the answer. What was asked for long before any of those that are open is
/// no longer looked at.
void remember(const Packet& asked) {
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
    auto& asks = renewal().asks;
    if (!asks || game_clock().steady() <= asks->second || !get_packet_mgr().has_answered(asks->first)) return;
    get_packet_mgr().end_doubts(std::exchange(asks, {})->first);
}

bool waits_for_its_turn(const KnownQuestion& question) {
    return std::ranges::count(questions().today, &question, &Turn::question) > 0;
}

/// All clients notice the day in the same second. Each begins its round at another place of the minute, so the server
/// gets every kind of question evenly.
void begin_day() {
    auto& [all, today, passed] = questions();
    today.clear();
    passed = 0;
    for (const KnownQuestion& question : all) {
        if (question.when.on_new_day) today.push_back({.question = &question});
    }
    double time = std::fmod(static_cast<double>(get_role_id()), kMinute);
    for (Turn& turn : today) {
        turn.time = time;
        time = std::fmod(time + kMinute / static_cast<double>(today.size()), kMinute);
    }
    std::ranges::sort(today, {}, &Turn::time);
}

void go_through_day(double dt) {
    auto& [all, today, passed] = questions();
    if (today.empty()) return;
    passed += windows_over_hall().empty() ? dt : dt * kMinute / kWhoLooks;
    const auto later = std::ranges::upper_bound(today, passed, {}, &Turn::time);
    const std::vector<Turn> due(today.begin(), later);
    today.erase(today.begin(), later);
    for (const Turn& turn : due) ask(*turn.question);
}

std::string describe(const KnownQuestion& question) {
    const AskWhen& when = question.when;
    std::string text = format_text("%d %s:", {question.type->id, question.type->name});
    if (when.at_start) text += format_text(" start+%.2f", {*when.at_start});
    if (when.in_hall) text += format_text(" hall+%.2f", {*when.in_hall});
    if (!when.after_break) text += " not after a break";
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
    const double now = game_clock().steady();
    ask_for_windows();
    const double seconds = ask_all([](const AskWhen& when) { return when.after_break; });
    renewal().asks = {now, now + seconds};
}

std::string list_questions() {
    std::string list;
    for (const KnownQuestion& question : questions().all) list += describe(question) + "\n";
    return list;
}

void add_questions() {
    on_game_world([](BaseNode& world) {
        world.listen(EVN_WORLD_READY, [] { ask_all([](const AskWhen& when) { return when.in_hall.has_value(); }); });
        world.listen(EVN_NEW_DAY, begin_day);
        world.every(0, go_through_day);
        world.every(0.1, [](double) { look_whether_certain(); });
        world.hold(events().on(EVN_ASKED, remember));
    });
}
