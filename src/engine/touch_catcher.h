#pragma once

#include "engine/widget.h"

/// Gets every touch that reaches it, wherever it lands: what lies behind a pop-up, or a lock over the whole screen.
///
///     view.add(make_node<TouchCatcher>(), -1).on_click([this] { onClose(); });
class TouchCatcher : public Widget {
public:
    /// Catchers that only want to know of a touch pass it on.
    enum class Then { Swallow, PassOn };
    explicit TouchCatcher(Then then = Then::Swallow) {
        set_touch_enabled(true);
        set_swallow(then == Then::Swallow);
    }
    bool hit(Vec2) const override { return true; }
};
