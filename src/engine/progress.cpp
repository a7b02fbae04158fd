#include "engine/progress.h"

#include <numbers>

#include "engine/action.h"
#include "engine/canvas.h"

namespace {

constexpr int kRunAction = 0x70726f67;

constexpr Vec2 kMiddle{0.5f, 0.5f};

/// Where a ray from the middle leaves the unit square.
Vec2 border(float angle) {
    const Vec2 way{std::sin(angle), std::cos(angle)};
    return kMiddle + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y)));
}

}  // namespace

Progress::Progress(const std::string& fill, const std::string& back) {
    set_anchor({0.5, 0.5});
    if (!back.empty()) back_ = find_picture(back);
    if (!fill.empty()) fill_ = find_picture(fill);
    set_size(back_ ? back_.size : fill_.size);
}

void Progress::set_picture(Picture fill) {
    fill_ = std::move(fill);
    if (size() == Size{}) set_size(fill_.size);
}

void Progress::set_percent(float percent) { percent_ = percent > 0 ? std::min(percent, 100.f) : 0; }

void Progress::run_to(float percent, double seconds) {
    run(change(seconds,
               [this, from = percent_, percent](Node&, float part) { set_percent(from + (percent - from) * part); }),
        kRunAction);
}

void Progress::set_bar(Vec2 midpoint, Vec2 change) {
    midpoint_ = midpoint, change_ = change;
    radial_ = false;
}

void Progress::draw(Canvas& canvas) {
    if (back_) canvas.picture(back_, {0, 0, size().w, size().h});
    if (!fill_ || percent_ <= 0) return;
    const Rect box{edge_, edge_, size().w - 2 * edge_, size().h - 2 * edge_};
    if (radial_) {
        draw_fan(canvas, box);
    } else {
        draw_bar(canvas, box);
    }
}

void Progress::draw_bar(Canvas& canvas, const Rect& box) const {
    const float part = percent_ / 100;
    const Vec2 shown{1 - change_.x * (1 - part), 1 - change_.y * (1 - part)};
    const Rect cut{midpoint_.x * (1 - shown.x), midpoint_.y * (1 - shown.y), shown.x, shown.y};
    if (fill_.insets.any()) {  // round ends stay round
        canvas.picture(fill_, {box.x + cut.x * box.w, box.y + cut.y * box.h, cut.w * box.w, cut.h * box.h}, color());
    } else {
        canvas.picture_part(fill_, box, cut, color());
    }
}

void Progress::draw_fan(Canvas& canvas, const Rect& box) const {
    constexpr int kSteps = 32;  // corners of the square lie on steps only by luck, but nobody sees the difference
    constexpr float kCircle = 2 * std::numbers::pi_v<float>;
    std::array<Canvas::Corner, kSteps * 3> corners;
    const float whole = kCircle * percent_ / 100;
    const auto corner = [&](Vec2 part) {
        return Canvas::Corner{{box.x + part.x * box.w, box.y + part.y * box.h}, part, color()};
    };
    for (int i = 0; i < kSteps; ++i) {
        const auto step = static_cast<float>(i);
        corners[static_cast<size_t>(i) * 3] = corner(kMiddle);
        corners[static_cast<size_t>(i) * 3 + 1] = corner(border(whole * step / kSteps));
        corners[static_cast<size_t>(i) * 3 + 2] = corner(border(whole * (step + 1) / kSteps));
    }
    canvas.triangles(fill_, corners);
}
