#include "base/owner.h"

#include <algorithm>

size_t Owner::next_number() {
    static size_t last = 0;
    return last++;
}

void Owner::end() {
    while (!held_.empty()) {
        const Held last = std::move(held_.back());  // out of the list first: its end may look others up
        held_.pop_back();
        by_type_[last.type] = nullptr;
    }
}

void Owner::hold(size_t type, std::shared_ptr<void> object) {
    if (type >= by_type_.size()) by_type_.resize(type + 1);
    by_type_[type] = nullptr;
    const auto found = std::ranges::find(held_, type, &Held::type);
    if (found != held_.end()) {
        const Held earlier = std::move(*found);
        held_.erase(found);
    }
    if (!object) return;
    by_type_[type] = object.get();
    held_.push_back({type, std::move(object)});
}

Owner& app() {
    static Owner owner;
    return owner;
}

namespace {

std::unique_ptr<Owner>& session_slot() {
    static auto owner = (app(), std::make_unique<Owner>());  // the app first, so that it outlives the session
    return owner;
}

}  // namespace

Owner& session() { return *session_slot(); }

void renew_session() {
    session().end();
    session_slot() = std::make_unique<Owner>();
}
