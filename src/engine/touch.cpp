#include <algorithm>
#include <ranges>

#include "base/clock.h"
#include "engine/node_tree.h"

namespace {

constexpr float kTrembling = 8;      // design units
constexpr double kNextTap = 0.22;    // seconds from press to press in a series of quick taps,
constexpr double kSeries = 0.6;      // which is no longer,
constexpr float kFromFirstTap = 60;  // and of which none is further away
constexpr double kToSee = 0.08;      // seconds; who presses sooner hasn't seen what he presses

/// How many pixels of the frame a design unit takes; a tree without a frame is in design units.
float pixels_per_unit(Size frame) {
    return frame.w > 0 && frame.h > 0 ? std::min(frame.w / kDesignSize.w, frame.h / kDesignSize.h) : 1;
}

}  // namespace

// Widget --------------------------------------------------------------------------------------------------------------

void Widget::on_touch(std::function<void(const Touch&)> callback) {
    on_touch_ = std::move(callback);
    touch_enabled_ = true;
}

void Widget::on_click(std::function<void()> callback) {
    on_click_ = std::move(callback);
    touch_enabled_ = true;
}

/// Callbacks are copied first: one may replace itself.
void Widget::tell(const Touch& touch) {
    if (touch.phase == TouchPhase::Began) is_void_ = false;
    touched(touch);
    if (const auto callback = on_touch_) callback(touch);
    if (touch.phase != TouchPhase::Ended || is_void_) return;
    if (const auto callback = on_click_) callback();
    answered();
}

void Widget::leaving() {
    if (touched_by_) touched_by_->forget(*this);
}

// Dispatcher ----------------------------------------------------------------------------------------------------------

TouchDispatcher::~TouchDispatcher() {
    for (const auto& finger : fingers_) {
        for (Widget* widget : finger->touched) {
            if (widget) widget->touched_by_ = nullptr;
        }
    }
}

/// From what is drawn on top downwards; true as soon as somebody swallows the touch.
bool TouchDispatcher::find_touched(Node& node, Vec2 point, Vec2 world, std::vector<Widget*>& touched) const {
    if (!node.visible() || node.spared_) return false;
    const Affine& out = node.transform();
    const Vec2 inside = out.inverse()(point);
    const bool flat = out.a * out.d == out.b * out.c;
    bool swallowed = false;
    if (!flat && !node.children_.empty() && node.shows(inside)) {
        for (const auto& child : node.children_ | std::views::reverse) {
            swallowed = find_touched(*child, inside, world, touched);
            if (swallowed) break;
        }
    }
    auto* widget = dynamic_cast<Widget*>(&node);
    if (!widget || !widget->touch_enabled_ || (swallowed && !widget->hears_swallowed_) || !widget->hit(world)) {
        return swallowed;
    }
    touched.push_back(widget);
    return swallowed || widget->swallow_;
}

std::vector<Widget*> TouchDispatcher::find_touched(Vec2 world) const {
    std::vector<Widget*> touched;
    find_touched(root_, world, world, touched);
    return touched;
}

std::shared_ptr<TouchDispatcher::Finger> TouchDispatcher::finger(int id) const {
    const auto found = std::ranges::find(fingers_, id, &Finger::id);
    return found == fingers_.end() ? nullptr : *found;
}

void TouchDispatcher::tell(Finger& finger, size_t index, TouchPhase phase) {
    Widget* widget = finger.touched[index];
    if (!widget) return;
    if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled) {
        finger.touched[index] = nullptr;  // first: its end comes once, whatever the callback does
        const bool free = std::ranges::none_of(fingers_, [widget](const auto& other) {
            return std::ranges::find(other->touched, widget) != other->touched.end();
        });
        if (free) widget->touched_by_ = nullptr;
    }
    Touch touch = finger.touch;
    touch.phase = phase;
    widget->tell(touch);
}

