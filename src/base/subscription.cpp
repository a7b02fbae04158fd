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
