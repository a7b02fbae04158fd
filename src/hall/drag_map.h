#pragma once

#include <functional>

#include "engine/widget.h"

/// A picture larger than the screen that a finger drags around, with things to touch on it. It always covers the whole
/// window, which is as large as the map's parent.
class DragMap {
public:
    /// `edge`: so much of it above and below is never seen.
    explicit DragMap(Widget& map, float edge = 0);

    void show(Vec2 place);  // of the map, into the middle
    Vec2 to_window(Vec2 place) const { return map_.transform()(place); }

    /// The finger has moved the map, so letting go of what lies under it opens nothing.
    bool mbTchMv() const { return dragged_; }
    void on_moved(std::function<void()> callback) { on_moved_ = std::move(callback); }

private:
    void touched(const Touch& touch);
    void set_map_position(Vec2 wanted);

    Widget& map_;
    float edge_;
    bool dragged_ = false;
    std::function<void()> on_moved_;
};
