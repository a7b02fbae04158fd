#include "engine/slider.h"

#include "engine/canvas.h"

Slider::Slider()
    : bar_(find_picture("kit/bar.png")),
      fill_(find_picture("kit/bar_orange.png")),
      knob_(find_picture("pubres/sliderThumb.png")) {
    set_anchor({0.5, 0.5});
    set_size(bar_.size);
    set_touch_enabled(true);
}

void Slider::set_percent(float percent, Tell tell) {
    percent = std::clamp(percent, 0.f, 100.f);
    if (std::exchange(percent_, percent) == percent || tell == Tell::No) return;
    if (const auto callback = on_change_) callback(percent);
}

void Slider::touched(const Touch& touch) {
    const bool let_go = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
    if (!let_go && size().w > 0) set_percent(from_world(touch.now).x / size().w * 100, Tell::Yes);
    if (!let_go) return;
    if (const auto callback = on_let_go_) callback(percent_);
}

/// In a list it keeps the finger when that moves along the bar.
bool Slider::takes_over(const Touch& touch) {
    const Vec2 way = from_world(touch.now) - from_world(touch.start);
    return std::abs(way.x) > std::abs(way.y);
}

/// The knob is higher than the bar, and fingers are thick.
bool Slider::hit(Vec2 world) const {
    const Vec2 point = from_world(world);
    const float room = knob_.size.w / 2, height = std::max(knob_.size.h, size().h);
    return Rect{-room, (size().h - height) / 2, size().w + 2 * room, height}.contains(point);
}

void Slider::draw(Canvas& canvas) {
    const float at = size().w * percent_ / 100;
    canvas.picture(bar_, {0, 0, size().w, size().h}, color());
    if (at > 0) canvas.picture(fill_, {0, 0, at, size().h}, color());
    canvas.picture(knob_, {at - knob_.size.w / 2, (size().h - knob_.size.h) / 2, knob_.size.w, knob_.size.h});
}