void TouchDispatcher::down(int id, Vec2 world) {
    if (const auto lost = finger(id)) up(id, lost->touch.now);
    const auto finger =
        std::make_shared<Finger>(id, Touch{TouchPhase::Began, world, world, world, id}, game_clock().steady());
    fingers_.push_back(finger);
    events().raise(TOUCH_BEGAN, world);
    finger->ignored = is_meant_for_another(world);
    if (finger->ignored) last_tap_.latest = finger->pressed;
    if (finger->ignored) return;
    const std::vector<Widget*> found = find_touched(world);
    finger->found.assign(found.begin(), found.end());
    for (Widget* widget : found) {
        if (!widget->running() || this->finger(id) != finger) continue;  // an earlier one removed it, or locked touch
        widget->touched_by_ = this;
        finger->touched.push_back(widget);
        tell(*finger, finger->touched.size() - 1, TouchPhase::Began);
    }
}

void TouchDispatcher::move(int id, Vec2 world) {
    const auto finger = this->finger(id);
    if (!finger || world == finger->touch.now) return;
    if (!finger->moving && (world - finger->touch.start).length() <= kTrembling * pixels_per_unit(root_.size())) return;
    finger->moving = true;
    finger->touch.last = std::exchange(finger->touch.now, world);
    for (size_t i = 0; i < finger->touched.size(); ++i) {
        Widget* widget = finger->touched[i];
        if (widget && widget->takes_over(finger->touch)) {
            end(*finger, TouchPhase::Cancelled, widget);
            break;
        }
    }
    for (size_t i = 0; i < finger->touched.size(); ++i) tell(*finger, i, TouchPhase::Moved);
}

void TouchDispatcher::up(int id, Vec2 world) {
    const auto finger = this->finger(id);
    if (!finger) return;
    if (finger->moving) finger->touch.last = std::exchange(finger->touch.now, world);
    if (!finger->moving && !finger->found.empty()) {
        last_tap_ = {finger->pressed,     finger->pressed,         game_clock().steady(), 0,
                     finger->touch.start, std::move(finger->found)};
    }
    end(*finger, TouchPhase::Ended);
    std::erase(fingers_, finger);
}

/// Who was let go outside, or hidden meanwhile, gets "cancelled" in place of "ended". A finger that hasn't moved is
/// never outside, though what it presses may shrink below it.
void TouchDispatcher::end(Finger& finger, TouchPhase phase, const Widget* but) {
    for (size_t i = 0; i < finger.touched.size(); ++i) {
        const Widget* widget = finger.touched[i];
        if (!widget || widget == but) continue;
        const bool inside = !finger.moving || widget->hit(finger.touch.now);
        tell(finger, i, phase == TouchPhase::Ended && widget->shown() && inside ? phase : TouchPhase::Cancelled);
    }
}

/// The second and the third of some quick taps press nothing where the first has opened or closed a window, or changed
/// what lies there in any other way.
bool TouchDispatcher::is_meant_for_another(Vec2 world) const {
    const auto& [first, latest, seen, frames, where, found] = last_tap_;
    const double now = game_clock().steady();
    const bool is_next = now < seen + kToSee || (now < latest + kNextTap && now < first + kSeries);
    const bool is_near = (world - where).length() < kFromFirstTap * pixels_per_unit(root_.size());
    return is_next && is_near && !std::ranges::equal(find_touched(where), found, {}, {}, &Weak<Widget>::get);
}

/// What a tap has changed may take long to build, and then to draw: the second frame after it begins when it is seen.
void TouchDispatcher::next_frame() {
    if (++last_tap_.frames <= 2) last_tap_.seen = game_clock().steady();
}

void TouchDispatcher::cancel_all() {
    for (const auto& finger : std::vector(fingers_)) {
        end(*finger, TouchPhase::Cancelled);
        std::erase(fingers_, finger);
    }
}

void TouchDispatcher::forget(Widget& widget) {
    for (const auto& finger : std::vector(fingers_)) {
        for (size_t i = 0; i < finger->touched.size(); ++i) {
            if (finger->touched[i] == &widget) tell(*finger, i, TouchPhase::Cancelled);
        }
    }
}
