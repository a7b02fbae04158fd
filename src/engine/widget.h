#pragma once

#include "engine/node.h"

class TouchDispatcher;

enum class TouchPhase { Began, Moved, Ended, Cancelled };

/// One finger on the screen. Points are in world space: use `from_world` for a node's own.
struct Touch {
    TouchPhase phase = TouchPhase::Began;
    Vec2 start, last, now;
    int finger = 0;
};

/// A node that can be touched.
///
/// A touch starts at what is drawn on top and goes down: each widget that it hits gets it, until one swallows it. Who
/// got "began" gets the rest, also outside its box, up to exactly one "ended" (let go inside) or "cancelled" (outside,
/// or taken over by a list, or the widget was removed). "Moved" comes only beyond a few units of jitter.
class Widget : public Node {
public:
    bool touch_enabled() const { return touch_enabled_; }
    void set_touch_enabled(bool on) { touch_enabled_ = on; }  // children stay touchable
    /// Whether what lies below gets nothing. Touchable widgets do unless told not to: cells in lists, for one.
    void set_swallow(bool on) { swallow_ = on; }
    bool swallows() const { return swallow_; }

    /// Every phase. There is one such callback; a new one replaces it.
    void on_touch(std::function<void(const Touch&)> callback);
    /// Let go inside. Independent of `on_touch`; setting either makes the widget touchable.
    void on_click(std::function<void()> callback);

    /// What it does has changed under the finger that presses it now: letting go is no click.
    void void_press() { is_void_ = true; }

    /// What the widget itself does with a touch, before its callbacks: a button shows that it is pressed.
    virtual void touched(const Touch& touch) { (void)touch; }
    /// Let go inside, and its callbacks have done their work.
    virtual void answered() {}
    /// Whether a world point hits it: its box, unless its looks say otherwise.
    virtual bool hit(Vec2 world) const { return holds_world_point(world); }
    /// Asked with every move: whether it now takes the finger for itself. Everybody else then gets "cancelled".
    virtual bool takes_over(const Touch& touch) { return (void)touch, false; }

protected:
    /// Lists hear of touches that something in them has swallowed, so that they can take them over.
    void set_hears_swallowed() { hears_swallowed_ = true; }

private:
    friend class TouchDispatcher;

    void leaving() final;
    void tell(const Touch& touch);

    std::function<void(const Touch&)> on_touch_;
    std::function<void()> on_click_;
    TouchDispatcher* touched_by_ = nullptr;  // while a finger is on it
    bool touch_enabled_ = false, swallow_ = true, hears_swallowed_ = false, is_void_ = false;
};
