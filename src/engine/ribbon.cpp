#include "engine/ribbon.h"

#include <algorithm>
#include <vector>

#include "engine/canvas.h"

Ribbon::Ribbon(Node& follows, float width, double seconds, Picture picture)
    : follows_(&follows), width_(width), seconds_(seconds), picture_(std::move(picture)) {}

void Ribbon::tick(double dt) {
    for (Point& point : points_) point.age += dt;
    while (!points_.empty() && points_.back().age > seconds_) points_.pop_back();
    if (const Node* head = follows_.get()) {
        const Vec2 middle{head->size().w / 2, head->size().h / 2};
        const Vec2 at = from_world(head->to_world(middle));
        if (points_.empty() || (at - points_.front().at).length() > 1) points_.push_front({at});
    } else if (points_.empty()) {
        remove();
    }
}

void Ribbon::draw(Canvas& canvas) {
    if (points_.size() < 2) return;
    std::vector<Vec2> bends;  // where it bounced off: there the trail grows thin, or its edges would cross
    for (size_t i = 1; i + 1 < points_.size(); ++i) {
        const Vec2 on = points_[i - 1].at - points_[i].at, from = points_[i].at - points_[i + 1].at;
        if (from.x * on.x + from.y * on.y < 0.8f * from.length() * on.length()) bends.push_back(points_[i].at);
    }
    Canvas::Corner before[2];
    for (size_t i = 0; i < points_.size(); ++i) {
        const Vec2 way = points_[i > 0 ? i - 1 : 0].at - points_[std::min(i + 1, points_.size() - 1)].at;
        const auto left = static_cast<float>(1 - points_[i].age / seconds_);  // of its life, and so of its looks
        float half = width_ / 2 * left;
        for (const Vec2 bend : bends) half = std::min(half, (points_[i].at - bend).length() / 2);
        const Vec2 side = Vec2{-way.y, way.x} * (half / std::max(0.001f, way.length()));
        Color color;
        color.a = static_cast<uint8_t>(255 * std::max(0.f, left));
        const Canvas::Corner now[2] = {{points_[i].at - side, {left, 0}, color},
                                       {points_[i].at + side, {left, 1}, color}};
        if (i > 0) canvas.triangles(picture_, std::array{before[0], before[1], now[0], now[0], before[1], now[1]});
        before[0] = now[0];
        before[1] = now[1];
    }
}
