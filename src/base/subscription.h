#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "base/census.h"

/// Whoever waits for something holds a Subscription; when it goes, the waiting ends.
///
/// Every callback of the client that comes later (an event, a message, a reply, a timer) is handed out as one of
/// these, so no callback outlives its owner. It can be ended at any moment, also from inside the callback itself.
class [[nodiscard]] Subscription {
public:
    /// What is waiting: alive until its subscription ends.
    struct Slot {
        virtual ~Slot() = default;
        virtual void drop() = 0;  // lets go of what the callback holds
        void end();

        bool alive = true;
        int running = 0;  // a callback that ends itself is dropped only after it has returned
        [[no_unique_address]] Census<Subscription> census;
    };

    Subscription() = default;
    explicit Subscription(std::shared_ptr<Slot> slot) : slot_(std::move(slot)) {}
    Subscription(Subscription&& other) noexcept = default;
    Subscription& operator=(Subscription&& other) noexcept;
    ~Subscription() { end(); }

    void end();
    explicit operator bool() const { return slot_ && slot_->alive; }

private:
    std::shared_ptr<Slot> slot_;
};

/// Calls back when it ends: `node.hold(when_ended(…))` hears of a node's removal.
Subscription when_ended(std::function<void()> callback);

/// Callbacks that hear of the same thing, in the order in which they came.
///
/// Callbacks may come and go while others are being called: one that has ended isn't called any more. Whether one
/// that was added meanwhile still hears of the current call is up to the caller.
template <class... Args>
class Listeners {
public:
    using Callback = std::function<void(Args...)>;
    enum class Newcomers { Wait, Hear };

    Subscription add(Callback callback) {
        if (*depth_ == 0 && slots_.size() == slots_.capacity()) forget_ended();  // some lists are never called
        auto slot = std::make_shared<CallbackSlot>();
        slot->callback = std::move(callback);
        slots_.push_back(slot);
        return Subscription(std::move(slot));
    }

    /// Calls everybody who listens; returns how many did.
    int call(Args... args) { return call(Newcomers::Wait, args...); }

    int call(Newcomers newcomers, Args... args) {
        const std::weak_ptr<int> here = depth_;
        ++*depth_;
        int called = 0;
        const size_t count = slots_.size();
        for (size_t i = 0; i < (newcomers == Newcomers::Hear ? slots_.size() : count); ++i) {
            const auto slot = slots_[i];
            if (!slot->alive) continue;
            ++slot->running;
            slot->callback(args...);
            ++called;
            if (--slot->running == 0 && !slot->alive) slot->drop();
            if (here.expired()) return called;  // the callback destroyed this list
        }
        if (--*depth_ == 0) forget_ended();
        return called;
    }

    void end_all() {
        for (const auto& slot : std::vector(slots_)) slot->end();
    }

    bool empty() const {
        for (const auto& slot : slots_) {
            if (slot->alive) return false;
        }
        return true;
    }

private:
    struct CallbackSlot : Subscription::Slot {
        Callback callback;
        void drop() override { callback = nullptr; }
    };

    void forget_ended() {
        std::erase_if(slots_, [](const auto& slot) { return !slot->alive; });
    }

    std::vector<std::shared_ptr<CallbackSlot>> slots_;
    std::shared_ptr<int> depth_ = std::make_shared<int>(0);  // calls under way
};
