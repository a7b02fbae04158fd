#include "engine/button.h"

#include <algorithm>

#include "engine/action.h"
#include "engine/canvas.h"
#include "engine/rich_text.h"

namespace {

constexpr double kZoomTime = 0.08;
constexpr int kZoomAction = 0x7a6f6f6d;
constexpr Color kPressedTint{215, 215, 215, 255}, kDimmedTint{130, 130, 140, 255};

Color mix(Color a, Color b) {
    const auto part = [](int x, int y) { return static_cast<uint8_t>(x * y / 255); };
    return {part(a.r, b.r), part(a.g, b.g), part(a.b, b.b), part(a.a, b.a)};
}

}  // namespace

Button::Button(Picture normal) {
    set_anchor({0.5, 0.5});
    set_touch_enabled(true);
    set_picture(std::move(normal));
}

Button::Button(const std::string& path, std::string_view title) : Button(find_picture(path)) {
    if (!title.empty()) set_title(title);
}

void Button::set_picture(Picture normal, Picture pressed, Picture dimmed) {
    normal_ = std::move(normal);
    pressed_ = std::move(pressed);
    dimmed_picture_ = std::move(dimmed);
    if (own_size_) return;
    set_size(normal_.size);
    own_size_ = false;
}

Label& Button::title() {
    if (!title_) {
        title_ = &add(make_node<Label>("", "button"));
        title_->set_position({size().w / 2, size().h / 2});
    }
    return *title_;
}

const std::string& Button::title_text() const {
    static const std::string none;
    return title_ ? title_->text() : none;
}

void Button::resized() {
    own_size_ = true;
    if (title_) title_->set_position({size().w / 2, size().h / 2});
}

bool Button::hit(Vec2 world) const {
    return Widget::hit(world) || std::ranges::any_of(children(), [world](const auto& child) {
               const bool is_words =
                   dynamic_cast<const Label*>(child.get()) || dynamic_cast<const RichText*>(child.get());
               return is_words && child->visible() && child->holds_world_point(world);
           });
}

void Button::touched(const Touch& touch) {
    if (touch.phase == TouchPhase::Began) press(true);
    if (touch.phase == TouchPhase::Moved) press(hit(touch.now));
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) press(false);
    if (touch.phase == TouchPhase::Ended) tell_click(false);
}

void Button::tell_click(bool done) const {
    events().raise(BUTTON_CLICKED, {.sound = sound_.empty() ? name() : sound_, .done = done});
}

void Button::press(bool down) {
    if (std::exchange(down_, down) == down || zoom_ == 1) return;
    run(change(kZoomTime, [this, from = zoomed_, to = down ? 1.f : 0.f](
                              Node&, float part) { zoomed_ = from + (to - from) * part; }),
        kZoomAction);
}

/// Only its looks: the box that takes touches stays.
void Button::zoom(Canvas& canvas) const {
    if (zoomed_ == 0) return;
    const float scale = 1 + (zoom_ - 1) * zoomed_;
    const Affine about_centre{scale, 0, 0, scale, size().w / 2 * (1 - scale), size().h / 2 * (1 - scale)};
    canvas.look.transform = canvas.look.transform * about_centre;
}

void Button::draw(Canvas& canvas) {
    zoom(canvas);
    const Picture& other = dimmed_ ? dimmed_picture_ : down_ ? pressed_ : normal_;
    const Picture& shown = other ? other : normal_;
    if (!shown) return;
    const Color tint = other ? Color() : dimmed_ ? kDimmedTint : kPressedTint;
    canvas.picture(shown, {0, 0, size().w, size().h}, mix(color(), tint));
}

void Button::draw_children(Canvas& canvas) {
    zoom(canvas);
    Node::draw_children(canvas);
}
