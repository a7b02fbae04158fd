#pragma once

#include <concepts>
#include <functional>
#include <optional>
#include <source_location>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/event.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"

/// When a question goes out, but for after a break: then all do. The seconds spread it, so that neither the server nor
/// a frame gets all at once.
struct AskWhen {
    std::optional<double> at_start = {};  // seconds after the player has entered: what the hall is built from
    std::optional<double> in_hall = {};   // seconds after the hall stands
    bool on_new_day = false;              // in the day's first minute; who looks at it asks at once, too
    const EventKey<>* also_on = nullptr;  // an occasion of the feature's own, by the same seconds
    std::function<bool()> only_if = {};
};

/// For what the start doesn't ask for, but what stays fresh as soon as the player has it.
AskWhen once_known(std::function<bool()> is_known);

/// What the client knows of the player though nobody has opened a window. Each feature says what it asks the server,
/// and when; no feature listens to the start, a new day or the line only to ask.
///
///     keep_known(JexRedDataReq{}, {.at_start = 0.30});
///
/// Where the message has an `mUid`, it becomes the player's own. The folder in which this is said is the question's
/// feature: while the player looks at that one's layouts, it goes out before others (looks.h).
template <Message M>
void keep_known(const M& question, AskWhen when, std::source_location who = std::source_location::current());

/// The same for one that is known only when its time comes, or for a vector of them:
///
///     keep_known(known_gift_pages, {.on_new_day = true});
template <std::invocable Make>
void keep_known(Make make, AskWhen when, std::source_location who = std::source_location::current());

void ask_at_start();  // the player is in the game
/// A change is in doubt. What open windows have asked for goes out, and what tells of such a change (looks.h). When
/// that is answered, or late, nothing is in doubt any more.
void ask_in_doubt();
/// He is back in the game. The same, then what else he looks at, and the rest by chance within a minute
/// (net/README.md).
void ask_after_break();

/// Who asks what when: a line for each question. Where messages are traced, the log begins with it.
std::string list_questions();

/// What is asked meanwhile, the player hasn't asked for: a refusal of it is no news to him.
void ask_unbidden(const std::function<void()>& ask);
/// Whether the latest question of this kind was such a one.
bool is_unbidden(int question);

void add_questions();

// How it is kept ------------------------------------------------------------------------------------------------------

struct KnownQuestion {
    const MessageType* type = nullptr;
    std::string_view file;  // where it was said
    AskWhen when;
    std::function<void()> send;
    Subscription also = {};
};
void keep_known(KnownQuestion question);

template <Message M>
void send_as_player(M question) {
    if constexpr (requires { question.mUid; }) question.mUid = get_role_id();
    JexSendMsgToS(question);
}

template <Message M>
void send_as_player(const std::vector<M>& questions) {
    for (const M& question : questions) send_as_player(question);
}

template <Message M>
const MessageType& type_of(const M&) {
    return message_type<M>();
}
template <Message M>
const MessageType& type_of(const std::vector<M>&) {
    return message_type<M>();
}

template <Message M>
void keep_known(const M& question, AskWhen when, std::source_location who) {
    keep_known({&type_of(question), who.file_name(), std::move(when), [question] { send_as_player(question); }});
}

template <std::invocable Make>
void keep_known(Make make, AskWhen when, std::source_location who) {
    const MessageType& type = type_of(std::invoke_result_t<Make>());
    keep_known({&type, who.file_name(), std::move(when), [make] { send_as_player(make()); }});
}
