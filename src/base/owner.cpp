#include "base/owner.h"

#include <algorithm>

#include "base/event.h"

void Owner::end() {
    while (!held_.empty()) {
        const Held last = std::move(held_.back());  // out of the list first: its end may look others up
        held_.pop_back();
    }
}

void* Owner::find(std::type_index type) const {
    const auto found = std::ranges::find(held_, type, &Held::type);
    return found == held_.end() ? nullptr : found->object.get();
}

void Owner::hold(std::type_index type, std::shared_ptr<void> object) {
    const auto found = std::ranges::find(held_, type, &Held::type);
    if (found != held_.end()) {
        const Held earlier = std::move(*found);
        held_.erase(found);
    }
    if (object) held_.push_back({type, std::move(object)});
}

Owner& app() {
    static Owner owner;
    return owner;
}

namespace {

std::unique_ptr<Owner>& session_slot() {
    app();  // made first, so that it outlives the session
    static auto owner = std::make_unique<Owner>();
    return owner;
}

}  // namespace

Owner& session() { return *session_slot(); }

void renew_session() {
    session().end();
    session_slot() = std::make_unique<Owner>();
}

EventBus& events() { return session().get<EventBus>(); }
