#pragma once

#include <string_view>
#include <type_traits>
#include <unordered_map>

#include "base/subscription.h"

struct NoData {};

/// Names an event and says what comes with it. Keys differ by identity, not by text:
///
///     inline constexpr EventKey<std::vector<Reward>> LEVEL_UPDATE{"LEVEL_UPDATE"};  // with what the new level gives
template <class Data = NoData>
struct EventKey {
    std::string_view name;

    constexpr explicit EventKey(std::string_view text) : name(text) {}
    EventKey(const EventKey&) = delete;
};

/// How the parts of the client tell each other what changed. Raising an event runs all its listeners before the
/// call returns, also inside another event.
class EventBus {
public:
    template <class Data>
    Subscription on(const EventKey<Data>& key, std::type_identity_t<std::function<void(const Data&)>> callback) {
        return listeners_[&key].add(
            [callback = std::move(callback)](const void* data) { callback(*static_cast<const Data*>(data)); });
    }

    template <class Data>
    Subscription on(const EventKey<Data>& key, std::function<void()> callback) {
        return listeners_[&key].add([callback = std::move(callback)](const void*) { callback(); });
    }

    template <class Data>
    void raise(const EventKey<Data>& key, const std::type_identity_t<Data>& data = {}) {
        if (const auto found = listeners_.find(&key); found != listeners_.end()) found->second.call(&data);
    }

private:
    std::unordered_map<const void*, Listeners<const void*>> listeners_;
};

/// The events of this session.
EventBus& events();
