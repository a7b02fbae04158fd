#include "common/kit/bezier_path.h"

#include <algorithm>

Vec2 JxBezierPath::Curve::at(float t) const {
    const float rest = 1 - t;
    return first * (3 * rest * rest * t) + second * (3 * rest * t * t) + end * (t * t * t);
}

std::optional<Vec2> JxBezierPath::update_bezier_path(double dt, Node& node) {
    while (current_ < curves_.size() && run_ >= curves_[current_].seconds) {
        ++current_;
        run_ = 0;
        started_ = false;
    }
    if (current_ == curves_.size()) return std::nullopt;
    const Vec2 before = node.position();
    if (!std::exchange(started_, true)) origin_ = last_ = before;

    const Curve& curve = curves_[current_];
    run_ += dt;
    origin_ = origin_ + before - last_;  // what others have moved it
    last_ = origin_ + curve.at(static_cast<float>(std::min(run_ / curve.seconds, 1.0)));
    node.set_position(last_);
    const Vec2 way = last_ - before;
    return way.length() > 0 ? way * (1 / way.length()) : Vec2{};
}
