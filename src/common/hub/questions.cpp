#include "common/hub/questions.h"

#include <algorithm>
#include <deque>
#include <set>

#include "app/timers.h"
#include "base/clock.h"
#include "base/format.h"
#include "base/random.h"
#include "common/hub/game_world.h"
#include "common/hub/looks.h"
#include "common/hub/new_day.h"
#include "common/hub/window_questions.h"
#include "net/last_change.h"
#include "net/line_events.h"
#include "net/news.h"

namespace {

constexpr double kMinute = 60;      // seconds over which a round of questions is spread
constexpr double kSoon = 10;        // the same after a break for what the hall is built from
constexpr double kDayIsThere = 15;  // by then a new day has begun also at a server that is behind
constexpr int kMostAtOnce = 4;      // questions of a round that wait for their answers,
constexpr int kMostLookedAt = 8;    // and with those that the player looks at

/// Its place in a round.
struct Turn {
    double since = 0;    // who looks at it asks from then on,
    double time = 0;     // everybody else at this moment, by the steady clock
    bool twice = false;  // and so does who has looked
};

struct Question : KnownQuestion {
    std::optional<Turn> turn = {};
    std::optional<double> asked = {};  // in a round, by the steady clock
    std::string feature = {};
    bool refused = false;  // once

    bool has_turn() const { return turn.has_value(); }
};

struct Questions {
    std::deque<Question> all;
    bool asking = false;    // what is kept known
    bool unbidden = false;  // that, or anything else that the player hasn't asked for
    std::set<int> unbidden_kinds;
};
Questions& questions() { return session().get<Questions>(); }

/// All clients notice a new day in the same second, and a server that is back.
double by_chance(double soonest, double latest) {
    constexpr int kParts = 1000;
    return soonest + (latest - soonest) * static_cast<double>(LCRandAB(0, kParts)) / kParts;
}

/// While a window stands open, nobody tells what others do there.
double next_look() { return game_clock().steady() + by_chance(4 * kMinute, 6 * kMinute); }

struct OfWindows {
    WindowQuestions all;
    double next = next_look();
};
OfWindows& of_windows() { return session().get<OfWindows>(); }

/// What ends every doubt, while not all of it is answered.
struct Renewal {
    std::optional<double> began;
    std::vector<const Question*> open;
};
Renewal& renewal() { return session().get<Renewal>(); }

double seconds_of(const AskWhen& when) { return when.at_start.value_or(when.in_hall.value_or(0)); }

void ask(const std::function<void()>& send) {
    questions().asking = true;
    ask_unbidden(send);
    questions().asking = false;
}

void ask(const KnownQuestion& question) {
    if (!question.when.only_if || question.when.only_if()) ask(question.send);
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

// For windows ---------------------------------------------------------------------------------------------------------

void remember_who_wants(int request, bool unbidden) {
    if (!unbidden) {
        questions().unbidden_kinds.erase(request);
    } else if (!get_packet_mgr().is_under_way(request)) {
        questions().unbidden_kinds.insert(request);
    }
}

/// What news from the server lead to, the player hasn't asked for either.
void remember(const Packet& asked) {
    remember_who_wants(asked.id, questions().unbidden || is_telling_news());
    if (questions().asking) return of_windows().all.asked_now(asked);
    const MessageType* type = get_packet_mgr().catalogue.find(asked.id);
    if (type && !type->goes_on) of_windows().all.add(asked);
}

void ask_for_windows() { of_windows().all.ask_anew(); }

void look_at_windows(double) {
    of_windows().all.forget_closed_windows();
    if (game_clock().steady() < of_windows().next) return;
    of_windows().next = next_look();
    ask_for_windows();
}

void send_for_window(const Packet& question) {
    JexPacketMgr& packets = get_packet_mgr();
    const MessageType* type = packets.catalogue.find(question.id);
    packets.SendPacketBy(NET_GAME, packets.get_msg_head_uid(), *type, question.body);
}

// Rounds --------------------------------------------------------------------------------------------------------------

void give_turn(Question& question, double in_seconds, bool twice) {
    const double now = game_clock().steady();
    double time = now + in_seconds;
    if (question.asked) time = std::max(time, *question.asked + kMinute);
    if (question.turn) time = std::min(time, question.turn->time);
    question.turn = {.since = now, .time = time, .twice = twice};
}

/// Who is refused asks once more, or it would stay unknown until the next login.
void hear_refusals(const AnyMessage& reply) {
    const auto result = reply.type->result;
    if (!result || result(reply.body.get()) == 0) return;
    const int request = request_of(reply.type->id);
    of_windows().all.refused(request);
    for (Question& question : questions().all) {
        if (question.type->id != request || std::exchange(question.refused, true)) continue;
        add_common_timer(by_chance(kLongestAnswer, 2 * kLongestAnswer), [&question] { ask(question); });
    }
}

void begin_day() {
    for (Question& question : questions().all) {
        if (question.when.on_new_day) give_turn(question, by_chance(kDayIsThere, kMinute), true);
    }
    ask_for_windows();
    add_common_timer(by_chance(kDayIsThere, kMinute), ask_for_windows);
}

bool is_unasked(const Question& question) { return question.turn && question.asked < question.turn->since; }
bool is_unanswered(const Question& question) { return is_awaited(question.type->id, question.asked); }
bool ends_doubt(const Question& question) { return std::ranges::count(renewal().open, &question) > 0; }

Question* next_due() {
    Question* next = nullptr;
    for (Question& question : questions().all) {
        if (!question.turn || question.turn->time > game_clock().steady()) continue;
        if (!next || question.turn->time < next->turn->time) next = &question;
    }
    return next;
}

void ask_in_turn(Question& question) {
    question.asked = game_clock().steady();
    if (!question.turn->twice || question.turn->time <= *question.asked) question.turn.reset();
    ask(question);
}

/// First what the player looks at, then what else ends a doubt, and the rest when its time comes.
bool ask_next(const std::set<std::string>& seen, bool is_calm) {
    const auto unasked = [](const auto& is_wanted) {
        const auto found = std::ranges::find_if(questions().all,
                                                [&](const Question& one) { return is_unasked(one) && is_wanted(one); });
        return found == questions().all.end() ? nullptr : &*found;
    };
    Question* next = unasked([&](const Question& one) { return seen.contains(one.feature); });
    if (const Packet* of_window = next ? nullptr : of_windows().all.next()) {
        ask([question = *of_window] { send_for_window(question); });
        return true;
    }
    if (!next) next = unasked(ends_doubt);
    if (!next && is_calm) next = next_due();
    if (next) ask_in_turn(*next);
    return next != nullptr;
}

void go_through_round(double) {
    const auto& all = questions().all;
    if (!get_packet_mgr().is_in()) return;
    if (std::ranges::none_of(all, &Question::has_turn) && !of_windows().all.next()) return;
    const std::set<std::string> seen = seen_features();
    auto waiting = std::ranges::count_if(all, is_unanswered) + of_windows().all.count_unanswered();
    while (waiting < kMostLookedAt && ask_next(seen, waiting < kMostAtOnce)) ++waiting;
}

void look_whether_certain(double) {
    JexPacketMgr& packets = get_packet_mgr();
    Renewal& all = renewal();
    if (!all.began || !packets.is_in() || !packets.failed().empty()) return;
    std::erase_if(all.open,
                  [](const Question* question) { return !is_unasked(*question) && !is_unanswered(*question); });
    const WindowQuestions& windows = of_windows().all;
    if (all.open.empty() && !windows.next() && windows.count_unanswered() == 0)
        packets.end_doubts(*std::exchange(all.began, {}));
}

void begin_renewal(bool all) {
    const std::set<std::string> needed = doubted_features();
    renewal().began = game_clock().steady();
    renewal().open.clear();
    ask_for_windows();
    for (Question& question : questions().all) {
        const bool is_needed = needed.contains(question.feature);
        if (is_needed) renewal().open.push_back(&question);
        if (is_needed || all) give_turn(question, by_chance(0, question.when.at_start ? kSoon : kMinute), false);
    }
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
    const std::string feature = feature_of(question.file);
    Question& kept = questions().all.emplace_back(Question{{std::move(question)}, {}, {}, feature});
    if (!kept.when.also_on) return;
    kept.also = events().on(*kept.when.also_on, [&kept] {
        if (!kept.turn) return ask_by_seconds(kept);
        kept.turn->time = std::min(kept.turn->time, game_clock().steady() + seconds_of(kept.when));
    });
}

void ask_unbidden(const std::function<void()>& ask) {
    const bool before = std::exchange(questions().unbidden, true);
    ask();
    questions().unbidden = before;
}

bool is_unbidden(int question) { return questions().unbidden_kinds.contains(question); }

void ask_at_start() {
    if (is_msg_debug()) log_line("Questions", {}, "\n" + list_questions());
    ask_all([](const AskWhen& when) { return when.at_start.has_value(); });
}

void ask_after_break() { begin_renewal(true); }
void ask_in_doubt() { begin_renewal(false); }

std::string list_questions() {
    std::string list;
    for (const KnownQuestion& question : questions().all) list += describe(question) + "\n";
    return list;
}

void add_questions() {
    on_game_world([](BaseNode& world) {
        world.listen(EVN_WORLD_READY, [] { ask_all([](const AskWhen& when) { return when.in_hall.has_value(); }); });
        world.listen(EVN_NEW_DAY, begin_day);
        world.every(0, go_through_round);
        world.every(0.1, look_whether_certain);
        world.every(0.1, look_at_windows);
        world.hold(events().on(EVN_ASKED, remember));
        world.hold(events().on(EVN_GUIDE_WAIT, hear_refusals));
        world.hold(events().on(EVN_CHANGE, [](const int& request) {
            remember_who_wants(request, questions().unbidden);
            remember_change(request);
        }));
    });
}
