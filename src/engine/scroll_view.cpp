#include "engine/scroll_view.h"

#include "engine/action.h"
#include "engine/canvas.h"

namespace {

constexpr float kTakeOver = 12;                  // units until a drag is a scroll
constexpr float kStandsStill = 20;               // units a second
constexpr double kFriction = 3.2, kSpring = 12;  // e-folds a second
constexpr double kBarTime = 0.8, kBarFade = 0.3;
constexpr int kScrollAction = 0x7363726f;

float nearest(float value, float most) { return std::clamp(value, 0.f, most); }

}  // namespace

ScrollView::ScrollView(Direction direction) : direction_(direction) {
    inner_ = &add(make_node<Node>());
    set_touch_enabled(true);
    set_hears_swallowed();
}

// Where it is ---------------------------------------------------------------------------------------------------------

Vec2 ScrollView::most_offset() const {
    return {std::max(0.f, inner_->size().w - size().w), std::max(0.f, inner_->size().h - size().h)};
}
Vec2 ScrollView::within(Vec2 offset) const {
    const Vec2 most = most_offset();
    return {nearest(offset.x, most.x), nearest(offset.y, most.y)};
}
Vec2 ScrollView::along(Vec2 way) const {
    return {direction_ == Direction::Vertical ? 0 : way.x, direction_ == Direction::Horizontal ? 0 : way.y};
}

void ScrollView::set_offset(Vec2 offset) {
    if (offset == offset_) return;
    offset_ = offset;
    place_inner();
    tell(Event::Moved);
}

void ScrollView::place_inner() {
    inner_->set_position({-offset_.x, size().h - inner_->size().h + offset_.y});
    scrolled();
}

void ScrollView::regrow(Size inner, Vec2 way) {
    offset_ = offset_ + way;
    inner_->set_size(inner);
    if (finger_ < 0) offset_ = within(offset_);
    place_inner();
}

void ScrollView::child_changed(Node& child) {
    if (&child != inner_) return Widget::child_changed(child);
    if (finger_ < 0) offset_ = within(offset_);
    place_inner();
}

void ScrollView::scroll_to(Vec2 offset, double seconds) {
    stop_action(kScrollAction);
    speed_ = {};
    const Vec2 target = within(offset);
    if (seconds <= 0) return set_offset(target);
    run(change(seconds, [this, from = offset_, target](
                            Node&, float part) { set_offset(part >= 1 ? target : from + (target - from) * part); }),
        kScrollAction);
}

// Fingers -------------------------------------------------------------------------------------------------------------

bool ScrollView::takes_over(const Touch& touch) {
    if (!scrolling_ || touch.finger != finger_ || dragged_) return false;
    const Vec2 whole = along(from_world(touch.now) - from_world(touch.start));
    const Vec2 room = most_offset();
    const bool can_move = bounce_ || along(room).length() > 0;
    return dragged_ = can_move && whole.length() > kTakeOver;
}

void ScrollView::touched(const Touch& touch) {
    if (touch.phase == TouchPhase::Began && finger_ < 0 && scrolling_) {
        finger_ = touch.finger;
        dragged_ = false;
        speed_ = pulled_ = {};
        stop_action(kScrollAction);
    }
    if (touch.finger != finger_) return;
    const bool dragged = touch.phase == TouchPhase::Moved && dragged_ && scrolling_;
    if (dragged) move_by_hand(from_world(touch.now) - from_world(touch.last));
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) finger_ = -1;
}

/// Beyond its ends it follows the finger only half the way.
void ScrollView::move_by_hand(Vec2 way) {
    const Vec2 before = offset_;
    Vec2 moved = along({-way.x, way.y});
    const Vec2 inside = within(offset_ + moved);
    if (bounce_) {
        const Vec2 beyond = offset_ + moved - inside;
        if (beyond.x != 0) moved.x /= 2;
        if (beyond.y != 0) moved.y /= 2;
        set_offset(offset_ + moved);
    } else {
        set_offset(inside);
    }
    pulled_ = pulled_ + offset_ - before;
    tell_ends(before);
}

void ScrollView::tick(double dt) {
    bar_shown_ = std::max(0.0, bar_shown_ - dt);
    if (finger_ >= 0) {
        const Vec2 now = std::exchange(pulled_, {}) * static_cast<float>(1 / dt);
        speed_ = speed_ * 0.6f + now * 0.4f;
    } else if (speed_ != Vec2{} || offset_ != within(offset_)) {
        glide(dt);
    }
}

void ScrollView::glide(double dt) {
    const Vec2 before = offset_;
    const Vec2 end = within(offset_);
    const Vec2 beyond = offset_ - end;
    const auto seconds = static_cast<float>(dt);
    Vec2 next = offset_ + speed_ * seconds;
    if (!bounce_) next = within(next);
    speed_ = speed_ * static_cast<float>(std::exp(-kFriction * dt));
    if (beyond.length() > 0) {
        speed_ = speed_ * static_cast<float>(std::exp(-kSpring * dt));
        next = next - beyond * static_cast<float>(1 - std::exp(-kSpring * dt));
        if (beyond.length() < 0.5f) next = end;
    }
    if (speed_.length() < kStandsStill) speed_ = {};
    set_offset(next);
    tell_ends(before);
}

void ScrollView::tell(Event event) {
    if (event == Event::Moved) bar_shown_ = kBarTime;
    if (const auto callback = on_scroll_) callback(event);
}

/// Once for each time that the player gets there.
void ScrollView::tell_ends(Vec2 before) {
    const auto reached = [&](float was, float is, float most) {
        if (most <= 0) return;
        if (was > 0 && is <= 0) tell(Event::ReachedStart);
        if (was < most && is >= most) tell(Event::ReachedEnd);
    };
    const Vec2 most = most_offset();
    reached(before.x, offset_.x, most.x);
    reached(before.y, offset_.y, most.y);
}

// Drawing -------------------------------------------------------------------------------------------------------------

bool ScrollView::shows(Vec2 point) const { return !clipping_ || Rect{0, 0, size().w, size().h}.contains(point); }

void ScrollView::draw_children(Canvas& canvas) {
    const Rect box{0, 0, size().w, size().h};
    if (!canvas.sees(box)) return;
    if (clipping_) canvas.clip(box);
    const auto look = canvas.look;
    Node::draw_children(canvas);
    canvas.look = look;
    if (bar_ && bar_shown_ > 0) draw_bar(canvas);
    if (clipping_) canvas.unclip();
}

void ScrollView::draw_bar(Canvas& canvas) {
    constexpr float kWidth = 6, kShortest = 40;
    const Color color{255, 255, 255, static_cast<uint8_t>(110 * std::min(1.0, bar_shown_ / kBarFade))};
    const Vec2 most = most_offset(), at = within(offset_);
    if (most.y > 0) {
        const float length = std::max(kShortest, size().h * size().h / inner_->size().h);
        canvas.fill({size().w - kWidth, (size().h - length) * (1 - at.y / most.y), kWidth, length}, color);
    }
    if (most.x > 0) {
        const float length = std::max(kShortest, size().w * size().w / inner_->size().w);
        canvas.fill({(size().w - length) * at.x / most.x, 0, length, kWidth}, color);
    }
}
