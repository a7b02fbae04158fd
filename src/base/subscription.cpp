#include "base/subscription.h"

void Subscription::Slot::end() {
    if (!alive) return;
    alive = false;
    if (running == 0) drop();
}

Subscription& Subscription::operator=(Subscription&& other) noexcept {
    if (this != &other) {
        end();
        slot_ = std::move(other.slot_);
    }
    return *this;
}

void Subscription::end() {
    if (const auto slot = std::move(slot_)) slot->end();
}

Subscription when_ended(std::function<void()> callback) {
    struct EndSlot : Subscription::Slot {
        std::function<void()> callback;
        void drop() override { std::exchange(callback, nullptr)(); }
    };
    auto slot = std::make_shared<EndSlot>();
    slot->callback = std::move(callback);
    return Subscription(std::move(slot));
}
