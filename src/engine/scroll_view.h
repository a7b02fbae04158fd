#pragma once

#include "engine/widget.h"

enum class Direction { Vertical, Horizontal, Both };

/// A window onto something larger. What scrolls hangs in `inner()`; fingers move it, it glides on and bounces at its
/// ends. Offsets count from the start, that is the top and the left, whatever the sizes.
class ScrollView : public Widget {
public:
    explicit ScrollView(Direction direction = Direction::Vertical);

    Node& inner() { return *inner_; }
    const Node& inner() const { return *inner_; }
    void set_inner_size(Size size) { inner_->set_size(size); }

    Vec2 offset() const { return offset_; }
    Vec2 most_offset() const;  // at the end
    void set_offset(Vec2 offset);
    /// At even speed; 0 seconds: at once. Kept within the ends.
    void scroll_to(Vec2 offset, double seconds);

    enum class Event {
        Moved,
        ReachedStart,  // these two by the player's own scrolling only
        ReachedEnd,
    };
    void on_scroll(std::function<void(Event)> callback) { on_scroll_ = std::move(callback); }

    Direction direction() const { return direction_; }
    void set_scrolling(bool on) { scrolling_ = on; }  // by fingers
    void set_bounce(bool on) { bounce_ = on; }
    void set_clipping(bool on) { clipping_ = on; }
    void set_bar(bool on) { bar_ = on; }

    void remove_children() override { inner_->remove_children(); }
    void touched(const Touch& touch) override;
    bool takes_over(const Touch& touch) override;
    void tick(double dt) override;
    void resized() override { place_inner(); }
    void child_changed(Node& child) override;
    void draw_children(Canvas& canvas) override;
    bool shows(Vec2 point) const override;

protected:
    virtual void scrolled() {}  // before anybody else hears of it
    /// Another inner size, where so much of it came or went before the part that is seen: the player sees no move.
    void regrow(Size inner, Vec2 way);

private:
    Vec2 along(Vec2 way) const;  // without the direction in which it doesn't scroll
    Vec2 within(Vec2 offset) const;
    void move_by_hand(Vec2 way);
    void place_inner();
    void glide(double dt);
    void tell(Event event);
    void tell_ends(Vec2 before);
    void draw_bar(Canvas& canvas);

    Node* inner_ = nullptr;
    Direction direction_;
    Vec2 offset_;
    std::function<void(Event)> on_scroll_;

    int finger_ = -1;       // that moves it
    bool dragged_ = false;  // since it took the finger over
    Vec2 pulled_, speed_;   // since the last tick; units a second
    double bar_shown_ = 0;  // for so many seconds more
    bool scrolling_ = true, bounce_ = true, clipping_ = true, bar_ = true;
};
