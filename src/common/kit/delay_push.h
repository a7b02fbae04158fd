#pragma once

#include "engine/node.h"

/// Fills a long screen piece by piece, so that no frame has to make all of it:
///
///     start_delay_push(*this, 0.05, [this](int part) { add_rows(part); return part < 20; });
///
/// The first part is made at once, the next ones each after the interval, until the callback says that it is done or
/// the view goes. Parts count from 1; a new start replaces the one before.
inline void start_delay_push(Node& view, double interval, std::function<bool(int part)> push) {
    constexpr auto kName = "delayPushNd";
    view.stop_timer(kName);
    const Weak<Node> alive = &view;
    if (!push(1) || !alive) return;
    view.every(
        interval,
        [&view, push = std::move(push), part = 1](double) mutable {
            const Weak<Node> alive = &view;
            if (!push(++part) && alive) view.stop_timer(kName);
        },
        kName);
}
