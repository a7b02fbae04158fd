#pragma once

#include "app/view.h"

/// A bar at one edge of the hall. When a battle wants the screen, it slides out over its edge, and back afterwards.
/// While it moves, nothing on it can be touched.
class SlidingBar : public BaseNode {
public:
    /// `margin`: how much further than its own size it goes.
    SlidingBar(Vec2 way_out, float margin) : way_out_(way_out), margin_(margin) {}

    void rest_at(Vec2 place);
    /// `shown` is false where something hides it anyway. Returns how many seconds it takes.
    virtual double move_self_in(bool move_in, bool shown = true);
    bool at_rest() const;  // a finger that lay on it before it moved is none for its buttons

protected:
    /// Of something on the bar, in the world's space, as it lies when the bar is at rest.
    Vec2 middle_of(const Node& part) const;

private:
    Vec2 way_out_, rest_;
    float margin_;
};

/// Keeps fingers from a node that moves, until it is called with false.
void add_move_touch_lock(Node& node, bool locked = true);
