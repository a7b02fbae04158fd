#pragma once

#include <concepts>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <string_view>

#include "net/stream.h"

/// A message is a plain struct that says its id and name and streams its fields:
///
///     struct JxGetBagMsg {
///         static constexpr int kId = 401;
///         static constexpr auto kName = "GetBagMsg";
///         int64_t mUid = 0;
///         void stream(Stream& s) { s(mUid); }
///     };
///
/// Optional: `static constexpr bool kWatched = false` for a request that needs no reply, `static constexpr bool kResent
/// = false` for one that means nothing on another connection, `static constexpr bool kAlone = true` for a choice: while
/// one is unanswered, no other of its kind goes out, whatever it says. `static constexpr bool kGoesOn = true` for a
/// question that begins where the answer before has ended. `static constexpr bool kRepeats = true` for a change that
/// says how something is to be, not what to do with it: it goes out again until it is answered. `static constexpr bool
/// kToast = false` for a reply that shows no text for its result code `mRet`. Which requests are questions,
/// `MessageCatalogue::add_questions` says, or `bool asks() const` where the same kind also changes something.
template <class M>
concept Message = std::default_initializable<M> && requires(M message, Stream& stream) {
    { M::kId } -> std::convertible_to<int>;
    { M::kName } -> std::convertible_to<std::string_view>;
    message.stream(stream);
};

/// A reply's id is its request's id + 1: by that, buttons and questions know their answers. Requests are odd.
constexpr int reply_to(int request) { return request + 1; }
constexpr int request_of(int reply) { return reply - 1; }

/// What the connections know of a message when they hold only its id.
struct MessageType {
    int id = 0;
    std::string_view name;
    bool watched = true, resent = true;
    bool toast = false, alone = false, goes_on = false, repeats = false;
    void* (*create)() = nullptr;
    void (*destroy)(void* message) = nullptr;
    void (*stream)(void* message, Stream& stream) = nullptr;
    int32_t (*result)(const void* message) = nullptr;  // the code in `mRet` or `mCodes`; none where it has neither
    void (*finish)(void* message) = nullptr;           // marks the last page; none where a message has no pages
    bool (*whole)(const void* message) = nullptr;      // whether this is the last page; none where it has no pages
    bool (*asks)(const void* message) = nullptr;       // whether this one is a question; none where its kind says it
    std::string (*detail)(const void* message) = nullptr;  // `mRetPara`, which some texts of results show

    std::shared_ptr<void> make() const { return {create(), destroy}; }
};

/// A message that has been read, with what it is.
struct AnyMessage {
    const MessageType* type = nullptr;
    std::shared_ptr<const void> body;

    /// The message as its own struct, or none where it is another.
    template <Message M>
    const M* as() const {
        return type && type->id == M::kId ? static_cast<const M*>(body.get()) : nullptr;
    }
};

template <Message M>
std::string encode(const M& message) {
    std::string body;
    Stream stream = Stream::writer(body);
    const_cast<M&>(message).stream(stream);  // a writer only looks
    return body;
}

/// False where the body is no such message; the message is then half read and must be dropped.
template <Message M>
bool decode(std::string_view body, M& message) {
    Stream stream = Stream::reader(body);
    message.stream(stream);
    return !stream.failed();
}

template <Message M>
const MessageType& message_type() {
    static constexpr MessageType type = [] {
        MessageType made{.id = M::kId, .name = M::kName};
        if constexpr (requires { M::kWatched; }) made.watched = M::kWatched;
        if constexpr (requires { M::kResent; }) made.resent = M::kResent;
        if constexpr (requires { M::kAlone; }) made.alone = M::kAlone;
        if constexpr (requires { M::kGoesOn; }) made.goes_on = M::kGoesOn;
        if constexpr (requires { M::kRepeats; }) made.repeats = M::kRepeats;
        made.create = []() -> void* { return new M(); };
        made.destroy = [](void* message) { delete static_cast<M*>(message); };
        made.stream = [](void* message, Stream& stream) { static_cast<M*>(message)->stream(stream); };
        if constexpr (requires(M message) { message.mRet; }) {
            made.toast = true;
            if constexpr (requires { M::kToast; }) made.toast = M::kToast;
            made.result = [](const void* message) {
                return static_cast<int32_t>(static_cast<const M*>(message)->mRet);
            };
        } else if constexpr (requires(M message) { message.mCodes; }) {  // whoever hears it has words for it
            made.result = [](const void* message) { return static_cast<const M*>(message)->mCodes; };
        }
        if constexpr (requires(M message) { message.mIsEnd = 1; }) {
            made.finish = [](void* message) { static_cast<M*>(message)->mIsEnd = 1; };
        }
        if constexpr (requires(M message) { message.isLast(); }) {
            made.whole = [](const void* message) { return static_cast<const M*>(message)->isLast(); };
        }
        if constexpr (requires(M message) { message.asks(); }) {
            made.asks = [](const void* message) { return static_cast<const M*>(message)->asks(); };
        }
        if constexpr (requires(M message) { std::to_string(message.mRetPara); }) {
            made.detail = [](const void* message) { return std::to_string(static_cast<const M*>(message)->mRetPara); };
        }
        return made;
    }();
    return type;
}

/// All messages that this client knows, by id. Each file of src/protocol adds its own:
///
///     void add_bag_messages(MessageCatalogue& all) { all.add<JxGetBagMsg, JxGetBagMsgAck, …>(); }
class MessageCatalogue {
public:
    template <Message... M>
    void add() {
        (add(message_type<M>()), ...);
    }
    void add(const MessageType& type);

    /// Questions change nothing at the server, and their answers open nothing. Should the line break before the answer,
    /// it asks them again.
    template <Message... M>
    void add_questions() {
        add<M...>();
        (questions_.insert(M::kId), ...);
    }
    bool is_question(int id) const { return questions_.contains(id); }
    bool is_question(int id, std::string_view body) const;

    const MessageType* find(int id) const;
    std::span<const MessageType* const> all() const { return types_; }  // by id

private:
    std::vector<const MessageType*> types_;
    std::set<int> questions_;
};
