#pragma once

#include <functional>
#include <memory>
#include <unordered_map>

#include "base/owner.h"

/// The answers of this session, by their keys.
struct HandedDown {
    std::unordered_map<const void*, std::shared_ptr<void>> answers;
};

template <class Signature>
class HandDown;

/// The key of something that a lower folder asks of a feature which it may not include. The key stands beside whoever
/// asks; the feature answers when it joins the game. Where nobody does, the answer is 0, false or empty.
///
///     inline constexpr HandDown<int32_t()> VIP_LEVEL;
///     VIP_LEVEL.answer([] { return vip().level(); });
///     if (VIP_LEVEL.ask() >= 6) …
///
/// What only tells, and may have many listeners, is an event.
template <class Result, class... Args>
class HandDown<Result(Args...)> {
public:
    using Answer = std::function<Result(Args...)>;

    constexpr HandDown() = default;
    HandDown(const HandDown&) = delete;

    void answer(Answer given) const { answers()[this] = std::make_shared<Answer>(std::move(given)); }
    bool is_answered() const { return answers().contains(this); }

    Result ask(Args... args) const {
        const auto found = answers().find(this);
        if (found == answers().end()) return Result();
        const auto held = std::static_pointer_cast<Answer>(found->second);  // it may hand down another meanwhile
        return (*held)(std::forward<Args>(args)...);
    }

private:
    static auto& answers() { return session().get<HandedDown>().answers; }
};
