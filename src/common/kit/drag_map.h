#pragma once

#include <functional>

#include "engine/widget.h"

/// A picture larger than the screen that a finger drags around, with things to touch on it. It always covers the whole
/// window, which is as large as the map's parent.
class DragMap {
public:
    /// `edge`: so much of it above and below is never seen. `zoom`: its scale, where that covers the window.
    explicit DragMap(Widget& map, float edge = 0, float zoom = 1);

    void show(Vec2 place);  // of the map, into the middle
    Vec2 to_window(Vec2 place) const { return map_.transform()(place); }

    /// For every touch of a thing on the map, which lights up under the finger: whether it is let go, and the finger
    /// hasn't moved the map meanwhile.
    bool is_tap(Node& thing, const Touch& touch) const;
    void on_moved(std::function<void()> callback) { on_moved_ = std::move(callback); }

private:
    void touched(const Touch& touch);
    void set_map_position(Vec2 wanted);

    Widget& map_;
    float edge_;
    bool mbTchMv = false;
    std::function<void()> on_moved_;
};
