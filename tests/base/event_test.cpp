#include <gtest/gtest.h>

#include "base/event.h"
#include "base/owner.h"

namespace {

inline constexpr EventKey<int> CHANGED{"CHANGED"};

}  // namespace

TEST(Events, ListenersComeAndGoDuringDelivery) {
    EventBus bus;
    std::string order;
    Subscription late, second;
    const Subscription first = bus.on(CHANGED, [&](int value) {
        order += "a" + std::to_string(value);
        second.end();
        if (!late) late = bus.on(CHANGED, [&] { order += "c"; });
    });
    second = bus.on(CHANGED, [&] { order += "b"; });
    bus.raise(CHANGED, 1);
    bus.raise(CHANGED, 2);
    EXPECT_EQ(order, "a1a2c");
}

TEST(Events, ListenerMayEndItselfAndItsBus) {
    auto bus = std::make_unique<EventBus>();
    int calls = 0;
    Subscription own;
    own = bus->on(CHANGED, [&, keep = std::make_shared<int>(7)] {
        own.end();
        bus.reset();
        calls += *keep;  // what the callback holds lives until it returns
    });
    const Subscription next = bus->on(CHANGED, [&] { ++calls; });
    bus->raise(CHANGED, 1);
    EXPECT_EQ(calls, 7);
}

TEST(Owner, EndsInReverseOrderAndAnswersNoneMeanwhile) {
    static std::string order;
    order.clear();
    struct First {
        ~First() { order += "first"; }
    };
    static Owner* owner = nullptr;
    struct Second {
        ~Second() { order += owner->find<Second>() ? "bad " : "second "; }
    };
    Owner own;
    owner = &own;
    own.get<First>();
    own.get<Second>();
    own.end();
    EXPECT_EQ(order, "second first");
}
